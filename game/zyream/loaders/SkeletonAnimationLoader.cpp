#include "game/zyream/loaders/SkeletonAnimationLoader.h"

#include "engine/skeleton/SkeletonNode.h"

#include <algorithm>
#include <string_view>

using namespace engine;

namespace zyream {

engine::Node* SkeletonAnimationLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return SkeletonNode::create();
}

void SkeletonAnimationLoader::onHandlePropTypeSpineSkel(engine::Node* node, engine::Node* parent,
                                                        const std::string& name, const std::string& file,
                                                        ZYRReader* reader) {
    if (name != "dataFile") return NodeLoader::onHandlePropTypeSpineSkel(node, parent, name, file, reader);
    static_cast<SkeletonNode*>(node)->setDataFile(file);
}

void SkeletonAnimationLoader::onHandlePropTypeSpineAtlas(engine::Node* node, engine::Node* parent,
                                                         const std::string& name, const std::string& file,
                                                         ZYRReader* reader) {
    if (name != "atlasFile") return NodeLoader::onHandlePropTypeSpineAtlas(node, parent, name, file, reader);
    static_cast<SkeletonNode*>(node)->setAtlasFile(file);
}

void SkeletonAnimationLoader::onHandlePropTypeSkelFrame(engine::Node* node, engine::Node* parent,
                                                        const std::string& name, const SkeletonFrame& frame,
                                                        ZYRReader* reader) {
    if (name != "frame") NodeLoader::onHandlePropTypeSkelFrame(node, parent, name, frame, reader);
}

void SkeletonAnimationLoader::onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name,
                                                    bool check, ZYRReader* reader) {
    // Switches of the editor's preview.
    constexpr std::string_view kEditorOnly[] = {"autoPlay", "debugBones", "debugSlots", "debugBoundingRect"};
    if (std::ranges::find(kEditorOnly, name) == std::end(kEditorOnly))
        NodeLoader::onHandlePropTypeCheck(node, parent, name, check, reader);
}

}   // namespace zyream
