#pragma once

#include "game/zyr_utils/agents/ZUBehaviacTree.h"

#include <string>

namespace building {

class BuildingComponent;

enum kAssetTouchEvent : int {
    AssetTouchEvent_INVALID,
    AssetTouchEvent_SUCCESS,
    AssetTouchEvent_BREAK,
    AssetTouchEvent_END,
};

struct Location {
    float x = 0, y = 0;
};

// Runs the tree of one thing of the home, each time that a touch or a story reaches the thing. The public members are
// the words of such trees.
class BuildingAgent : public zyrutils::ZUBehaviacTree {
public:
    // The component is part of the object that owns this agent. Without one, methods do nothing and are BT_INVALID.
    void setBuildingComponent(BuildingComponent* component, int objectIdx, const std::string& objectName);
    void setData(const Data& data) override;   // what it doesn't name stays
    const behaviac::ClassLayer& GetHierarchyInfo() const override;

    std::string actionType;   // the event that has started the tree
    kAssetTouchEvent assetTouchEvent = AssetTouchEvent_INVALID;
    Location* touchLocation = &_touch;
    std::string taskEventName;   // for the state machine, from the panel with the looks
    // For the tree's own use.
    bool isWaitingSignal = false;
    std::string subtreeName, param;

    bool canResponseFsmEvent(const std::string& event) const;
    behaviac::EBTStatus sendEventToFsm(const std::string& event);   // waits for the machine
    void sendEventToFsmQuick(const std::string& event);
    behaviac::EBTStatus changeStyleArrowAct(bool show, Location* location);
    behaviac::EBTStatus popSelectLayerAct();   // doesn't wait: the player's choices come as "event_interrupt"
    behaviac::EBTStatus openCustomSubtree(const std::string& name);
    // Of all things that have changed since the last time.
    void saveObjectData();
    void rollbackObjectData();

private:
    Location _touch;
    BuildingComponent* _buildingComponent = nullptr;
    std::string _objectName;
    int _objectIdx = -1;
};

}   // namespace building
