#pragma once

#include "engine/controls/TableView.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"

namespace minigame {

// The two boards over the map: the list of all mini-games, and a small one that offers one of them.
//
// The list is made once and kept; it opens at the mini-game that matters now. A board whose file can't be read stays
// away, for nothing could close it.
class MGMapBoardLayer {
public:
    void showBoardWithMultiScenes(engine::Node* parent);
    void showBoardWithOneScene(int id, engine::Node* parent);
    void updateCells();   // of the boards that are open
    bool isOpen() const { return _oneSceneBoard || (_multiScenesBoard && _multiScenesBoard->getParent()); }

private:
    using Notification = zyrutils::VorbelNotifyData;

    void createTable(const Notification& data);
    void setTableContentOffset();
    void onListClosed();
    void createOneCell(const Notification& data);
    void onOneSceneBoardClosed();

    engine::RefPtr<zyrutils::ZUVorbelLayer> _multiScenesBoard;
    engine::WeakPtr<engine::TableView> _tableView;
    engine::WeakPtr<zyrutils::ZUVorbelLayer> _oneSceneBoard, _oneSceneCell;
    int _oneSceneId = 0;
};

}   // namespace minigame
