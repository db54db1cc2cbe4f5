#pragma once

#include "game/zyream/loaders/NodeLoader.h"

namespace zyream {

// The properties that all emitters of quads have.
class QuadEmitterLoader : public NodeLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeIntegerLabeled(const Property& property, int value) override;
    void onHandlePropTypePoint(const Property& property, engine::Vec2 point) override;
    void onHandlePropTypeFloat(const Property& property, float value) override;
    void onHandlePropTypeInteger(const Property& property, int value) override;
    void onHandlePropTypeFloatVar(const Property& property, FloatVar value) override;
    void onHandlePropTypeColor4FVar(const Property& property, const ColorVar& color) override;
    void onHandlePropTypeCheck(const Property& property, bool check) override;
    void onHandlePropTypeBlendFunc(const Property& property, engine::BlendFunc blend) override;
    void onHandlePropTypeTexture(const Property& property, engine::Texture* texture) override;
};

// "QxParticleSystemQuad": the engine's own emitter. Its picture is called "texture".
class ParticleSystemQuadLoader : public QuadEmitterLoader {
protected:
    void onHandlePropTypeSpriteFrame(const Property& property, engine::SpriteFrame* frame) override;
};

// "QPLParticleSystem": the game's emitter. Its picture is called "displayFrame".
class QPLCCParticleSystemQuadLoader : public QuadEmitterLoader {
protected:
    void onHandlePropTypeSpriteFrame(const Property& property, engine::SpriteFrame* frame) override;
};

}   // namespace zyream
