#pragma once

#include "engine/math/Color.h"

#include <cstdint>
#include <utility>
#include <vector>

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

}   // namespace ZRP
