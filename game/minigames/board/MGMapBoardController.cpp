#include "game/minigames/board/MGMapBoardController.h"

namespace minigame {

void MGMapBoardController::update() {
    _mapBoardIcon.updateIcon();
    _mapBoardLayer.updateCells();
}

}   // namespace minigame
