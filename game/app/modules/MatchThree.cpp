#include "game/app/delegates/Match3GameDelegateImpl.h"
#include "game/app/modules/Module.h"
#include "game/match3/Classes/Match3GameSystem.h"

Module modules::matchThree() {
    return {
        .start =
            [] {
                match3::Match3GameSystem::getInstance()->setMatch3GameDelegate(Match3GameDelegateImpl::getInstance());
            },
        .sheets = {"m3-common.webp", "lyPopupLevel.webp"},
        .steps = {{LoadStep::match3, [](engine::Node*) { match3::Match3GameSystem::preloadRes(); }}},
        .unloadList = "math3_res_unload.conf",
    };
}
