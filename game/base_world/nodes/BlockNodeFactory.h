#pragma once

namespace bworld {

class AssetBehaviorInfo;
class BlockNode;

class BlockNodeFactory {
public:
    // Autoreleased, still without its picture. Null for an unknown kind of resource.
    static BlockNode* createBlockNode(const AssetBehaviorInfo& behavior);
};

}   // namespace bworld
