#include "game/app/delegates/Match3GameDelegateImpl.h"
#include "game/app/modules/Module.h"
#include "game/match3/Classes/Match3GameSystem.h"
#include "game/minigames/MiniGame2System.h"
#include "game/texture_merge/MergeHelper.h"

namespace {

// A new player's tales need the memory, and match-3 is far off. A level loads what it misses behind its curtain.
void preloadPictures(engine::Node*) {
    if (ministory2::MiniGame2System::getInstance()->isMiniStoryAllFinished())
        tp::MergeHelper::getInstance()->whenIdle(match3::Match3GameSystem::preloadRes);
}

}   // namespace

Module modules::matchThree() {
    return {
        .start =
            [] {
                match3::Match3GameSystem::getInstance()->setMatch3GameDelegate(Match3GameDelegateImpl::getInstance());
            },
        .sheets = {"m3-common.webp", "lyPopupLevel.webp"},
        .steps = {{LoadStep::match3, preloadPictures}},
        .unloadList = "math3_res_unload.conf",
    };
}
