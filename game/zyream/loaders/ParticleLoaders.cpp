/*
 * Applies the properties of a scene file to particle emitters made of quads. A handler picks the
 * setter by the property's name, from a small table of member pointers or by a single comparison,
 * and calls it on the property's node. A name it doesn't know goes on to the base class's handler
 * for the same type of value. The two loaders at the end differ in the name of their picture and
 * in the sheets they record for it. Handlers cast the node without a check, so they must get nodes
 * of the kind createNode makes.
 */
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
    // Compared in full and with case, so it must be spelled as in the scene file.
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

// The list comes by reference to an array, which keeps its length, so find and std::end know where
// it stops. False means that no setter was called and the caller still has to pass the property
// on.
template <class Value, size_t count>
bool setPair(const PairSetter<Value> (&list)[count], Node* node, const std::string& name, Value value, Value variance) {
    // The last argument is a projection: it makes find compare the name of each row instead of the
    // whole row. The first match wins.
    const auto* found = std::ranges::find(list, name, &PairSetter<Value>::name);
    if (found == std::end(list)) return false;
    auto* emitter = static_cast<Emitter*>(node);
    (emitter->*found->value)(value);
    (emitter->*found->variance)(variance);
    return true;
}

// Remembers the frame's name, so that the picture follows when atlases are merged.
void show(SpriteFrame* frame, const SheetNames& sheets, Node* node) {
    // The static cast checks nothing at run time. It needs the derived type because the picture's
    // setters are called on QuadEmitter.
    auto* emitter = static_cast<QuadEmitter*>(node);
    // The flag says whether the frame has a key name. Without one, an empty name is passed along
    // with false.
    emitter->setParticlyKeyInfo(!frame->getKeyName().empty(), frame->getKeyName(), sheets);
    // The rectangle alone wouldn't do: a frame in an atlas may be stored turned and with its empty
    // border cut off, so the turn, the offset and the size before trimming go with it.
    emitter->setTextureWithRect(frame->getTexture(), frame->getRect(), frame->isTurned(), frame->getOffset(),
                                frame->getUntrimmedSize());
}

}   // namespace

// Neither argument is needed to make the emitter. Whoever overrides this must still return a
// QuadEmitter, or the casts in the handlers become undefined behaviour.
engine::Node* QuadEmitterLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return QuadEmitter::create();
}

void QuadEmitterLoader::onHandlePropTypeIntegerLabeled(const Property& property, int value) {
    // The numbers of the file are handed to the setters as they are, with no check of their range
    // here.
    static constexpr Setter<Emitter, int> kSetters[] = {
        {"emitterMode", &Emitter::setEmitterMode},
        {"positionType", &Emitter::setPositionType},
    };
    // A false result from set means the name isn't in the table, which leaves the property to
    // NodeLoader.
    if (!set(kSetters, property, value)) NodeLoader::onHandlePropTypeIntegerLabeled(property, value);
}

void QuadEmitterLoader::onHandlePropTypePoint(const Property& property, engine::Vec2 point) {
    static constexpr Setter<Emitter, Vec2> kSetters[] = {
        {"posVar", &Emitter::setPosVar},
        {"gravity", &Emitter::setGravity},
    };
    if (!set(kSetters, property, point)) NodeLoader::onHandlePropTypePoint(property, point);
}

void QuadEmitterLoader::onHandlePropTypeFloat(const Property& property, float value) {
    static constexpr Setter<Emitter, float> kSetters[] = {
        {"emissionRate", &Emitter::setEmissionRate},
        {"duration", &Emitter::setDuration},
    };
    if (!set(kSetters, property, value)) NodeLoader::onHandlePropTypeFloat(property, value);
}

void QuadEmitterLoader::onHandlePropTypeInteger(const Property& property, int value) {
    if (property.name != "totalParticles") return NodeLoader::onHandlePropTypeInteger(property, value);
    static_cast<Emitter*>(property.node)->setTotalParticles(value);
}

void QuadEmitterLoader::onHandlePropTypeFloatVar(const Property& property, FloatVar value) {
    if (!setPair(kNumbers, property.node, property.name, value.value, value.variance))
        NodeLoader::onHandlePropTypeFloatVar(property, value);
}

void QuadEmitterLoader::onHandlePropTypeColor4FVar(const Property& property, const ColorVar& color) {
    if (!setPair(kColors, property.node, property.name, color.color, color.variance))
        NodeLoader::onHandlePropTypeColor4FVar(property, color);
}

void QuadEmitterLoader::onHandlePropTypeCheck(const Property& property, bool check) {
    if (property.name != "emitFirstFrameEnabled") return NodeLoader::onHandlePropTypeCheck(property, check);
    static_cast<Emitter*>(property.node)->setEmitFirstFrameEnabled(check);
}

void QuadEmitterLoader::onHandlePropTypeBlendFunc(const Property& property, engine::BlendFunc blend) {
    if (property.name != "blendFunc") return NodeLoader::onHandlePropTypeBlendFunc(property, blend);
    static_cast<Emitter*>(property.node)->setBlendFunc(blend);
}

void QuadEmitterLoader::onHandlePropTypeTexture(const Property& property, engine::Texture* texture) {
    if (property.name != "texture") return NodeLoader::onHandlePropTypeTexture(property, texture);
    // A missing texture stops the reading with an exception, whereas the sprite frame handlers
    // below skip a null frame. It also protects getPath() further down from a null pointer.
    if (!texture) throw ReadError("QPLCCParticleSystemQuadLoader得到一个空的Texture2D");
    auto* emitter = static_cast<QuadEmitter*>(property.node);
    emitter->setTexture(texture);
    // Here the name is the path of the texture and not the key name of a frame, hence false.
    emitter->setParticlyKeyInfo(false, texture->getPath(), property.reader->getPlist());
}

void ParticleSystemQuadLoader::onHandlePropTypeSpriteFrame(const Property& property, engine::SpriteFrame* frame) {
    // The base class handles "texture" too, but as a property of type texture. The type in the
    // file decides which of the two handlers runs.
    if (property.name != "texture") return QuadEmitterLoader::onHandlePropTypeSpriteFrame(property, frame);
    // With a null frame the emitter keeps the picture it has.
    if (frame) show(frame, property.reader->getPlist(), property.node);
}

void QPLCCParticleSystemQuadLoader::onHandlePropTypeSpriteFrame(const Property& property, engine::SpriteFrame* frame) {
    // QuadEmitterLoader has no handler of its own for frames, so this call reaches the one it
    // inherits.
    if (property.name != "displayFrame") return QuadEmitterLoader::onHandlePropTypeSpriteFrame(property, frame);
    // The braces make a list with one sheet, the frame's own, where ParticleSystemQuadLoader
    // passes the reader's list.
    if (frame) show(frame, {frame->getSheetName()}, property.node);
}

}   // namespace zyream
