/*
 * Joins a world object to its looks, its state machine and its tree. The factory fetches the looks
 * by name and creates the object, which loads its info first and then its component. When the base
 * class asks for a tree, the agent gets this object as its component, and so its actions come back
 * here.
 */
#include "game/building/objects/BuildingObject.h"

#include "engine/base/Log.h"
#include "game/base_world/WorldNames.h"
#include "game/building/BuildingNames.h"
#include "game/building/BuildingSys.h"
#include "game/building/objects/BuildingAgent.h"
#include "game/zyr_utils/machines/StateMachineLoader.h"

namespace building {

BuildingObject* BuildingObject::create(int index, std::unique_ptr<const bworld::ObjectInfo> info,
                                       const BuildingObjectInfo* looks) {
    return engine::createRef<BuildingObject>(index, std::move(info), looks);
}

bool BuildingObject::init(int index, std::unique_ptr<const bworld::ObjectInfo> info, const BuildingObjectInfo* looks) {
    load(index, std::move(info));
    // The name comes from the info that load has just taken over, so the two calls can't change
    // places.
    BCM_load(getObjectName(), looks);
    return true;
}

std::string BuildingObject::getCurrentStyleName() const {
    const BuildingObjectInfo* looks = BCM_getBuildingObjectInfo();
    const StatePath running = getRunningStateNames();
    // The first running state is the outermost, and that is the one a look is tied to. The index
    // is -1 without looks, with nothing running, or with a state that no look has.
    const int index = looks && !running.empty() ? looks->indexOfState(running.front()) : -1;
    return index < 0 ? "" : looks->newStyles[index].name;
}

void BuildingObject::handleFSMEvent4Dbg(const std::string& event) {
    BaseObject::handleFSMEvent4Dbg(event);
    // The second event follows at once, in place of the player's answer.
    if (event == kChooseStyleEvent) BaseObject::handleFSMEvent4Dbg(kStyleChangedEvent);
}

zyrutils::StateMachine* BuildingObject::_createStateMachine(const std::string& name) {
    // ObjectStateDelegate takes its user object for a BaseObject. This class has two bases, so the
    // pointer to that one is passed explicitly.
    return zyrutils::StateMachineLoader::getInstance()->createStateMachine(name, static_cast<BaseObject*>(this));
}

zyrutils::ZUBehaviacTree* BuildingObject::_createBehaviacTree() {
    const auto& trees = getObjectInfo()->getBehaviorTrees();
    const auto tree = trees.find(bworld::names::kBaseTree);
    if (tree == trees.end()) {
        engine::log("home: %s has no tree", getObjectName().c_str());
        return nullptr;
    }
    BuildingAgent* agent = bworld::createAgentWithTree<BuildingAgent>(tree->second).release();
    // The agent points back to this object without owning it, so it mustn't be used after the
    // object has gone.
    if (agent) agent->setBuildingComponent(this, getObjectIdx(), getObjectName());
    return agent;
}

bworld::BaseObject* BuildingObjectFactory::createObject(int index, std::unique_ptr<bworld::ObjectInfo> info) {
    if (!info) return nullptr;
    // Copied now, because the info is moved away below while the name is still needed.
    const std::string name = info->getObjectName();
    const BuildingObjectInfo* looks = BuildingSys::getInstance()->addBuildingObjectInfo(
        name, BuildingObjectParser::getInstance()->createBuildingObjectInfo(name));
    return BuildingObject::create(index, std::move(info), looks);
}

}   // namespace building
