#pragma once

#include "game/base_world/nodes/BlockNode.h"

#include <string>

namespace bworld {

// A block whose picture is a jointed figure. Unless it is in a hurry, it waits for its texture to load in the
// background.
class BlockSpine final : public BlockNode {
public:
    static BlockSpine* create(const std::string& skeleton, const std::string& atlas);
    ~BlockSpine() override;

private:
    using BlockNode::BlockNode;
    bool prepareUINode() override;
    engine::Node* makeUINode() override;
    void startAnim(const std::string& name) override;
};

}   // namespace bworld
