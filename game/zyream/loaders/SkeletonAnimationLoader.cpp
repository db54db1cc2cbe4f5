/*
 * Builds skeleton nodes and gives them their data and atlas files. The two file handlers pick out
 * their property by name and leave other names to NodeLoader. The pose and the preview switches
 * are accepted but not applied, so they neither change the node nor reach the base class.
 */
#include "game/zyream/loaders/SkeletonAnimationLoader.h"

#include "engine/skeleton/SkeletonNode.h"

#include <algorithm>
#include <string_view>

using namespace engine;

namespace zyream {

engine::Node* SkeletonAnimationLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return SkeletonNode::create();
}

void SkeletonAnimationLoader::onHandlePropTypeSpineSkel(const Property& property, const std::string& file) {
    if (property.name != "dataFile") return NodeLoader::onHandlePropTypeSpineSkel(property, file);
    static_cast<SkeletonNode*>(property.node)->setDataFile(file);
}

void SkeletonAnimationLoader::onHandlePropTypeSpineAtlas(const Property& property, const std::string& file) {
    if (property.name != "atlasFile") return NodeLoader::onHandlePropTypeSpineAtlas(property, file);
    static_cast<SkeletonNode*>(property.node)->setAtlasFile(file);
}

// Taking "frame" without using it keeps the pose in the file from touching the node here.
void SkeletonAnimationLoader::onHandlePropTypeSkelFrame(const Property& property, const SkeletonFrame& frame) {
    if (property.name != "frame") NodeLoader::onHandlePropTypeSkelFrame(property, frame);
}

void SkeletonAnimationLoader::onHandlePropTypeCheck(const Property& property, bool check) {
    // Switches of the editor's preview.
    constexpr std::string_view kEditorOnly[] = {"autoPlay", "debugBones", "debugSlots", "debugBoundingRect"};
    // A find that reaches the end means the name isn't in the list, and then the base class gets
    // it.
    if (std::ranges::find(kEditorOnly, property.name) == std::end(kEditorOnly))
        NodeLoader::onHandlePropTypeCheck(property, check);
}

}   // namespace zyream
