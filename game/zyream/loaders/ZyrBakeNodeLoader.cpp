#include "game/zyream/loaders/ZyrBakeNodeLoader.h"

#include "engine/textures/Holders.h"
#include "game/zyream/timeline/BakedNode.h"

using namespace engine;

namespace zyream {

Node* ZyrBakeNodeLoader::loadNode(Node* parent, ZYRReader* reader) {
    Node* node = NodeLoader::loadNode(parent, reader);
    if (node) node->every("update", 0, [node](float seconds) { node->update(seconds); });
    return node;
}

void ZyrBakeNodeLoader::onHandlePropTypeTexture(engine::Node* node, engine::Node* parent, const std::string& name,
                                                engine::Texture* texture, ZYRReader* reader) {
    auto* baked = dynamic_cast<TextureHolder*>(node);
    if (name != "texture" || !baked) return NodeLoader::onHandlePropTypeTexture(node, parent, name, texture, reader);
    baked->setTexture(texture);
}

void ZyrBakeNodeLoader::onHandlePropTypeSpriteFrame(engine::Node* node, engine::Node* parent, const std::string& name,
                                                    engine::SpriteFrame* frame, ZYRReader* reader) {
    auto* baked = dynamic_cast<TextureHolder*>(node);
    if (name != "texture" || !baked) return NodeLoader::onHandlePropTypeSpriteFrame(node, parent, name, frame, reader);
    if (frame) baked->setTexture(frame->getTexture());
}

void ZyrBakeNodeLoader::onHandlePropTypeBakeDataFile(engine::Node* node, engine::Node* parent, const std::string& name,
                                                     const std::string& file, ZYRReader* reader) {
    auto* baked = dynamic_cast<BakedNode*>(node);
    if (name != "bakeDataFile" || !baked)
        return NodeLoader::onHandlePropTypeBakeDataFile(node, parent, name, file, reader);
    baked->setBakeDataFile(file);
}

void ZyrBakeNodeLoader::onHandlePropTypeBakeAnimation(engine::Node* node, engine::Node* parent, const std::string& name,
                                                      const std::string& animation, float startTime, bool loop,
                                                      ZYRReader* reader) {
    auto* baked = dynamic_cast<BakedNode*>(node);
    if (name != "bakeAnimation" || !baked)
        return NodeLoader::onHandlePropTypeBakeAnimation(node, parent, name, animation, startTime, loop, reader);
    baked->setBakeFrame({animation, startTime, loop});
}

}   // namespace zyream
