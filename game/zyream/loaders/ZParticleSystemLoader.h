#pragma once

#include "game/zyream/loaders/NodeLoader.h"

namespace zyream {

// The module particles have a hundred settings and know them by name themselves: what they don't take is for the base.
// Their library plugs in `LoaderFor<ZParticleSystem, ZParticleSystemLoader>`.
class ZParticleSystemLoader : public NodeLoader {
protected:
    void onHandlePropTypeFloat(const Property& property, float value) override;
    void onHandlePropTypeInteger(const Property& property, int value) override;
    void onHandlePropTypeIntegerLabeled(const Property& property, int value) override;
    void onHandlePropTypeFloatXY(const Property& property, engine::Vec2 value) override;
    void onHandlePropTypeCheck(const Property& property, bool check) override;
    void onHandlePropTypeSeparatorCheck(const Property& property, bool check) override;
    void onHandlePropTypeMinMaxGradientData(const Property& property, const ZRP::MinMaxGradientData& gradient) override;
    void onHandlePropTypeMinMaxCurveData(const Property& property, const ZRP::MinMaxCurveData& curve) override;
    void onHandlePropTypeEmissionData(const Property& property, const ZRP::EmissionData& emission) override;
    void onHandlePropTypeFloatXYZ(const Property& property, engine::Vec3 value) override;
    void onHandlePropTypeMaterialFile(const Property& property, const std::string& file) override;
    void onHandlePropTypeString(const Property& property, const std::string& text) override;
    void onHandlePropTypeSpriteFrame(const Property& property, engine::SpriteFrame* frame) override;
    void onHandlePropTypeTexture(const Property& property, engine::Texture* texture) override;
    void onHandlePropTypeBlendFunc(const Property& property, engine::BlendFunc blend) override;
};

}   // namespace zyream
