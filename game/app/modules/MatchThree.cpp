#include "game/app/delegates/Match3GameDelegateImpl.h"
#include "game/app/modules/Module.h"
#include "game/app/textures/TextureLiteManager.h"
#include "game/match3/Classes/Match3GameSystem.h"
#include "game/minigames/MiniGame2System.h"
#include "game/texture_merge/MergeHelper.h"

namespace {

// A level loads what it misses behind its curtain. So match-3 waits while a new player's tales need the memory, and
// always on a small machine, which drops its pictures after each level too.
void preloadPictures(engine::Node*) {
    const bool isNewPlayer = !ministory2::MiniGame2System::getInstance()->isMiniStoryAllFinished();
    if (isNewPlayer || TextureLiteManager::getInstance()->isTextureUnloadEnabled()) return;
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
