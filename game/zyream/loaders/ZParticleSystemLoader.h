#pragma once

#include "game/zyream/loaders/NodeLoader.h"

namespace zyream {

// The module particles have a hundred settings and know them by name themselves: what they don't take is for the base.
// Their library plugs in `LoaderFor<ZParticleSystem, ZParticleSystemLoader>`.
class ZParticleSystemLoader : public NodeLoader {
protected:
    void onHandlePropTypeFloat(engine::Node* node, engine::Node* parent, const std::string& name, float value,
                               ZYRReader* reader) override;
    void onHandlePropTypeInteger(engine::Node* node, engine::Node* parent, const std::string& name, int value,
                                 ZYRReader* reader) override;
    void onHandlePropTypeIntegerLabeled(engine::Node* node, engine::Node* parent, const std::string& name, int value,
                                        ZYRReader* reader) override;
    void onHandlePropTypeFloatXY(engine::Node* node, engine::Node* parent, const std::string& name, engine::Vec2 value,
                                 ZYRReader* reader) override;
    void onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name, bool check,
                               ZYRReader* reader) override;
    void onHandlePropTypeSeparatorCheck(engine::Node* node, engine::Node* parent, const std::string& name, bool check,
                                        ZYRReader* reader) override;
    void onHandlePropTypeMinMaxGradientData(engine::Node* node, engine::Node* parent, const std::string& name,
                                            const ZRP::MinMaxGradientData& gradient, ZYRReader* reader) override;
    void onHandlePropTypeMinMaxCurveData(engine::Node* node, engine::Node* parent, const std::string& name,
                                         const ZRP::MinMaxCurveData& curve, ZYRReader* reader) override;
    void onHandlePropTypeEmissionData(engine::Node* node, engine::Node* parent, const std::string& name,
                                      const ZRP::EmissionData& emission, ZYRReader* reader) override;
    void onHandlePropTypeFloatXYZ(engine::Node* node, engine::Node* parent, const std::string& name, engine::Vec3 value,
                                  ZYRReader* reader) override;
    void onHandlePropTypeMaterialFile(engine::Node* node, engine::Node* parent, const std::string& name,
                                      const std::string& file, ZYRReader* reader) override;
    void onHandlePropTypeString(engine::Node* node, engine::Node* parent, const std::string& name,
                                const std::string& text, ZYRReader* reader) override;
    void onHandlePropTypeSpriteFrame(engine::Node* node, engine::Node* parent, const std::string& name,
                                     engine::SpriteFrame* frame, ZYRReader* reader) override;
    void onHandlePropTypeTexture(engine::Node* node, engine::Node* parent, const std::string& name,
                                 engine::Texture* texture, ZYRReader* reader) override;
    void onHandlePropTypeBlendFunc(engine::Node* node, engine::Node* parent, const std::string& name,
                                   engine::BlendFunc blend, ZYRReader* reader) override;
};

}   // namespace zyream
