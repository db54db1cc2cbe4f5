#include "game/zyream/loaders/ZParticleSystemLoader.h"

#include "engine/textures/Holders.h"

using namespace engine;

namespace zyream {

namespace {

bool apply(Node* node, const std::string& name, const ZRP::SettingValue& value) {
    auto* particles = dynamic_cast<ZRP::SceneSettings*>(node);
    return particles && particles->applySetting(name, value);
}

}   // namespace

void ZParticleSystemLoader::onHandlePropTypeFloat(engine::Node* node, engine::Node* parent, const std::string& name,
                                                  float value, ZYRReader* reader) {
    if (!apply(node, name, value)) NodeLoader::onHandlePropTypeFloat(node, parent, name, value, reader);
}

void ZParticleSystemLoader::onHandlePropTypeInteger(engine::Node* node, engine::Node* parent, const std::string& name,
                                                    int value, ZYRReader* reader) {
    if (!apply(node, name, value)) NodeLoader::onHandlePropTypeInteger(node, parent, name, value, reader);
}

void ZParticleSystemLoader::onHandlePropTypeFloatXY(engine::Node* node, engine::Node* parent, const std::string& name,
                                                    engine::Vec2 value, ZYRReader* reader) {
    if (!apply(node, name, value)) NodeLoader::onHandlePropTypeFloatXY(node, parent, name, value, reader);
}

void ZParticleSystemLoader::onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name,
                                                  bool check, ZYRReader* reader) {
    if (!apply(node, name, check)) NodeLoader::onHandlePropTypeCheck(node, parent, name, check, reader);
}

void ZParticleSystemLoader::onHandlePropTypeSeparatorCheck(engine::Node* node, engine::Node* parent,
                                                           const std::string& name, bool check, ZYRReader* reader) {
    if (!apply(node, name, check)) NodeLoader::onHandlePropTypeSeparatorCheck(node, parent, name, check, reader);
}

void ZParticleSystemLoader::onHandlePropTypeMinMaxGradientData(engine::Node* node, engine::Node* parent,
                                                               const std::string& name,
                                                               const ZRP::MinMaxGradientData& gradient,
                                                               ZYRReader* reader) {
    if (!apply(node, name, gradient))
        NodeLoader::onHandlePropTypeMinMaxGradientData(node, parent, name, gradient, reader);
}

void ZParticleSystemLoader::onHandlePropTypeMinMaxCurveData(engine::Node* node, engine::Node* parent,
                                                            const std::string& name, const ZRP::MinMaxCurveData& curve,
                                                            ZYRReader* reader) {
    if (!apply(node, name, curve)) NodeLoader::onHandlePropTypeMinMaxCurveData(node, parent, name, curve, reader);
}

void ZParticleSystemLoader::onHandlePropTypeEmissionData(engine::Node* node, engine::Node* parent,
                                                         const std::string& name, const ZRP::EmissionData& emission,
                                                         ZYRReader* reader) {
    if (!apply(node, name, emission)) NodeLoader::onHandlePropTypeEmissionData(node, parent, name, emission, reader);
}

void ZParticleSystemLoader::onHandlePropTypeFloatXYZ(engine::Node* node, engine::Node* parent, const std::string& name,
                                                     engine::Vec3 value, ZYRReader* reader) {
    if (!apply(node, name, value)) NodeLoader::onHandlePropTypeFloatXYZ(node, parent, name, value, reader);
}

void ZParticleSystemLoader::onHandlePropTypeMaterialFile(engine::Node* node, engine::Node* parent,
                                                         const std::string& name, const std::string& file,
                                                         ZYRReader* reader) {
    if (!apply(node, name, file)) NodeLoader::onHandlePropTypeMaterialFile(node, parent, name, file, reader);
}

void ZParticleSystemLoader::onHandlePropTypeString(engine::Node* node, engine::Node* parent, const std::string& name,
                                                   const std::string& text, ZYRReader* reader) {
    if (!apply(node, name, text)) NodeLoader::onHandlePropTypeString(node, parent, name, text, reader);
}

void ZParticleSystemLoader::onHandlePropTypeIntegerLabeled(engine::Node* node, engine::Node* parent,
                                                           const std::string& name, int value, ZYRReader* reader) {
    if (!apply(node, name, value)) NodeLoader::onHandlePropTypeInteger(node, parent, name, value, reader);
}

void ZParticleSystemLoader::onHandlePropTypeSpriteFrame(engine::Node* node, engine::Node* parent,
                                                        const std::string& name, engine::SpriteFrame* frame,
                                                        ZYRReader* reader) {
    auto* particles = dynamic_cast<ZRP::SceneSettings*>(node);
    if (name != "displayFrame" || !particles)
        return NodeLoader::onHandlePropTypeSpriteFrame(node, parent, name, frame, reader);
    particles->setDisplayFrame(frame);
}

void ZParticleSystemLoader::onHandlePropTypeTexture(engine::Node* node, engine::Node* parent, const std::string& name,
                                                    engine::Texture* texture, ZYRReader* reader) {
    auto* holder = dynamic_cast<TextureHolder*>(node);
    if (name != "texture" || !holder) return NodeLoader::onHandlePropTypeTexture(node, parent, name, texture, reader);
    holder->setTexture(texture);
}

void ZParticleSystemLoader::onHandlePropTypeBlendFunc(engine::Node* node, engine::Node* parent, const std::string& name,
                                                      engine::BlendFunc blend, ZYRReader* reader) {
    auto* holder = dynamic_cast<BlendHolder*>(node);
    if (name != "blendFunc" || !holder) return NodeLoader::onHandlePropTypeBlendFunc(node, parent, name, blend, reader);
    holder->setBlendFunc(blend);
}

}   // namespace zyream
