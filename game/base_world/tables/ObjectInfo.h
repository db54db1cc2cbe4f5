#pragma once

#include "engine/base/Value.h"
#include "game/base_world/tables/BlockInfo.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace bworld {

// What the object table says of one thing of the home: where it stands, what drives it, which blocks it has, and which
// of them each of its states shows.
class ObjectInfo {
public:
    // What one block does in a state. The keys are those that the state's actions name.
    struct Block {
        std::string blockId;
        std::map<std::string, std::string> behaviors;   // the asset's behaviour
        std::map<std::string, float> behaviorTimes;     // milliseconds until it begins
        std::map<std::string, bool> behaviorHiddens;    // unseen until then
    };
    struct SubStateMachineBlock {
        std::vector<std::string> behaviors;
        std::vector<Block> blocks;
    };
    struct StateMachineBlock {
        std::map<std::string, SubStateMachineBlock> subStateMachineBlocks;   // by inner state
    };

    struct Setup {
        std::string name, type, desc, areaName;
        engine::Vec2 position;
        float scaleX = 1, scaleY = 1, rotateAngle = 0;
        std::string stateMachineName;
        std::map<std::string, std::string> behaviorTrees;
        std::map<std::string, StateMachineBlock> stateMachineBlocks;   // by outer state
        std::map<std::string, BlockInfo> blockPool;
        engine::Dict customProperties;
        std::vector<std::string> groupIds;
    };
    static std::unique_ptr<ObjectInfo> create(Setup setup) { return std::make_unique<ObjectInfo>(std::move(setup)); }
    explicit ObjectInfo(Setup setup) : _setup(std::move(setup)) {}

    const std::string& getObjectName() const { return _setup.name; }
    const std::string& getObjectType() const { return _setup.type; }   // names its factory
    const std::string& getObjectDesc() const { return _setup.desc; }
    const std::string& getAreaName() const { return _setup.areaName; }
    const std::vector<std::string>& getGroupIds() const { return _setup.groupIds; }
    const engine::Dict& getCustomProperties() const { return _setup.customProperties; }

    engine::Vec2 getPosition() const { return _setup.position; }
    float getScaleX() const { return _setup.scaleX; }
    float getScaleY() const { return _setup.scaleY; }
    float getRotateAngle() const { return _setup.rotateAngle; }

    const std::string& getStateMachineName() const { return _setup.stateMachineName; }
    const std::map<std::string, std::string>& getBehaviorTrees() const { return _setup.behaviorTrees; }

    const std::map<std::string, BlockInfo>& getBlockPool() const { return _setup.blockPool; }
    // Those of an outer and an inner state; further names don't count. Empty when the path leads to none.
    const std::vector<Block>& getObjectBlocks(const std::vector<std::string>& statePath) const;

private:
    Setup _setup;
};

}   // namespace bworld
