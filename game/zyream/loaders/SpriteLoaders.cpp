/*
 * Creates sprites, nine-slice pictures and progress nodes and applies the properties that scene
 * files give them. A handler compares the property's name with those it knows, casts the node and
 * calls its setter; other names go up to the base loader. The casts are unchecked, so they hold
 * only while the node comes from the createNode of the same loader or of one that makes a
 * subclass. Where several names share a value type, a table of setters replaces the chain of
 * comparisons.
 */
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

void SpriteLoader::onHandlePropTypeSpriteFrame(const Property& property, engine::SpriteFrame* frame) {
    if (property.name != "displayFrame") return NodeLoader::onHandlePropTypeSpriteFrame(property, frame);
    static_cast<Sprite*>(property.node)->setSpriteFrame(frame);
}

// Sets both axes, so a false also undoes an earlier mirroring on that axis.
void SpriteLoader::onHandlePropTypeFlip(const Property& property, Flip flip) {
    if (property.name != "flip") return NodeLoader::onHandlePropTypeFlip(property, flip);
    static_cast<Sprite*>(property.node)->setFlippedX(flip.x);
    static_cast<Sprite*>(property.node)->setFlippedY(flip.y);
}

void SpriteLoader::onHandlePropTypeBlendFunc(const Property& property, engine::BlendFunc blend) {
    if (property.name != "blendFunc") return NodeLoader::onHandlePropTypeBlendFunc(property, blend);
    static_cast<Sprite*>(property.node)->setBlendFunc(blend);
}

// Switches the material on or off, apart from "materialBall", which says what the material is.
void SpriteLoader::onHandlePropTypeCheck(const Property& property, bool check) {
    if (property.name != "useMaterial") return NodeLoader::onHandlePropTypeCheck(property, check);
    static_cast<Sprite*>(property.node)->setMaterialEnable(check);
}

void SpriteLoader::onHandlePropTypeMaterialBall(const Property& property, const std::string& path,
                                                const std::map<std::string, float>& parameters) {
    if (property.name != "materialBall") return NodeLoader::onHandlePropTypeMaterialBall(property, path, parameters);
    // An empty path leaves the present material alone, and the parameters are then ignored as
    // well.
    if (!path.empty()) static_cast<Sprite*>(property.node)->setMaterial(path, parameters);
}

engine::Node* ZGFrameActionSpriteLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return createRef<ZGFrameActionSprite>();
}

// Falls back to SpriteLoader rather than NodeLoader, so names such as "flip" and "blendFunc" still
// work on these sprites.
void ZGFrameActionSpriteLoader::onHandlePropTypeString(const Property& property, const std::string& text) {
    if (property.name != "frameNamePrefix") return SpriteLoader::onHandlePropTypeString(property, text);
    static_cast<ZGFrameActionSprite*>(property.node)->setFrameNamePrefix(text);
}

// The index arrives as a byte, which limits it to 0 to 255.
void ZGFrameActionSpriteLoader::onHandlePropTypeByte(const Property& property, uint8_t value) {
    if (property.name != "frameIndex") return SpriteLoader::onHandlePropTypeByte(property, value);
    static_cast<ZGFrameActionSprite*>(property.node)->setFrameIndex(value);
}

engine::Node* TiledPolygonSpriteLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return createRef<TiledPolygonSprite>();
}

// Needs the node to be a TiledPolygonSprite, as made by the createNode above.
void TiledPolygonSpriteLoader::onHandlePropTypePbVertsFile(const Property& property, const std::string& file) {
    if (property.name != "pbVertsFile") return SpriteLoader::onHandlePropTypePbVertsFile(property, file);
    static_cast<TiledPolygonSprite*>(property.node)->setPbvertsFile(file);
}

engine::Node* Scale9SpriteLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    NineSlice* picture = NineSlice::create();
    // Puts the anchor in the lower left corner before properties are applied. The check covers a
    // failed create, whose null is returned as it is.
    if (picture) picture->setAnchorPoint({0, 0});
    return picture;
}

// The name here is "spriteFrame", not the "displayFrame" of plain sprites. A null frame clears the
// picture through reset instead of being passed to the setter.
void Scale9SpriteLoader::onHandlePropTypeSpriteFrame(const Property& property, engine::SpriteFrame* frame) {
    if (property.name != "spriteFrame") return NodeLoader::onHandlePropTypeSpriteFrame(property, frame);
    auto* picture = static_cast<NineSlice*>(property.node);
    if (frame)
        picture->setSpriteFrame(frame);
    else
        picture->reset();
}

// The blend function is swallowed: "blendFunc" changes nothing on the node and doesn't reach the
// base class either.
void Scale9SpriteLoader::onHandlePropTypeBlendFunc(const Property& property, engine::BlendFunc blend) {
    if (property.name != "blendFunc") NodeLoader::onHandlePropTypeBlendFunc(property, blend);
}

// Dropping "contentSize" keeps it from competing with the preferred size. The spelling
// "preferedSize" is the key that is compared, so correcting it here alone would stop the size from
// being applied.
void Scale9SpriteLoader::onHandlePropTypeSize(const Property& property, engine::Size size) {
    if (property.name == "contentSize") return;
    if (property.name != "preferedSize") return NodeLoader::onHandlePropTypeSize(property, size);
    static_cast<NineSlice*>(property.node)->setPreferredSize(size);
}

void Scale9SpriteLoader::onHandlePropTypeFloat(const Property& property, float value) {
    // The value type of the table must match the argument exactly, because the set template
    // deduces it from both. For "insetTop" with 12, set skips the first entry, calls
    // setInsetTop(12) and returns true, so the base class isn't asked.
    static constexpr Setter<NineSlice, float> kSetters[] = {
        {"insetLeft", &NineSlice::setInsetLeft},
        {"insetTop", &NineSlice::setInsetTop},
        {"insetRight", &NineSlice::setInsetRight},
        {"insetBottom", &NineSlice::setInsetBottom},
    };
    if (!set(kSetters, property, value)) NodeLoader::onHandlePropTypeFloat(property, value);
}

engine::Node* ProgressTimerLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    // Starts with an empty sprite, so the node has something to show progress on until
    // "displayFrame" replaces it.
    return ProgressNode::create(Sprite::create());
}

void ProgressTimerLoader::onHandlePropTypeIntegerLabeled(const Property& property, int value) {
    if (property.name != "type") return NodeLoader::onHandlePropTypeIntegerLabeled(property, value);
    // A number that is neither of the two types is ignored, and the node keeps the type it has.
    if (value == ProgressNode::radial || value == ProgressNode::bar)
        static_cast<ProgressNode*>(property.node)->setType(value);
}

void ProgressTimerLoader::onHandlePropTypePoint(const Property& property, engine::Vec2 point) {
    // Both points go through the same handler, told apart by name alone.
    static constexpr Setter<ProgressNode, Vec2> kSetters[] = {
        {"midpoint", &ProgressNode::setMidpoint},
        {"barChangeRate", &ProgressNode::setBarChangeRate},
    };
    if (!set(kSetters, property, point)) NodeLoader::onHandlePropTypePoint(property, point);
}

void ProgressTimerLoader::onHandlePropTypeFloat(const Property& property, float value) {
    if (property.name != "percentage") return NodeLoader::onHandlePropTypeFloat(property, value);
    static_cast<ProgressNode*>(property.node)->setPercentage(value);
}

void ProgressTimerLoader::onHandlePropTypeSpriteFrame(const Property& property, engine::SpriteFrame* frame) {
    if (property.name != "displayFrame") return NodeLoader::onHandlePropTypeSpriteFrame(property, frame);
    // Wraps the frame in a new sprite, as the node takes a sprite and not a frame. Null keeps the
    // sprite that is already there.
    if (frame) static_cast<ProgressNode*>(property.node)->setSprite(Sprite::fromFrame(frame));
}

}   // namespace zyream
