#pragma once

#include "engine/base/Ref.h"
#include "engine/math/Vec.h"

#include <vector>

namespace engine {

// A vertex buffer that stays on the graphics side, for draw calls.
class Mesh : public Ref {
public:
    struct Attribute {
        int index;   // 0 position, 1 colour, 2 texture coordinate, or a program's own
        int components;
        bool bytes;   // normalised bytes; else floats
        int offset;
    };
    enum class Mode : uint32_t { triangles = 4, triangleStrip = 5, triangleFan = 6, lines = 1, lineStrip = 3 };

    static Mesh* create(const void* vertices, size_t bytes, int stride, std::vector<Attribute> layout);
    ~Mesh() override;

    void setVertices(const void* vertices, size_t bytes);
    // Inside a draw call, after a program state was applied.
    void draw(Mode mode, int first, int count);

private:
    uint32_t _buffer = 0;
    int _stride = 0;
    std::vector<Attribute> _layout;
};

}   // namespace engine
