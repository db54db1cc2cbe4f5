#include "game/minigames/board/MGMapBoardController.h"

#include "engine/base/Single.h"

namespace minigame {

MGMapBoardController* MGMapBoardController::getInstance() {
    return engine::Single<MGMapBoardController>::get();
}

void MGMapBoardController::update() {
    _mapBoardIcon.updateIcon();
    _mapBoardLayer.updateCells();
}

}   // namespace minigame
