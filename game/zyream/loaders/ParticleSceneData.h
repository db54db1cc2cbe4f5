#pragma once

#include "engine/math/Color.h"
#include "engine/math/Vec.h"

#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

namespace engine {
class SpriteFrame;
}

// Settings of module particles as scene files carry them.
namespace ZRP {

struct KeyframeData {
    float time = 0;
    float value = 0;
    float inSlope = 0;
    float outSlope = 0;
    uint32_t tangentMode = 0;   // only carried along
};

// Before the first and after the last key: 2 loop, 4 ping-pong, anything else holds the key's value.
struct AnimationCurveData {
    std::vector<KeyframeData> keys;
    int32_t preInfinity = 0;
    int32_t postInfinity = 0;
};

// States: 0 the scalar, 1 the max curve, 2 random between the curves, 3 random between their first keys.
struct MinMaxCurveData {
    float scalar = 0;
    AnimationCurveData maxCurve;
    AnimationCurveData minCurve;
    int32_t minMaxState = 0;
};

// Times run from 0 to 65535.
struct Color3BData {
    uint16_t time = 0;
    engine::Color3 color;
};

struct AlphaData {
    uint16_t time = 0;
    uint16_t alpha = 0;
};

struct GradientNEWData {
    std::vector<Color3BData> colorKeys;
    std::vector<AlphaData> alphaKeys;
};

enum class MinMaxGradientState : int32_t { color, gradient, randomBetweenColors, randomBetweenGradients };

struct MinMaxGradientData {
    MinMaxGradientData() = default;
    MinMaxGradientData(MinMaxGradientState state, engine::Color4 minColor, engine::Color4 maxColor,
                       GradientNEWData minGradient, GradientNEWData maxGradient) :
        maxGradient(std::move(maxGradient)),
        minGradient(std::move(minGradient)), minColor(minColor), maxColor(maxColor), minMaxState(state) {}

    GradientNEWData maxGradient;
    GradientNEWData minGradient;
    engine::Color4 minColor{0, 0, 0, 0};
    engine::Color4 maxColor{0, 0, 0, 0};
    MinMaxGradientState minMaxState = MinMaxGradientState::color;
};

struct BurstData {
    float time = 0;
    uint16_t count = 0;
};

struct EmissionData {
    std::vector<BurstData> bursts;
};

using SettingValue = std::variant<float, int, bool, std::string, engine::Vec2, engine::Vec3, MinMaxCurveData,
                                  MinMaxGradientData, EmissionData>;

// What scene files ask of a node with module particles. ZParticleSystem is one.
class SceneSettings {
public:
    virtual ~SceneSettings() = default;
    // False for an unknown name; a value of another type than the setting's changes nothing.
    virtual bool applySetting(const std::string& name, const SettingValue& value) = 0;
    virtual void setDisplayFrame(engine::SpriteFrame* frame) = 0;   // null: no picture
};

}   // namespace ZRP
