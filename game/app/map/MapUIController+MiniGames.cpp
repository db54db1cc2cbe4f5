// The mini-games' button, and the board behind it.

#include "game/app/map/MapUIController.h"
#include "game/minigames/MiniGameSystem.h"

#include <utility>

void MapUIController::showMiniGameIcon() {
    minigame::MiniGameSystem::getInstance()->showMiniGameIcon(_miniGameNode);
}

void MapUIController::popSingleSceneMiniGameBoard() {
    minigame::MiniGameSystem::getInstance()->showMiniGameBoardWithFirstScene(_topNode);
}

bool MapUIController::isMiniGameBoardOpen() const {
    return minigame::MiniGameSystem::getInstance()->isBoardOpen();
}

void MapUIController::onMiniGameBoardClosed() {
    if (std::exchange(_isTaskBoardPutOff, false)) goOnWithTasks();
}
