#pragma once

#include "game/building/BuildingDelegate.h"

namespace building {

// The one entry into the home building: the map that the player furnishes, and the board of tasks.
class BuildingSys {
public:
    static BuildingSys* getInstance();

    void init();
    void setBuildingDelegate(BuildingDelegate* delegate) { _delegate = delegate; }   // null: nobody; not ours
    BuildingDelegate* getBuildingDelegate() const { return _delegate; }

    void createBuildMapLayer(engine::Node* parent);
    void addChracter2Map(const std::string& id, engine::Node* character);
    engine::Node* getCharacterNode(const std::string& id) const;    // null for who isn't on the map
    engine::Vec2 getGridToMapPos(const engine::Vec2& grid) const;   // the middle of a cell of the floor
    void openTaskBoard(engine::Node* parent, const std::function<void()>& closed);

private:
    BuildingDelegate* _delegate = nullptr;
};

}   // namespace building
