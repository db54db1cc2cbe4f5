#include "game/zyream/loaders/ParticleLoaders.h"

#include "engine/particles/QuadEmitter.h"
#include "game/zyream/loaders/Setters.h"
#include "game/zyream/reader/ReadError.h"
#include "game/zyream/reader/ZYRReader.h"

#include <algorithm>

using namespace engine;

namespace zyream {

namespace {

// A property with its variance.
template <class Value> struct PairSetter {
    std::string_view name;
    void (Emitter::*value)(Value);
    void (Emitter::*variance)(Value);
};

constexpr PairSetter<float> kNumbers[] = {
    {"life", &Emitter::setLife, &Emitter::setLifeVar},
    {"startSize", &Emitter::setStartSize, &Emitter::setStartSizeVar},
    {"endSize", &Emitter::setEndSize, &Emitter::setEndSizeVar},
    {"startSpin", &Emitter::setStartSpin, &Emitter::setStartSpinVar},
    {"endSpin", &Emitter::setEndSpin, &Emitter::setEndSpinVar},
    {"angle", &Emitter::setAngle, &Emitter::setAngleVar},
    {"speed", &Emitter::setSpeed, &Emitter::setSpeedVar},
    {"tangentialAccel", &Emitter::setTangentialAccel, &Emitter::setTangentialAccelVar},
    {"radialAccel", &Emitter::setRadialAccel, &Emitter::setRadialAccelVar},
    {"startRadius", &Emitter::setStartRadius, &Emitter::setStartRadiusVar},
    {"endRadius", &Emitter::setEndRadius, &Emitter::setEndRadiusVar},
    {"rotatePerSecond", &Emitter::setRotatePerSecond, &Emitter::setRotatePerSecondVar},
};
constexpr PairSetter<ColorF> kColors[] = {
    {"startColor", &Emitter::setStartColor, &Emitter::setStartColorVar},
    {"endColor", &Emitter::setEndColor, &Emitter::setEndColorVar},
};

template <class Value, size_t count>
bool setPair(const PairSetter<Value> (&list)[count], Node* node, const std::string& name, Value value, Value variance) {
    const auto* found = std::ranges::find(list, name, &PairSetter<Value>::name);
    if (found == std::end(list)) return false;
    auto* emitter = static_cast<Emitter*>(node);
    (emitter->*found->value)(value);
    (emitter->*found->variance)(variance);
    return true;
}

// Remembers the frame's name, so that the picture follows when atlases are merged.
void show(SpriteFrame* frame, const SheetNames& sheets, Node* node) {
    auto* emitter = static_cast<QuadEmitter*>(node);
    emitter->setParticlyKeyInfo(!frame->getKeyName().empty(), frame->getKeyName(), sheets);
    emitter->setTextureWithRect(frame->getTexture(), frame->getRect(), frame->isTurned(), frame->getOffset(),
                                frame->getUntrimmedSize());
}

}   // namespace

engine::Node* QuadEmitterLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return QuadEmitter::create();
}

void QuadEmitterLoader::onHandlePropTypeIntegerLabeled(engine::Node* node, engine::Node* parent,
                                                       const std::string& name, int value, ZYRReader* reader) {
    static constexpr Setter<Emitter, int> kSetters[] = {
        {"emitterMode", &Emitter::setEmitterMode},
        {"positionType", &Emitter::setPositionType},
    };
    if (!set(kSetters, node, name, value))
        NodeLoader::onHandlePropTypeIntegerLabeled(node, parent, name, value, reader);
}

void QuadEmitterLoader::onHandlePropTypePoint(engine::Node* node, engine::Node* parent, const std::string& name,
                                              engine::Vec2 point, ZYRReader* reader) {
    static constexpr Setter<Emitter, Vec2> kSetters[] = {
        {"posVar", &Emitter::setPosVar},
        {"gravity", &Emitter::setGravity},
    };
    if (!set(kSetters, node, name, point)) NodeLoader::onHandlePropTypePoint(node, parent, name, point, reader);
}

void QuadEmitterLoader::onHandlePropTypeFloat(engine::Node* node, engine::Node* parent, const std::string& name,
                                              float value, ZYRReader* reader) {
    static constexpr Setter<Emitter, float> kSetters[] = {
        {"emissionRate", &Emitter::setEmissionRate},
        {"duration", &Emitter::setDuration},
    };
    if (!set(kSetters, node, name, value)) NodeLoader::onHandlePropTypeFloat(node, parent, name, value, reader);
}

void QuadEmitterLoader::onHandlePropTypeInteger(engine::Node* node, engine::Node* parent, const std::string& name,
                                                int value, ZYRReader* reader) {
    if (name != "totalParticles") return NodeLoader::onHandlePropTypeInteger(node, parent, name, value, reader);
    static_cast<Emitter*>(node)->setTotalParticles(value);
}

void QuadEmitterLoader::onHandlePropTypeFloatVar(engine::Node* node, engine::Node* parent, const std::string& name,
                                                 FloatVar value, ZYRReader* reader) {
    if (!setPair(kNumbers, node, name, value.value, value.variance))
        NodeLoader::onHandlePropTypeFloatVar(node, parent, name, value, reader);
}

void QuadEmitterLoader::onHandlePropTypeColor4FVar(engine::Node* node, engine::Node* parent, const std::string& name,
                                                   const ColorVar& color, ZYRReader* reader) {
    if (!setPair(kColors, node, name, color.color, color.variance))
        NodeLoader::onHandlePropTypeColor4FVar(node, parent, name, color, reader);
}

void QuadEmitterLoader::onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name,
                                              bool check, ZYRReader* reader) {
    if (name != "emitFirstFrameEnabled") return NodeLoader::onHandlePropTypeCheck(node, parent, name, check, reader);
    static_cast<Emitter*>(node)->setEmitFirstFrameEnabled(check);
}

void QuadEmitterLoader::onHandlePropTypeBlendFunc(engine::Node* node, engine::Node* parent, const std::string& name,
                                                  engine::BlendFunc blend, ZYRReader* reader) {
    if (name != "blendFunc") return NodeLoader::onHandlePropTypeBlendFunc(node, parent, name, blend, reader);
    static_cast<Emitter*>(node)->setBlendFunc(blend);
}

void QuadEmitterLoader::onHandlePropTypeTexture(engine::Node* node, engine::Node* parent, const std::string& name,
                                                engine::Texture* texture, ZYRReader* reader) {
    if (name != "texture") return NodeLoader::onHandlePropTypeTexture(node, parent, name, texture, reader);
    if (!texture) throw ReadError("QPLCCParticleSystemQuadLoader得到一个空的Texture2D");
    auto* emitter = static_cast<QuadEmitter*>(node);
    emitter->setTexture(texture);
    emitter->setParticlyKeyInfo(false, texture->getPath(), reader->getPlist());
}

void ParticleSystemQuadLoader::onHandlePropTypeSpriteFrame(engine::Node* node, engine::Node* parent,
                                                           const std::string& name, engine::SpriteFrame* frame,
                                                           ZYRReader* reader) {
    if (name != "texture") return QuadEmitterLoader::onHandlePropTypeSpriteFrame(node, parent, name, frame, reader);
    if (frame) show(frame, reader->getPlist(), node);
}

void QPLCCParticleSystemQuadLoader::onHandlePropTypeSpriteFrame(engine::Node* node, engine::Node* parent,
                                                                const std::string& name, engine::SpriteFrame* frame,
                                                                ZYRReader* reader) {
    if (name != "displayFrame")
        return QuadEmitterLoader::onHandlePropTypeSpriteFrame(node, parent, name, frame, reader);
    if (frame) show(frame, {frame->getSheetName()}, node);
}

}   // namespace zyream
