#pragma once

// Numbers from files and callers, before they count frames or points.
namespace bake {

// Toward zero. What no int can hold becomes 0.
inline int wholePart(float number) {
    constexpr float kLimit = 2147483648.f;
    return number > -kLimit && number < kLimit ? int(number) : 0;
}

}   // namespace bake
