#include "game/app/delegates/MiniGameDelegateImpl.h"
#include "game/app/modules/Module.h"
#include "game/minigames/MiniGameSystem.h"

Module modules::miniGames() {
    return {
        .start =
            [] { minigame::MiniGameSystem::getInstance()->setMiniGameDelegate(MiniGameDelegateImpl::getInstance()); },
        .unloadList = "minigame_res_unload.conf",
    };
}
