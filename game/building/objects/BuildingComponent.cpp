/*
 * Carries the wishes of an object's tree to the object system and to the panels. Requests to the
 * object system and for the looks go by the object's name, so BCM_load has to come first.
 */
#include "game/building/objects/BuildingComponent.h"

#include "game/base_world/objects/ObjectSys.h"
#include "game/building/BuildingNames.h"
#include "game/building/panels/BuildingUIManger.h"

namespace building {

namespace {

// Fits a callback that takes a result to callers that give none. It keeps its own copy, since it
// may run long after the caller's reference has gone.
std::function<void()> succeeding(const BuildingComponent::Done& done) {
    return [done] {
        if (done) done(true);
    };
}

}   // namespace

void BuildingComponent::BCM_load(const std::string& objectName, const BuildingObjectInfo* info) {
    _objectName = objectName;
    _buildingObjectInfo = info;
}

void BuildingComponent::BCM_popSelectLayer() {
    if (BuildingUIManger::getInstance()->openSelectLayer(_objectName, {})) return;
    // Without this event a tree that waits for the player's choice would wait on, as no panel is
    // there to send one.
    bworld::ObjectSys::getInstance()->fireEvent(_objectName, interrupt::kEvent, interrupt::kCancel);
}

void BuildingComponent::BCM_handleFSMEvent(const std::string& event, const Done& done) {
    bworld::ObjectSys::getInstance()->handleFSMEvent(_objectName, event, succeeding(done));
}

void BuildingComponent::BCM_showArrow(const engine::Vec2& point, const Done& done) {
    BuildingUIManger::getInstance()->openLongPressTips(point, succeeding(done));
}

void BuildingComponent::BCM_hideArrow(const engine::Vec2& point, const Done& done) {
    BuildingUIManger::getInstance()->closeLongPressTips(point, succeeding(done));
}

}   // namespace building
