#pragma once

#include "engine/base/RefPtr.h"
#include "engine/render/Program.h"
#include "engine/render/Renderer.h"
#include "engine/render/Stream.h"

#include <functional>
#include <vector>

namespace engine {

// How something is drawn. Neighbours that share a look go into one call.
struct Look {
    uint32_t texture = 0;         // GL's name; 0: only colours
    RefPtr<ProgramState> state;   // null: the plain one
    BlendFunc blend;
    bool operator==(const Look& o) const {
        return texture == o.texture && state.get() == o.state.get() && blend == o.blend;
    }
};

// Everything that was added to the renderer and not drawn yet: vertices in the world, and steps that say what to do
// with them. Keeps its room from frame to frame.
class DrawList {
public:
    // What a group holds stands between its two ends.
    struct Step {
        enum class Kind : uint8_t { triangles, call, groupBegin, groupEnd };
        Kind kind;
        float globalZ = 0;
        Look look;
        uint32_t firstVertex = 0;   // the one that index 0 means
        uint32_t firstIndex = 0, indexCount = 0;
        const std::function<void()>* function = nullptr;
    };

    void add(const DrawQuads& command);
    void add(const DrawTriangles& command);
    void add(const DrawCall& command);
    void beginGroup(float globalZ);
    void endGroup();
    void clear();

    // Closes what is open and brings all into the order of the global z; groups move as a whole and are sorted inside.
    void finish();

    // Of the `count` indices from that step's first on, moves those to the front whose triangles change any pixel in
    // the plain program, and answers how many they are. Faded-out things cost as much to paint as all others.
    uint32_t dropFadedOut(const Step& step, uint32_t count);

    const std::vector<Step>& steps() const { return _steps; }
    const Vertex* vertices() { return _vertices.data(); }
    const uint16_t* indices() { return _indices.data(); }

private:
    struct Item {
        float globalZ;
        size_t first, end;   // of its steps
    };

    uint16_t addVertices(const Mat4& transform, const Vertex* vertices, int count);
    uint16_t* addIndices(float globalZ, const Look& look, int count);
    void sort(size_t first, size_t end);
    size_t endOfItem(size_t first) const;
    void copy(const Step& step);

    std::vector<Step> _steps, _sorted;
    Stream<Vertex> _vertices;
    Stream<uint16_t> _indices, _sortedIndices;
    std::vector<Item> _items;
    size_t _chunk = 0;   // where the vertices begin that further ones can join in one call
    int _openGroups = 0;
    bool _inOrder = true;   // no global z yet
};

}   // namespace engine
