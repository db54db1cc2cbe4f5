#pragma once

#include "game/texture_merge/packer/Sprite.h"

#include <cfloat>
#include <cmath>

// How the numbers of a page change when it is stored smaller.
namespace pkr {

inline bool isScaled(float scale) {
    return std::abs(scale - 1) > FLT_EPSILON;
}

// Cut to whole pixels. The nudge keeps 0.7 of 20 from being 13.
inline float scaled(float pixels, float scale) {
    return isScaled(scale) ? float(std::trunc(double(pixels) * scale * (1 + 1e-6))) : pixels;
}

inline int scaled(int pixels, float scale) {
    return int(scaled(float(pixels), scale));
}

// A page whose scaled sides aren't whole numbers would shrink a little more than its frames, and those at its far edge
// would be cut from the wrong place. Multiples of 20 fit all scales in use.
inline void roundUpForScaling(Page& page, float scale) {
    constexpr int kStep = 20;
    if (!isScaled(scale)) return;
    for (int* side : {&page.width, &page.height}) *side = (*side + kStep - 1) / kStep * kStep;
}

}   // namespace pkr
