#include "game/app/delegates/Merge6GameDelegateImpl.h"
#include "game/app/modules/Module.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"

Module modules::sorting() {
    return {
        .start =
            [] {
                merge6::Merge6GameSystem::getInstance()->setMerge6GameDelegate(Merge6GameDelegateImpl::getInstance());
            },
    };
}
