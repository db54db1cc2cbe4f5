#pragma once

#include "engine/math/Rect.h"

namespace engine {

class Texture;

// How the quad of a particle is cut and textured. The extents scale half of the particle's width or height to each
// side: 1 for all of them spans exactly the particle's size. All 0: nothing shows.
struct ParticleFrame {
    float left = 0, right = 0, bottom = 0, top = 0;
    Vec2 bottomLeft, bottomRight, topLeft, topRight;   // in the texture

    ParticleFrame() = default;
    // A sprite frame's numbers; a turned one is stored 90° clockwise.
    ParticleFrame(const Texture* texture, const Rect& rect, bool turned, Vec2 offset, Size untrimmed);
};

}   // namespace engine
