#pragma once

#include "engine/math/Color.h"

#include <cstdint>
#include <span>

namespace ZRP {

using engine::Color4;

// All colours are mixed in whole numbers, so that they come out the same everywhere.
constexpr Color4 Mix(Color4 from, Color4 to, int weight) {   // 0 to 256
    const auto mixed = [weight](int a, int b) { return uint8_t(a + (((b - a) * weight) >> 8)); };
    return {mixed(from.r, to.r), mixed(from.g, to.g), mixed(from.b, to.b), mixed(from.a, to.a)};
}
constexpr Color4 Multiply(Color4 a, Color4 b) {   // 255 keeps, 0 gives 0
    const auto product = [](int c, int m) { return uint8_t(((m + 1) * c) >> 8); };
    return {product(a.r, b.r), product(a.g, b.g), product(a.b, b.b), product(a.a, b.a)};
}

struct OptimizedGradient;

// Colours over time: up to eight keys for the colour and up to eight for the opacity, each kind with times of its own
// from 0 to 65535.
class GradientNEW {
public:
    static constexpr int kMostKeys = 8;

    struct ColorKey {
        engine::ColorF color;   // its opacity doesn't count
        float time = 0;
    };
    struct AlphaKey {
        float alpha = 0, time = 0;
    };

    GradientNEW();   // white

    Color4 Evaluate(float t) const;   // 0 to 1

    // In any order. Fewer than two keys become two of the same.
    void SetKeys(std::span<const ColorKey> colors, std::span<const AlphaKey> alphas);
    void SetColorKeys(std::span<const ColorKey> colors);
    void SetAlphaKeys(std::span<const AlphaKey> alphas);
    // Each key takes its time along, and leaves the other kind where it is.
    void SwapColorKeys(int i, int j);
    void SwapAlphaKeys(int i, int j);
    void SetConstantColor(Color4 color);
    Color4 GetConstantColor() const { return key[0]; }
    // At least two keys of a kind.
    void ValidateColorKeys();
    void ValidateAlphaKeys();

    void InitializeOptimized(OptimizedGradient& out) const;

    // As files have it: key i holds the colour of colour key i and the opacity of opacity key i.
    Color4 key[kMostKeys];
    uint16_t ctime[kMostKeys] = {0, 65535};
    uint16_t atime[kMostKeys] = {0, 65535};
    uint8_t m_NumColorKeys = 2, m_NumAlphaKeys = 2;   // never above kMostKeys
};

// Both kinds of keys in one row of full colours, for whole arrays of particles.
struct OptimizedGradient {
    Color4 Evaluate(float t) const;

    Color4 colors[2 * GradientNEW::kMostKeys];
    uint32_t times[2 * GradientNEW::kMostKeys] = {};
    uint32_t reciprocals[2 * GradientNEW::kMostKeys] = {};   // 2^24 / the time since the key before
    uint32_t keyCount = 0;
};

struct OptimizedMinMaxGradient {
    OptimizedGradient max, min;
};

// How every colour of a module is given. `random` (0 to 255) belongs to the particle.
struct MinMaxGradient {
    enum State : int16_t { Color, Gradient, TwoColors, TwoGradients };

    Color4 Evaluate(float t, uint8_t random) const;
    void InitializeOptimized(OptimizedMinMaxGradient& out) const;

    GradientNEW maxGradient, minGradient;
    Color4 minColor, maxColor;
    int16_t minMaxState = Color;
};

Color4 EvaluateRandomGradient(const OptimizedMinMaxGradient& gradients, float t, uint8_t random);

}   // namespace ZRP
