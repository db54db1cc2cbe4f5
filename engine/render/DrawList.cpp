/*
 * Gathers draw commands into one stream of world-space vertices, 16-bit indices and steps, and
 * joins neighbours of the same look so that they share a step. The add functions append; finish
 * then closes open groups and, if some global z wasn't 0, rebuilds steps and indices in sorted
 * order while the vertices stay where they are. Steps, vertices and indices are meant to be read
 * after finish, until clear empties them.
 */
#include "engine/render/DrawList.h"

#include "engine/base/Log.h"
#include "engine/textures/Texture.h"

#include <algorithm>
#include <cstring>

namespace engine {

namespace {

constexpr size_t kMostVertices = Renderer::kMostQuads * 4;   // that one draw call can reach

// Moves vertices into the world.
void place(const Mat4& transform, const Vertex* from, int count, Vertex* to) {
    using Lane = float __attribute__((vector_size(16)));
    // Copied rather than cast, since a Mat4 needn't be aligned the way the vector type wants it.
    Lane columns[4];
    std::memcpy(columns, transform.m, sizeof columns);
    for (int i = 0; i < count; ++i) {
        const Vertex& v = from[i];
        const Lane p = columns[0] * v.position.x + columns[1] * v.position.y + columns[2] * v.position.z + columns[3];
        to[i] = {Vec3(p[0], p[1], p[2]), v.color, v.uv};
    }
}

template <class Command> Look lookOf(const Command& command) {
    return {command.texture ? command.texture->getName() : 0, command.state, command.blend};
}

// Whether pixels that are multiplied by this colour leave what lies under them as it is.
bool isFadedOut(Color4 color, BlendFunc blend) {
    // A premultiplied colour with alpha 0 still adds its red, green and blue, so (255, 0, 0, 0)
    // counts as visible there. Blend functions not named here count as visible too.
    if (color.a != 0) return false;
    if (blend == BlendFunc::straight() || blend == BlendFunc::additive()) return true;
    return blend == BlendFunc::premultiplied() && color.r == 0 && color.g == 0 && color.b == 0;
}

}   // namespace

// Splits long commands into runs of at most kMostQuads, and reads the quads as a plain row of
// vertices, four to each. A quad at corner 8 gets the indices 8, 9, 10 and 11, 10, 9. Vertices go
// in before indices, because addVertices may move _chunk, which addIndices writes into the step.
void DrawList::add(const DrawQuads& command) {
    const Look look = lookOf(command);
    for (int done = 0; done < command.count;) {
        const int count = std::min(command.count - done, Renderer::kMostQuads);
        uint16_t corner = addVertices(command.transform, &command.quads[done].topLeft, count * 4);
        uint16_t* index = addIndices(command.globalZ, look, count * 6);
        for (int i = 0; i < count; ++i, corner += 4, index += 6) {
            index[0] = corner;
            index[1] = index[5] = uint16_t(corner + 1);
            index[2] = index[4] = uint16_t(corner + 2);
            index[3] = uint16_t(corner + 3);
        }
        done += count;
    }
}

void DrawList::add(const DrawTriangles& command) {
    const Triangles& t = command.triangles;
    if (t.vertexCount <= 0 || t.indexCount <= 0) return;
    // A 16-bit index reaches 0 to 65535 and no further.
    if (t.vertexCount > 65536) {
        log("Not drawn: %d vertices in one command", t.vertexCount);
        return;
    }
    const uint16_t first = addVertices(command.transform, t.vertices, t.vertexCount);
    uint16_t* index = addIndices(command.globalZ, lookOf(command), t.indexCount);
    for (int i = 0; i < t.indexCount; ++i) index[i] = uint16_t(first + t.indices[i]);
}

void DrawList::add(const DrawCall& command) {
    // Keeps the address of the function, not a copy: the command must live until this step has
    // run.
    _steps.push_back({Step::Kind::call, command.globalZ, {}, 0, 0, 0, &command.function});
    _inOrder &= command.globalZ == 0;
}

void DrawList::beginGroup(float globalZ) {
    _steps.push_back({Step::Kind::groupBegin, globalZ});
    _inOrder &= globalZ == 0;
    ++_openGroups;
}

void DrawList::endGroup() {
    // An end without a beginning would upset the depth count in endOfItem.
    if (_openGroups == 0) return;
    _steps.push_back({Step::Kind::groupEnd});
    --_openGroups;
}

void DrawList::clear() {
    _steps.clear();
    _vertices.clear();
    _indices.clear();
    _chunk = 0;
    _openGroups = 0;
    _inOrder = true;
}

// Packs the surviving triangles in place. A triangle goes only if all three corners are faded, as
// one visible corner shines into its inside. With 9 indices and the middle triangle faded, the
// third moves to position 3 and the answer is 6. The step's own indexCount stays as it was.
uint32_t DrawList::dropFadedOut(const Step& step, uint32_t count) {
    const Vertex* vertices = _vertices.data() + step.firstVertex;
    const auto isFaded = [&](uint16_t index) { return isFadedOut(vertices[index].color, step.look.blend); };
    uint16_t* indices = _indices.data() + step.firstIndex;
    uint32_t kept = 0;
    for (uint32_t at = 0; at + 3 <= count; at += 3) {
        if (std::all_of(indices + at, indices + at + 3, isFaded)) continue;
        if (kept != at) std::copy_n(indices + at, 3, indices + kept);
        kept += 3;
    }
    return kept;
}

// Answers the index of the first one.
uint16_t DrawList::addVertices(const Mat4& transform, const Vertex* vertices, int count) {
    // Starts a new chunk when the current one can't take all the vertices, so no command is torn
    // apart. With a chunk from vertex 1000 and 1040 vertices stored, the next index is 40.
    if (_vertices.size() + count > _chunk + kMostVertices) _chunk = _vertices.size();
    const size_t index = _vertices.size() - _chunk;
    place(transform, vertices, count, _vertices.add(count));
    return uint16_t(index);
}

uint16_t* DrawList::addIndices(float globalZ, const Look& look, int count) {
    Step* last = _steps.empty() ? nullptr : &_steps.back();
    if (last && last->kind == Step::Kind::triangles && last->firstVertex == _chunk && last->globalZ == globalZ &&
        last->look == look) {
        // Raising the count is enough, because the last step's indices end the stream.
        last->indexCount += count;
    } else {
        const auto first = uint32_t(_indices.size());
        _steps.push_back({Step::Kind::triangles, globalZ, look, uint32_t(_chunk), first, uint32_t(count)});
        _inOrder &= globalZ == 0;
    }
    return _indices.add(count);
}

// --- Order ---

void DrawList::finish() {
    if (_openGroups > 0) log("%d draw groups were left open", _openGroups);
    while (_openGroups > 0) endGroup();
    // Here the group marks stay among the steps; a sorted list has none left.
    if (_inOrder) return;
    sort(0, _steps.size());
    _steps.swap(_sorted);
    _indices.swap(_sortedIndices);
    _sorted.clear();
    _sortedIndices.clear();
    _inOrder = true;
}

void DrawList::sort(size_t first, size_t end) {
    // _items serves as a stack for all levels of the recursion; this level owns what lies from
    // here on.
    const size_t own = _items.size();
    while (first < end) {
        const size_t next = endOfItem(first);
        _items.push_back({_steps[first].globalZ, first, next});
        first = next;
    }
    std::sort(_items.begin() + own, _items.end(), [](const Item& a, const Item& b) {
        // std::sort may swap equals, so the first step decides and equal z keeps the order of
        // adding.
        return a.globalZ != b.globalZ ? a.globalZ < b.globalZ : a.first < b.first;
    });
    for (size_t i = own; i < _items.size(); ++i) {
        // A copy, since the recursion below can grow _items and move its contents.
        const Item item = _items[i];
        if (_steps[item.first].kind == Step::Kind::groupBegin) {
            sort(item.first + 1, item.end - 1);
        } else {
            copy(_steps[item.first]);
        }
    }
    _items.resize(own);
}

// Answers the step after the item: one step, or a group up to its matching end. For begin,
// triangles, begin, end, end the depth runs 1, 1, 2, 1, 0, which makes five steps.
size_t DrawList::endOfItem(size_t first) const {
    int open = 0;
    do {
        const Step::Kind kind = _steps[first++].kind;
        open += kind == Step::Kind::groupBegin ? 1 : kind == Step::Kind::groupEnd ? -1 : 0;
    } while (open > 0);
    return first;
}

// Indices move along, so that neighbours can be drawn together.
void DrawList::copy(const Step& step) {
    Step& copied = _sorted.emplace_back(step);
    if (step.kind != Step::Kind::triangles) return;
    // firstVertex stays valid, as vertices aren't moved.
    copied.firstIndex = uint32_t(_sortedIndices.size());
    std::memcpy(_sortedIndices.add(step.indexCount), _indices.data() + step.firstIndex, step.indexCount * 2);
}

}   // namespace engine
