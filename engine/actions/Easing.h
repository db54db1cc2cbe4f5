#pragma once

#include "engine/actions/Composites.h"

namespace engine {

enum class Ease {
    linear,
    in,
    out,
    inOut,   // by a rate: t^r, t^(1/r), t^r on each half
    elasticIn,
    elasticOut,
    elasticInOut,   // by a period
    bounceIn,
    bounceOut,
    bounceInOut,
    backIn,
    backOut,
    backInOut,
    sineIn,
    sineOut,
    sineInOut,
    exponentialIn,
    exponentialOut,
    exponentialInOut,
    circleIn,
    circleOut,
    circleInOut,
    quadraticIn,
    quadraticOut,
    quadraticInOut,
    cubicIn,
    cubicOut,
    cubicInOut,
    quarticIn,
    quarticOut,
    quarticInOut,
    quinticIn,
    quinticOut,
    quinticInOut,
};

// The curve itself: 0 and 1 stay exact. `parameter` is the rate (default 2) or the period (default 0.3); 0 = default.
float ease(Ease kind, float t, float parameter = 0);

}   // namespace engine
