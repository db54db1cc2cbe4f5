#pragma once

#include "engine/math/Color.h"
#include "engine/math/Vec.h"

#include <cstdint>

namespace engine {

// 24 bytes: what every vertex buffer of the renderer holds.
struct Vertex {
    Vec3 position;
    Color4 color;
    Vec2 uv;
};
static_assert(sizeof(Vertex) == 24);

// What the pixels of a premultiplied picture are to be multiplied by.
constexpr Color4 premultiplied(Color4 c) {
    return {uint8_t(c.r * c.a / 255), uint8_t(c.g * c.a / 255), uint8_t(c.b * c.a / 255), c.a};
}

// Drawn as the triangles 0 1 2 and 3 2 1.
struct Quad {
    Vertex topLeft, bottomLeft, topRight, bottomRight;
};

struct Triangles {
    const Vertex* vertices = nullptr;
    const uint16_t* indices = nullptr;
    int vertexCount = 0, indexCount = 0;
};

}   // namespace engine
