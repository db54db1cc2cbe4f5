/*
 * Evaluates colour gradients in whole numbers. Incoming times and channels are rounded, sorted by
 * time and filled up to two keys, since a lookup needs a key on either side. Colour and opacity
 * share the key array but have their own times and counts, so either kind can be changed without
 * disturbing the other. InitializeOptimized merges both into one ascending row, which has to be
 * built before the fast Evaluate reads it.
 */
#include "game/zparticle/curves/Gradient.h"

#include "game/zparticle/data/Numbers.h"

#include <algorithm>

namespace ZRP {

namespace {

constexpr uint32_t kEnd = 65535;

uint32_t toTime(float t) {
    return uint32_t(within(t, 0, 1) * float(kEnd) + 0.5f);
}
uint8_t toByte(float v) {
    return uint8_t(within(v, 0, 1) * 255 + 0.5f);
}

// Between which two keys a time lies, and how far on the way (0 to 256). Files may hold keys out of order.
struct Place {
    int left;
    int weight;
};
// Needs at least two keys. The last key is never the left one, so callers can read key[left + 1].
// With times 0 and 65535, a time of 32768 gives {0, 128}, half way.
Place find(const uint16_t* times, int count, uint32_t t) {
    t = std::max<uint32_t>(std::min<uint32_t>(t, times[count - 1]), times[0]);
    int i = 0;
    while (i < count - 2 && t > times[i + 1]) ++i;
    if (t <= times[i]) return {i, 0};
    const uint32_t span = times[i + 1] > times[i] ? times[i + 1] - times[i] : 1;
    // The product fits 32 bits, as the difference is at most 65535. The cap matters for keys out
    // of order: with times 100, 50, 60 and t = 100, the piece from 50 to 60 would give 1280.
    return {i, int(std::min<uint32_t>((t - times[i]) * 65536u / span / 256, 256))};
}

// Brings a time and what belongs to it into order; equal times keep theirs.
template <class Swap> void sortByTime(const uint16_t* times, int count, Swap swap) {
    // The swap must move the entry in times too, because the inner loop goes on comparing what was
    // moved.
    for (int i = 1; i < count; ++i)
        for (int j = i; j > 0 && times[j] < times[j - 1]; --j) swap(j - 1, j);
}

}   // namespace

GradientNEW::GradientNEW() {
    std::fill(key + 2, std::end(key), Color4(0, 0, 0, 0));
}

Color4 GradientNEW::Evaluate(float t) const {
    Color4 result;
    const uint32_t time = toTime(t);
    if (m_NumColorKeys >= 2) {
        const auto [i, weight] = find(ctime, m_NumColorKeys, time);
        result = Mix(key[i], key[i + 1], weight);
    }
    if (m_NumAlphaKeys >= 2) {
        const auto [i, weight] = find(atime, m_NumAlphaKeys, time);
        result.a = Mix(key[i], key[i + 1], weight).a;
    }
    return result;
}

void GradientNEW::SetKeys(std::span<const ColorKey> colors, std::span<const AlphaKey> alphas) {
    SetColorKeys(colors);
    SetAlphaKeys(alphas);
}

void GradientNEW::SetColorKeys(std::span<const ColorKey> colors) {
    // Keys past the eighth are dropped before sorting, so the order given decides which ones stay,
    // not their times.
    m_NumColorKeys = uint8_t(std::min<size_t>(colors.size(), kMostKeys));
    for (int i = 0; i < m_NumColorKeys; ++i) {
        const engine::ColorF& c = colors[size_t(i)].color;
        key[i] = {toByte(c.r), toByte(c.g), toByte(c.b), key[i].a};
        ctime[i] = uint16_t(toTime(colors[size_t(i)].time));
    }
    sortByTime(ctime, m_NumColorKeys, [this](int i, int j) { SwapColorKeys(i, j); });
    ValidateColorKeys();
}

void GradientNEW::SetAlphaKeys(std::span<const AlphaKey> alphas) {
    m_NumAlphaKeys = uint8_t(std::min<size_t>(alphas.size(), kMostKeys));
    for (int i = 0; i < m_NumAlphaKeys; ++i) {
        key[i].a = toByte(alphas[size_t(i)].alpha);
        atime[i] = uint16_t(toTime(alphas[size_t(i)].time));
    }
    sortByTime(atime, m_NumAlphaKeys, [this](int i, int j) { SwapAlphaKeys(i, j); });
    ValidateAlphaKeys();
}

void GradientNEW::SwapColorKeys(int i, int j) {
    // The whole colours change places, then the opacities go back, as they belong to the opacity
    // keys.
    std::swap(key[i], key[j]);
    std::swap(key[i].a, key[j].a);
    std::swap(ctime[i], ctime[j]);
}

void GradientNEW::SwapAlphaKeys(int i, int j) {
    std::swap(key[i].a, key[j].a);
    std::swap(atime[i], atime[j]);
}

void GradientNEW::SetConstantColor(Color4 color) {
    key[0] = color;
    m_NumColorKeys = m_NumAlphaKeys = 1;
}

void GradientNEW::ValidateColorKeys() {
    if (m_NumColorKeys >= 2) return;
    m_NumColorKeys = 2;
    // The second key keeps its own opacity, which may belong to an opacity key in use.
    key[1] = Color4(key[0].rgb(), key[1].a);
    ctime[0] = 0;
    ctime[1] = kEnd;
}

void GradientNEW::ValidateAlphaKeys() {
    if (m_NumAlphaKeys >= 2) return;
    m_NumAlphaKeys = 2;
    key[1].a = key[0].a;
    atime[0] = 0;
    atime[1] = kEnd;
}

void GradientNEW::InitializeOptimized(OptimizedGradient& out) const {
    uint32_t* end = std::copy_n(ctime, m_NumColorKeys, out.times);
    end = std::copy_n(atime, m_NumAlphaKeys, end);
    // Sorting has to come first, as unique only drops equal neighbours. Afterwards neighbouring
    // times differ by at least 1, so the division below is never by zero.
    std::sort(out.times, end);
    end = std::unique(out.times, end);
    out.keyCount = uint32_t(end - out.times);
    for (uint32_t i = 0; i < out.keyCount; ++i) {
        out.colors[i] = Evaluate(float(out.times[i]) / float(kEnd));
        // The added 1 lets the weight reach 256 at the next key: for a gap of 3, 3 * 5592406 >> 16
        // is 256, where 5592405 would give 255.
        if (i > 0) out.reciprocals[i] = 16777216 / (out.times[i] - out.times[i - 1]) + 1;
    }
}

Color4 OptimizedGradient::Evaluate(float t) const {
    if (keyCount < 2) return {};
    // The clamp also ends the search below, since time can't pass the last key.
    const uint32_t time = std::clamp(toTime(t), times[0], times[keyCount - 1]);
    uint32_t i = 0;
    while (time > times[i + 1]) ++i;
    return Mix(colors[i], colors[i + 1], int(((time - times[i]) * reciprocals[i + 1]) >> 16));
}

Color4 MinMaxGradient::Evaluate(float t, uint8_t random) const {
    switch (minMaxState) {
    case Color: return maxColor;
    case Gradient: return maxGradient.Evaluate(t);
    case TwoColors: return Mix(minColor, maxColor, random);
    default: return Mix(minGradient.Evaluate(t), maxGradient.Evaluate(t), random);
    }
}

void MinMaxGradient::InitializeOptimized(OptimizedMinMaxGradient& out) const {
    maxGradient.InitializeOptimized(out.max);
    // In other states out.min stays as it was, so EvaluateRandomGradient is meant for two
    // gradients only.
    if (minMaxState == TwoGradients) minGradient.InitializeOptimized(out.min);
}

Color4 EvaluateRandomGradient(const OptimizedMinMaxGradient& gradients, float t, uint8_t random) {
    return Mix(gradients.min.Evaluate(t), gradients.max.Evaluate(t), random);
}

}   // namespace ZRP
