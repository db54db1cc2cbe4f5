#pragma once

#include "engine/math/Vec.h"

#include <algorithm>

// Effects come from files, so any of their numbers may be negative, huge or no number at all. These keep them in bounds
// where they are used; a NaN takes the lower one.
namespace ZRP {

constexpr float positive(float v) {
    return v > 0 ? v : 0;
}

constexpr float within(float v, float low, float high) {
    return v > low ? std::min(v, high) : low;
}

// Widens the range from x to y so far that it holds the value.
constexpr void CalculateMinMax(engine::Vec2& range, float v) {
    range = {std::min(range.x, v), std::max(range.y, v)};
}

// The whole part as an index below `count`.
constexpr int toIndex(float v, int count) {
    return v > 0 && count > 0 ? std::min(int(std::min(v, 1e9f)), count - 1) : 0;
}

}   // namespace ZRP
