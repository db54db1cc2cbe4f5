#pragma once

#include "engine/math/Vec.h"

#include <cmath>

// A ring that runs outwards from a blast, ever slower and weaker, for about a third of a second.
struct EffectShockWave {
    static constexpr float kMaxRadius = 200;

    engine::Vec2 center;                        // in the world
    float radius = 0, speed = 1000;             // points, and points a second
    engine::Vec3 shockParams{30, 10.1f, 120};   // how far it pushes, how much it brightens, how broad it is

    // False: it is over.
    bool update(float seconds) {
        const float step = speed * seconds, slowing = std::abs(1 - step / kMaxRadius);
        radius += step;
        speed *= slowing;
        shockParams *= slowing;
        return radius < kMaxRadius;
    }
};
