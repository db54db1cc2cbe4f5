#pragma once

#include "engine/base/RefPtr.h"
#include "engine/base/Single.h"
#include "game/building/BuildingDelegate.h"
#include "game/building/objects/BuildingObjectInfo.h"
#include "game/building/panels/PopSelectData.h"
#include "game/building/tasks/TaskBoardData.h"

#include <unordered_map>
#include <utility>
#include <vector>

namespace building {

class BuildMapLayer;
class TaskBoardUIController;

// The one entry into the home building: the map that the player furnishes, and the board of tasks that stars pay for.
//
// The world knows neither prices nor looks. This module gives it the kinds of task and of object that have them.
class BuildingSys : public engine::Singleton<BuildingSys> {
public:
    BuildingSys();
    ~BuildingSys();

    void init();   // before the world reads its tables
    void setBuildingDelegate(BuildingDelegate* delegate) { _delegate = delegate; }   // null: nobody; not ours
    BuildingDelegate* getBuildingDelegate() const { return _delegate; }

    // --- The map ---
    BuildMapLayer* createBuildMapLayer(engine::Node* parent);   // after the world has read its tables
    void deleteBuildMapLayer();
    BuildMapLayer* getMapLayer() const;
    void addChracter2Map(const std::string& id, engine::Node* character);
    engine::Node* getCharacterNode(const std::string& id) const;    // null for who isn't on the map
    engine::Vec2 getGridToMapPos(const engine::Vec2& grid) const;   // the middle of a cell of the floor

    // --- Tasks ---
    // There is one board at a time. A request while it is open joins it; one that comes while it closes is met when it
    // has closed. Each `onClose` runs once, at once when no board can open.
    void openTaskBoard(engine::Node* parent, const std::function<void()>& onClose);
    bool isTaskBoardOpen() const { return _board != nullptr; }
    TaskBoardData getTaskBoardData() const;
    int getStarNum() const;   // of the module's own file; the stars that pay are the app's

    // --- Looks ---
    // The first record of a name stays.
    const BuildingObjectInfo* addBuildingObjectInfo(const std::string& objectName, BuildingObjectInfo info);
    const BuildingObjectInfo* getBuildingObjectInfo(const std::string& objectName) const;   // null: not one of ours
    PopSelectData getPopSelectData(const std::string& objectName) const;                    // without cells for such
    // The present look's name and its number from 1; "" and the number of looks when it is none of them.
    std::pair<std::string, int> getStyleName(const std::string& objectName) const;

private:
    struct BoardRequest {
        engine::WeakPtr<engine::Node> parent;
        std::function<void()> onClose;
    };

    void onBoardClosed();

    BuildingDelegate* _delegate = nullptr;
    std::unordered_map<std::string, BuildingObjectInfo> _buildingObjectInfos;
    engine::RefPtr<TaskBoardUIController> _board;
    std::vector<std::function<void()>> _boardListeners;
    std::vector<BoardRequest> _nextBoard;
};

}   // namespace building
