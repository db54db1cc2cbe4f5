#pragma once

#include "engine/base/Single.h"
#include "game/minigames/board/MGMapBoardIcon.h"
#include "game/minigames/board/MGMapBoardLayer.h"

namespace minigame {

// All that the home map shows of the mini-games.
class MGMapBoardController : public engine::Singleton<MGMapBoardController> {
public:
    void showIcon(engine::Node* parent) { _mapBoardIcon.showIcon(parent); }
    void showBoardWithMultiScenes(engine::Node* parent) { _mapBoardLayer.showBoardWithMultiScenes(parent); }
    void showBoardWithOneScene(int id, engine::Node* parent) { _mapBoardLayer.showBoardWithOneScene(id, parent); }
    bool isBoardOpen() const { return _mapBoardLayer.isOpen(); }
    // After a finished mini-game: the icon, and the board from which the player went in.
    void update();

private:
    MGMapBoardIcon _mapBoardIcon;
    MGMapBoardLayer _mapBoardLayer;
};

}   // namespace minigame
