/*
 * Declares the loaders for nodes that show pictures. The plain sprite loader holds the shared
 * handling of frame, mirroring, blending and material, and two loaders extend it for sprites with
 * extra properties. Nine-slice and progress loaders derive from NodeLoader directly, since their
 * nodes take these values differently.
 */
#pragma once

#include "game/zyream/loaders/NodeLoader.h"

namespace zyream {

// A subclass must create a node derived from Sprite, because the inherited handlers cast to it
// without a check.
class SpriteLoader : public NodeLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeSpriteFrame(const Property& property, engine::SpriteFrame* frame) override;
    void onHandlePropTypeFlip(const Property& property, Flip flip) override;
    void onHandlePropTypeBlendFunc(const Property& property, engine::BlendFunc blend) override;
    void onHandlePropTypeCheck(const Property& property, bool check) override;
    void onHandlePropTypeMaterialBall(const Property& property, const std::string& path,
                                      const std::map<std::string, float>& parameters) override;
};

// Adds a name prefix and an index for frames to what a sprite already understands.
class ZGFrameActionSpriteLoader : public SpriteLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeString(const Property& property, const std::string& text) override;
    void onHandlePropTypeByte(const Property& property, uint8_t value) override;
};

// Adds a vertex file; the other sprite properties are inherited.
class TiledPolygonSpriteLoader : public SpriteLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypePbVertsFile(const Property& property, const std::string& file) override;
};

// Its pictures are placed by their lower left corner and sized by "preferedSize" alone.
class Scale9SpriteLoader : public NodeLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeSpriteFrame(const Property& property, engine::SpriteFrame* frame) override;
    void onHandlePropTypeBlendFunc(const Property& property, engine::BlendFunc blend) override;
    void onHandlePropTypeSize(const Property& property, engine::Size size) override;
    void onHandlePropTypeFloat(const Property& property, float value) override;
};

// Shows its frame through an inner sprite, so a new frame means a new sprite and not a change to
// the old one.
class ProgressTimerLoader : public NodeLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeIntegerLabeled(const Property& property, int value) override;
    void onHandlePropTypePoint(const Property& property, engine::Vec2 point) override;
    void onHandlePropTypeFloat(const Property& property, float value) override;
    void onHandlePropTypeSpriteFrame(const Property& property, engine::SpriteFrame* frame) override;
};

}   // namespace zyream
