#pragma once

#include "engine/math/Vec.h"

#include <functional>
#include <string>

namespace building {

struct BuildingObjectInfo;

// What a thing of the home does when its tree asks. Callbacks may be empty, and are told true.
class BuildingComponent {
public:
    using Done = std::function<void(bool)>;

    void BCM_load(const std::string& objectName, const BuildingObjectInfo* info);
    const BuildingObjectInfo* BCM_getBuildingObjectInfo() const { return _buildingObjectInfo; }

    // Offers its looks. When they can't be offered, the tree hears at once that the player has declined.
    void BCM_popSelectLayer();
    void BCM_handleFSMEvent(const std::string& event, const Done& done);
    // The arrows round the finger; showing is over when they have gone again.
    void BCM_showArrow(const engine::Vec2& point, const Done& done);
    void BCM_hideArrow(const engine::Vec2& point, const Done& done);

private:
    std::string _objectName;
    const BuildingObjectInfo* _buildingObjectInfo = nullptr;   // `BuildingSys` keeps it for good
};

}   // namespace building
