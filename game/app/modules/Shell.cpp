#include "game/app/map/MapUIController.h"
#include "game/app/modules/Module.h"
#include "game/app/textures/TextureLiteManager.h"
#include "game/app/updates/UserDataUpdater.h"

namespace {

void updateOldSaves(engine::Node*) {
    UserDataUpdater::checkUserDataUpdate();
}

void createMapUI(engine::Node* map) {
    MapUIController::getInstance()->createMapUI(map);
}

void scaleSheets(engine::Node*) {
    TextureLiteManager::getInstance()->checkPlistScale();
}

}   // namespace

Module modules::shell() {
    return {
        .pictures = {"s_appwelcome.webp", "s_appLoading.webp", "vml_jiazaizi.png"},
        .sheets = {"appLaunchLy2.webp", "gameMapUI.webp", "gameUI.webp", "icon_ui.webp"},
        .steps = {{LoadStep::oldSaves, updateOldSaves},
                  {LoadStep::headUpDisplay, createMapUI},
                  {LoadStep::smallSheets, scaleSheets}},
    };
}
