#include "game/zyream/loaders/ZyrBakeNodeLoader.h"

#include "engine/textures/Holders.h"

using namespace engine;

namespace zyream {

Node* ZyrBakeNodeLoader::loadNode(Node* parent, ZYRReader* reader) {
    Node* node = NodeLoader::loadNode(parent, reader);
    if (node) node->every("update", 0, [node](float seconds) { node->update(seconds); });
    return node;
}

void ZyrBakeNodeLoader::onHandlePropTypeTexture(const Property& property, engine::Texture* texture) {
    auto* baked = dynamic_cast<TextureHolder*>(property.node);
    if (property.name != "texture" || !baked) return NodeLoader::onHandlePropTypeTexture(property, texture);
    baked->setTexture(texture);
}

void ZyrBakeNodeLoader::onHandlePropTypeSpriteFrame(const Property& property, engine::SpriteFrame* frame) {
    auto* baked = dynamic_cast<TextureHolder*>(property.node);
    if (property.name != "texture" || !baked) return NodeLoader::onHandlePropTypeSpriteFrame(property, frame);
    if (frame) baked->setTexture(frame->getTexture());
}

void ZyrBakeNodeLoader::onHandlePropTypeBakeDataFile(const Property& property, const std::string& file) {
    auto* baked = dynamic_cast<BakedNode*>(property.node);
    if (property.name != "bakeDataFile" || !baked) return NodeLoader::onHandlePropTypeBakeDataFile(property, file);
    baked->setBakeDataFile(file);
}

void ZyrBakeNodeLoader::onHandlePropTypeBakeAnimation(const Property& property, const ZyrBakeNodeFrame& frame) {
    auto* baked = dynamic_cast<BakedNode*>(property.node);
    if (property.name != "bakeAnimation" || !baked) return NodeLoader::onHandlePropTypeBakeAnimation(property, frame);
    baked->setBakeFrame(frame);
}

}   // namespace zyream
