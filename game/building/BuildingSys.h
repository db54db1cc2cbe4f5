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
    void openTaskBoard(engine::Node* parent, const std::function<void()>& closed);

private:
    BuildingDelegate* _delegate = nullptr;
};

}   // namespace building
