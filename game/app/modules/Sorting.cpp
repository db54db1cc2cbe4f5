#include "game/app/delegates/Merge6GameDelegateImpl.h"
#include "game/app/modules/Module.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"
#include "game/texture_merge/MergeHelper.h"

namespace {

void bookLastWin(engine::Node*) {
    merge6::Merge6GameSystem::getInstance()->bookWinOfLastRun();
}

void preloadLevels(engine::Node*) {
    tp::MergeHelper::getInstance()->whenIdle([] { merge6::Merge6GameSystem::getInstance()->preloadInBackground(); });
}

}   // namespace

Module modules::sorting() {
    return {
        .start =
            [] {
                merge6::Merge6GameSystem::getInstance()->setMerge6GameDelegate(Merge6GameDelegateImpl::getInstance());
            },
        .steps = {{LoadStep::lastWin, bookLastWin}, {LoadStep::sorting, preloadLevels}},
    };
}
