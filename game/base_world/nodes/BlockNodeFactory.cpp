#include "game/base_world/nodes/BlockNodeFactory.h"

#include "game/base_world/WorldNames.h"
#include "game/base_world/nodes/BlockScenes.h"
#include "game/base_world/nodes/BlockSpine.h"
#include "game/base_world/tables/AssetInfo.h"

namespace bworld {

BlockNode* BlockNodeFactory::createBlockNode(const AssetBehaviorInfo& behavior) {
    const std::string &file = behavior.getResName(), &sheet = behavior.getResTexture();
    if (behavior.getResType() == names::kSkeletonResource) return BlockSpine::create(file, sheet);
    if (behavior.getResType() != names::kSceneResource) return nullptr;
    if (behavior.hasVorbel()) return BlockVorbel::create(file, sheet, behavior.getVorbelDekegateKey());
    return BlockZyream::create(file, sheet);
}

}   // namespace bworld
