/*
 * Reads and changes the player's stars and highest level in UserDataManager for the game
 * delegates, and refreshes the map's display after a change.
 */
#include "game/app/delegates/PlayerProps.h"

#include "game/app/map/MapUIController.h"
#include "game/app/player/UserDataManager.h"

namespace playerprops {

namespace {

constexpr std::string_view kStars = "星星";

}   // namespace

int count(const std::string& name) {
    return name == kStars ? UserDataManager::getInstance()->getStarNum() : 0;
}

// Any name but that of the stars is ignored, and the map is not refreshed.
void change(const std::string& name, int delta) {
    if (name == kStars) changeStars(delta);
}

void changeStars(int delta) {
    UserDataManager::getInstance()->changeStarNum(delta);
    MapUIController::getInstance()->refreshStarUI();
}

int maxLevel() {
    return UserDataManager::getInstance()->getMaxLevel();
}

void setMaxLevel(int level) {
    // Stored first, so that the refresh can show the new level.
    UserDataManager::getInstance()->setMaxLevel(level);
    MapUIController::getInstance()->refreshLevelUI();
}

}   // namespace playerprops
