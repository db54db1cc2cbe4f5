#include "game/zyream/loaders/SpriteLoaders.h"

#include "engine/sprites/NineSlice.h"
#include "engine/sprites/ProgressNode.h"
#include "game/zyream/loaders/Setters.h"
#include "game/zyream/nodes/TiledPolygonSprite.h"
#include "game/zyream/nodes/ZGFrameActionSprite.h"

using namespace engine;

namespace zyream {

engine::Node* SpriteLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return Sprite::create();
}

void SpriteLoader::onHandlePropTypeSpriteFrame(engine::Node* node, engine::Node* parent, const std::string& name,
                                               engine::SpriteFrame* frame, ZYRReader* reader) {
    if (name != "displayFrame") return NodeLoader::onHandlePropTypeSpriteFrame(node, parent, name, frame, reader);
    static_cast<Sprite*>(node)->setSpriteFrame(frame);
}

void SpriteLoader::onHandlePropTypeFlip(engine::Node* node, engine::Node* parent, const std::string& name, Flip flip,
                                        ZYRReader* reader) {
    if (name != "flip") return NodeLoader::onHandlePropTypeFlip(node, parent, name, flip, reader);
    static_cast<Sprite*>(node)->setFlippedX(flip.x);
    static_cast<Sprite*>(node)->setFlippedY(flip.y);
}

void SpriteLoader::onHandlePropTypeBlendFunc(engine::Node* node, engine::Node* parent, const std::string& name,
                                             engine::BlendFunc blend, ZYRReader* reader) {
    if (name != "blendFunc") return NodeLoader::onHandlePropTypeBlendFunc(node, parent, name, blend, reader);
    static_cast<Sprite*>(node)->setBlendFunc(blend);
}

void SpriteLoader::onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name, bool check,
                                         ZYRReader* reader) {
    if (name != "useMaterial") return NodeLoader::onHandlePropTypeCheck(node, parent, name, check, reader);
    static_cast<Sprite*>(node)->setMaterialEnable(check);
}

void SpriteLoader::onHandlePropTypeMaterialBall(engine::Node* node, engine::Node* parent, const std::string& name,
                                                const std::string& path, const std::map<std::string, float>& parameters,
                                                ZYRReader* reader) {
    if (name != "materialBall")
        return NodeLoader::onHandlePropTypeMaterialBall(node, parent, name, path, parameters, reader);
    if (!path.empty()) static_cast<Sprite*>(node)->setMaterial(path, parameters);
}

engine::Node* ZGFrameActionSpriteLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return createRef<ZGFrameActionSprite>();
}

void ZGFrameActionSpriteLoader::onHandlePropTypeString(engine::Node* node, engine::Node* parent,
                                                       const std::string& name, const std::string& text,
                                                       ZYRReader* reader) {
    if (name != "frameNamePrefix") return SpriteLoader::onHandlePropTypeString(node, parent, name, text, reader);
    static_cast<ZGFrameActionSprite*>(node)->setFrameNamePrefix(text);
}

void ZGFrameActionSpriteLoader::onHandlePropTypeByte(engine::Node* node, engine::Node* parent, const std::string& name,
                                                     uint8_t value, ZYRReader* reader) {
    if (name != "frameIndex") return SpriteLoader::onHandlePropTypeByte(node, parent, name, value, reader);
    static_cast<ZGFrameActionSprite*>(node)->setFrameIndex(value);
}

engine::Node* TiledPolygonSpriteLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return createRef<TiledPolygonSprite>();
}

void TiledPolygonSpriteLoader::onHandlePropTypePbVertsFile(engine::Node* node, engine::Node* parent,
                                                           const std::string& name, const std::string& file,
                                                           ZYRReader* reader) {
    if (name != "pbVertsFile") return SpriteLoader::onHandlePropTypePbVertsFile(node, parent, name, file, reader);
    static_cast<TiledPolygonSprite*>(node)->setPbvertsFile(file);
}

engine::Node* Scale9SpriteLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    NineSlice* picture = NineSlice::create();
    if (picture) picture->setAnchorPoint({0, 0});
    return picture;
}

void Scale9SpriteLoader::onHandlePropTypeSpriteFrame(engine::Node* node, engine::Node* parent, const std::string& name,
                                                     engine::SpriteFrame* frame, ZYRReader* reader) {
    if (name != "spriteFrame") return NodeLoader::onHandlePropTypeSpriteFrame(node, parent, name, frame, reader);
    auto* picture = static_cast<NineSlice*>(node);
    frame ? picture->setSpriteFrame(frame) : picture->reset();
}

void Scale9SpriteLoader::onHandlePropTypeBlendFunc(engine::Node* node, engine::Node* parent, const std::string& name,
                                                   engine::BlendFunc blend, ZYRReader* reader) {
    if (name != "blendFunc") NodeLoader::onHandlePropTypeBlendFunc(node, parent, name, blend, reader);
}

void Scale9SpriteLoader::onHandlePropTypeSize(engine::Node* node, engine::Node* parent, const std::string& name,
                                              engine::Size size, ZYRReader* reader) {
    if (name == "contentSize") return;
    if (name != "preferedSize") return NodeLoader::onHandlePropTypeSize(node, parent, name, size, reader);
    static_cast<NineSlice*>(node)->setPreferredSize(size);
}

void Scale9SpriteLoader::onHandlePropTypeFloat(engine::Node* node, engine::Node* parent, const std::string& name,
                                               float value, ZYRReader* reader) {
    static constexpr Setter<NineSlice, float> kSetters[] = {
        {"insetLeft", &NineSlice::setInsetLeft},
        {"insetTop", &NineSlice::setInsetTop},
        {"insetRight", &NineSlice::setInsetRight},
        {"insetBottom", &NineSlice::setInsetBottom},
    };
    if (!set(kSetters, node, name, value)) NodeLoader::onHandlePropTypeFloat(node, parent, name, value, reader);
}

engine::Node* ProgressTimerLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return ProgressNode::create(Sprite::create());
}

void ProgressTimerLoader::onHandlePropTypeIntegerLabeled(engine::Node* node, engine::Node* parent,
                                                         const std::string& name, int value, ZYRReader* reader) {
    if (name != "type") return NodeLoader::onHandlePropTypeIntegerLabeled(node, parent, name, value, reader);
    if (value == ProgressNode::radial || value == ProgressNode::bar) static_cast<ProgressNode*>(node)->setType(value);
}

void ProgressTimerLoader::onHandlePropTypePoint(engine::Node* node, engine::Node* parent, const std::string& name,
                                                engine::Vec2 point, ZYRReader* reader) {
    static constexpr Setter<ProgressNode, Vec2> kSetters[] = {
        {"midpoint", &ProgressNode::setMidpoint},
        {"barChangeRate", &ProgressNode::setBarChangeRate},
    };
    if (!set(kSetters, node, name, point)) NodeLoader::onHandlePropTypePoint(node, parent, name, point, reader);
}

void ProgressTimerLoader::onHandlePropTypeFloat(engine::Node* node, engine::Node* parent, const std::string& name,
                                                float value, ZYRReader* reader) {
    if (name != "percentage") return NodeLoader::onHandlePropTypeFloat(node, parent, name, value, reader);
    static_cast<ProgressNode*>(node)->setPercentage(value);
}

void ProgressTimerLoader::onHandlePropTypeSpriteFrame(engine::Node* node, engine::Node* parent, const std::string& name,
                                                      engine::SpriteFrame* frame, ZYRReader* reader) {
    if (name != "displayFrame") return NodeLoader::onHandlePropTypeSpriteFrame(node, parent, name, frame, reader);
    if (frame) static_cast<ProgressNode*>(node)->setSprite(Sprite::fromFrame(frame));
}

}   // namespace zyream
