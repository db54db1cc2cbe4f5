#pragma once

#include "engine/render/Vertex.h"

namespace bake {

// Of a number from a file or a caller, toward zero. What no int can hold becomes 0.
inline int wholePart(float number) {
    constexpr float kLimit = 2147483648.f;
    return number > -kLimit && number < kLimit ? int(number) : 0;
}

// The colour at that share of the way; each channel's change is cut toward zero.
inline engine::Color4 between(engine::Color4 from, engine::Color4 to, float share) {
    const auto channel = [share](uint8_t a, uint8_t b) { return uint8_t(int(share * float(b - a)) + a); };
    return {channel(from.r, to.r), channel(from.g, to.g), channel(from.b, to.b), channel(from.a, to.a)};
}

}   // namespace bake
