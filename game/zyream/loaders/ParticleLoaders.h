#pragma once

#include "game/zyream/loaders/NodeLoader.h"

namespace zyream {

// The properties that all emitters of quads have.
class QuadEmitterLoader : public NodeLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeIntegerLabeled(engine::Node* node, engine::Node* parent, const std::string& name, int value,
                                        ZYRReader* reader) override;
    void onHandlePropTypePoint(engine::Node* node, engine::Node* parent, const std::string& name, engine::Vec2 point,
                               ZYRReader* reader) override;
    void onHandlePropTypeFloat(engine::Node* node, engine::Node* parent, const std::string& name, float value,
                               ZYRReader* reader) override;
    void onHandlePropTypeInteger(engine::Node* node, engine::Node* parent, const std::string& name, int value,
                                 ZYRReader* reader) override;
    void onHandlePropTypeFloatVar(engine::Node* node, engine::Node* parent, const std::string& name, FloatVar value,
                                  ZYRReader* reader) override;
    void onHandlePropTypeColor4FVar(engine::Node* node, engine::Node* parent, const std::string& name,
                                    const ColorVar& color, ZYRReader* reader) override;
    void onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name, bool check,
                               ZYRReader* reader) override;
    void onHandlePropTypeBlendFunc(engine::Node* node, engine::Node* parent, const std::string& name,
                                   engine::BlendFunc blend, ZYRReader* reader) override;
    void onHandlePropTypeTexture(engine::Node* node, engine::Node* parent, const std::string& name,
                                 engine::Texture* texture, ZYRReader* reader) override;
};

// "QxParticleSystemQuad": the engine's own emitter. Its picture is called "texture".
class ParticleSystemQuadLoader : public QuadEmitterLoader {
protected:
    void onHandlePropTypeSpriteFrame(engine::Node* node, engine::Node* parent, const std::string& name,
                                     engine::SpriteFrame* frame, ZYRReader* reader) override;
};

// "QPLParticleSystem": the game's emitter. Its picture is called "displayFrame".
class QPLCCParticleSystemQuadLoader : public QuadEmitterLoader {
protected:
    void onHandlePropTypeSpriteFrame(engine::Node* node, engine::Node* parent, const std::string& name,
                                     engine::SpriteFrame* frame, ZYRReader* reader) override;
};

}   // namespace zyream
