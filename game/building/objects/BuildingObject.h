#pragma once

#include "game/base_world/BaseWorldDelegate.h"
#include "game/base_world/objects/BaseObject.h"
#include "game/building/objects/BuildingComponent.h"

namespace building {

// A thing of the home whose look the player chooses. Each look is a state of its machine, and its tree decides what a
// touch or a story's event means. Without a tree, events go straight to the machine.
class BuildingObject : public bworld::BaseObject, public BuildingComponent {
public:
    static BuildingObject* create(int index, std::unique_ptr<const bworld::ObjectInfo> info,
                                  const BuildingObjectInfo* looks);
    bool init(int index, std::unique_ptr<const bworld::ObjectInfo> info, const BuildingObjectInfo* looks);

    std::string getCurrentStyleName() const;   // "" when its state is none of its looks

    // Where the player would be asked for a look, it takes the one that it has.
    void handleFSMEvent4Dbg(const std::string& event) override;

protected:
    zyrutils::StateMachine* _createStateMachine(const std::string& name) override;
    zyrutils::ZUBehaviacTree* _createBehaviacTree() override;
};

// Makes the world's objects of the kind `kBuildingObjectType`.
class BuildingObjectFactory final : public bworld::ObjectFactory {
public:
    bworld::BaseObject* createObject(int index, std::unique_ptr<bworld::ObjectInfo> info) override;
};

}   // namespace building
