/*
 * Computes from a sprite frame how far a particle's quad reaches to each side and which texture
 * corners it shows, ready for fillQuads() to scale.
 */
#include "engine/particles/ParticleFrame.h"

#include "engine/textures/Texture.h"

namespace engine {

ParticleFrame::ParticleFrame(const Texture* texture, const Rect& rect, bool turned, Vec2 offset, Size untrimmed) {
    const Size whole = texture ? texture->getContentSize() : rect.size;
    // These sizes are divisors below; returning here leaves the extents at 0.
    if (whole.width <= 0 || whole.height <= 0 || untrimmed.width <= 0 || untrimmed.height <= 0) return;

    // A 20 wide rectangle in a 40 wide untrimmed frame with an offset of 5 gives left 0.25 and
    // right 0.75: a particle of size 40 reaches from -5 to 15.
    left = (rect.size.width / 2 - offset.x) * 2 / untrimmed.width;
    right = (rect.size.width / 2 + offset.x) * 2 / untrimmed.width;
    bottom = (rect.size.height / 2 - offset.y) * 2 / untrimmed.height;
    top = (rect.size.height / 2 + offset.y) * 2 / untrimmed.height;

    // The rectangle has the upright size, so a turned frame takes up its sides swapped in the
    // texture.
    const Size stored = turned ? Size(rect.size.height, rect.size.width) : rect.size;
    const float u0 = rect.origin.x / whole.width, u1 = (rect.origin.x + stored.width) / whole.width;
    const float v0 = rect.origin.y / whole.height, v1 = (rect.origin.y + stored.height) / whole.height;
    if (turned) {
        bottomLeft = {u0, v0};
        bottomRight = {u0, v1};
        topLeft = {u1, v0};
        topRight = {u1, v1};
    } else {
        bottomLeft = {u0, v1};
        bottomRight = {u1, v1};
        topLeft = {u0, v0};
        topRight = {u1, v0};
    }
}

}   // namespace engine
