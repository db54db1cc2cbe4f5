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

void ZParticleSystemLoader::onHandlePropTypeFloat(const Property& property, float value) {
    if (!apply(property.node, property.name, value)) NodeLoader::onHandlePropTypeFloat(property, value);
}

void ZParticleSystemLoader::onHandlePropTypeInteger(const Property& property, int value) {
    if (!apply(property.node, property.name, value)) NodeLoader::onHandlePropTypeInteger(property, value);
}

void ZParticleSystemLoader::onHandlePropTypeFloatXY(const Property& property, engine::Vec2 value) {
    if (!apply(property.node, property.name, value)) NodeLoader::onHandlePropTypeFloatXY(property, value);
}

void ZParticleSystemLoader::onHandlePropTypeCheck(const Property& property, bool check) {
    if (!apply(property.node, property.name, check)) NodeLoader::onHandlePropTypeCheck(property, check);
}

void ZParticleSystemLoader::onHandlePropTypeSeparatorCheck(const Property& property, bool check) {
    if (!apply(property.node, property.name, check)) NodeLoader::onHandlePropTypeSeparatorCheck(property, check);
}

void ZParticleSystemLoader::onHandlePropTypeMinMaxGradientData(const Property& property,
                                                               const ZRP::MinMaxGradientData& gradient) {
    if (!apply(property.node, property.name, gradient))
        NodeLoader::onHandlePropTypeMinMaxGradientData(property, gradient);
}

void ZParticleSystemLoader::onHandlePropTypeMinMaxCurveData(const Property& property,
                                                            const ZRP::MinMaxCurveData& curve) {
    if (!apply(property.node, property.name, curve)) NodeLoader::onHandlePropTypeMinMaxCurveData(property, curve);
}

void ZParticleSystemLoader::onHandlePropTypeEmissionData(const Property& property, const ZRP::EmissionData& emission) {
    if (!apply(property.node, property.name, emission)) NodeLoader::onHandlePropTypeEmissionData(property, emission);
}

void ZParticleSystemLoader::onHandlePropTypeFloatXYZ(const Property& property, engine::Vec3 value) {
    if (!apply(property.node, property.name, value)) NodeLoader::onHandlePropTypeFloatXYZ(property, value);
}

void ZParticleSystemLoader::onHandlePropTypeMaterialFile(const Property& property, const std::string& file) {
    if (!apply(property.node, property.name, file)) NodeLoader::onHandlePropTypeMaterialFile(property, file);
}

void ZParticleSystemLoader::onHandlePropTypeString(const Property& property, const std::string& text) {
    if (!apply(property.node, property.name, text)) NodeLoader::onHandlePropTypeString(property, text);
}

void ZParticleSystemLoader::onHandlePropTypeIntegerLabeled(const Property& property, int value) {
    if (!apply(property.node, property.name, value)) NodeLoader::onHandlePropTypeInteger(property, value);
}

void ZParticleSystemLoader::onHandlePropTypeSpriteFrame(const Property& property, engine::SpriteFrame* frame) {
    auto* particles = dynamic_cast<ZRP::SceneSettings*>(property.node);
    if (property.name != "displayFrame" || !particles) return NodeLoader::onHandlePropTypeSpriteFrame(property, frame);
    particles->setDisplayFrame(frame);
}

void ZParticleSystemLoader::onHandlePropTypeTexture(const Property& property, engine::Texture* texture) {
    auto* holder = dynamic_cast<TextureHolder*>(property.node);
    if (property.name != "texture" || !holder) return NodeLoader::onHandlePropTypeTexture(property, texture);
    holder->setTexture(texture);
}

void ZParticleSystemLoader::onHandlePropTypeBlendFunc(const Property& property, engine::BlendFunc blend) {
    auto* holder = dynamic_cast<BlendHolder*>(property.node);
    if (property.name != "blendFunc" || !holder) return NodeLoader::onHandlePropTypeBlendFunc(property, blend);
    holder->setBlendFunc(blend);
}

}   // namespace zyream
