/*
 * Gives a behaviour tree its inputs and its actions. An event's data are copied into the public
 * members, which the tree reads, and the actions go on to the component or to the object system.
 * Actions that take time run through _runIntervalAction with a callback that reports their end,
 * while the others return at once. The component has to be set before the tree runs, or the
 * actions that need it have nothing to work on.
 */
#include "game/building/objects/BuildingAgent.h"

#include "engine/base/Value.h"
#include "game/base_world/WorldNames.h"
#include "game/base_world/objects/ObjectSys.h"
#include "game/building/BuildingNames.h"
#include "game/building/objects/BuildingComponent.h"
#include "game/zyr_utils/agents/ZUBehaviacTreeFactory.h"

using behaviac::EBTStatus;
using engine::Value;

namespace building {

namespace {

// Each kind of action that waits has its own key; showing and hiding the arrows don't share one.
constexpr std::string_view kBuildKeyRunBlockBehavior = "build_key_runBlockBehavior";
constexpr std::string_view kBuildKeyShowArrow = "build_key_showArrow";
constexpr std::string_view kBuildKeyHideArrow = "build_key_hideArrow";
constexpr std::string_view kBuildKeySubtree = "build_key_subtree";

}   // namespace

// The component is kept as a plain pointer, so it has to outlive the agent's use of it. Until this
// call the index is -1.
void BuildingAgent::setBuildingComponent(BuildingComponent* component, int objectIdx, const std::string& objectName) {
    _buildingComponent = component;
    _objectIdx = objectIdx;
    _objectName = objectName;
}

void BuildingAgent::setData(const Data& data) {
    touchLocation = &_touch;   // a tree may have pointed it elsewhere
    for (const auto& [key, value] : data) {
        if (key == bworld::names::kActType) actionType = value;
        if (key == interrupt::kMachineEventKey) taskEventName = value;
        // Values arrive as text and are converted here. The number is cast straight to the enum,
        // so the sender has to use the enum's numbering: 1 is AssetTouchEvent_SUCCESS.
        if (key == bworld::names::kTouchEvent) assetTouchEvent = kAssetTouchEvent(Value(value).toInt());
        if (key == bworld::names::kTouchX) _touch.x = Value(value).toFloat();
        if (key == bworld::names::kTouchY) _touch.y = Value(value).toFloat();
    }
}

const behaviac::ClassLayer& BuildingAgent::GetHierarchyInfo() const {
    // Built at the first call and shared by all agents of this class. It links to the layer of the
    // base class, so the agent also counts as one of those.
    static const behaviac::ClassLayer layer{"building::BuildingAgent", &Agent::GetHierarchyInfo()};
    return layer;
}

bool BuildingAgent::canResponseFsmEvent(const std::string& event) const {
    return bworld::ObjectSys::getInstance()->canResponseFSMEvent(_objectIdx, event);
}

EBTStatus BuildingAgent::sendEventToFsm(const std::string& event) {
    if (!_buildingComponent) return behaviac::BT_INVALID;
    // The lambda refers to the event by reference, so it is good only while this call lasts.
    return _runIntervalAction(kBuildKeyRunBlockBehavior,
                              [&](const Done& done) { _buildingComponent->BCM_handleFSMEvent(event, done); });
}

void BuildingAgent::sendEventToFsmQuick(const std::string& event) {
    // The empty callback means that nobody is told when the machine has finished.
    if (_buildingComponent) _buildingComponent->BCM_handleFSMEvent(event, {});
}

EBTStatus BuildingAgent::changeStyleArrowAct(bool show, Location* location) {
    if (!_buildingComponent) return behaviac::BT_INVALID;
    // A missing location is a plain failure, which a tree can answer with another branch;
    // BT_INVALID is kept for an agent without a component.
    if (!location) return behaviac::BT_FAILURE;
    const engine::Vec2 point(location->x, location->y);
    if (show)
        return _runIntervalAction(kBuildKeyShowArrow,
                                  [&](auto done) { _buildingComponent->BCM_showArrow(point, done); });
    return _runIntervalAction(kBuildKeyHideArrow, [&](auto done) { _buildingComponent->BCM_hideArrow(point, done); });
}

EBTStatus BuildingAgent::popSelectLayerAct() {
    if (!_buildingComponent) return behaviac::BT_INVALID;
    _buildingComponent->BCM_popSelectLayer();
    return behaviac::BT_SUCCESS;
}

EBTStatus BuildingAgent::openCustomSubtree(const std::string& name) {
    if (!_buildingComponent) return behaviac::BT_INVALID;
    return _runIntervalAction(kBuildKeySubtree, [&](const Done& done) {
        ZUBehaviacTree* subtree = zyrutils::ZUBehaviacTreeFactory::getInstance()->createBehaviacTree(name);
        // Reporting failure here ends the action; otherwise the tree would wait for a subtree that
        // doesn't exist.
        if (!subtree) return done(false);
        subtree->loadBt(name);   // without its tree it fails at once
        // The subtree learns through its data which object it works for, and its end becomes the
        // end of this action.
        subtree->runBehaviacTree({{"objectName", _objectName}}, done, true);
    });
}

void BuildingAgent::saveObjectData() {
    bworld::ObjectSys::getInstance()->saveObjectsUserData();
}

void BuildingAgent::rollbackObjectData() {
    bworld::ObjectSys::getInstance()->rollbackObjectsUserData();
}

}   // namespace building
