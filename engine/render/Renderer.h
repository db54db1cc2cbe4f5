#pragma once

#include "engine/math/Math.h"
#include "engine/render/Vertex.h"

#include <cstdint>
#include <functional>
#include <memory>

namespace engine {

class ProgramState;
class Texture;

// What a node asks to have drawn. Order: global z below 0, then 0 in the order of adding, then above 0.
//
// Vertices are taken over when the command is added: it and its arrays may change or end afterwards. Only a draw call
// must live until the frame is drawn, so the node that adds one keeps it as a member.
struct DrawCommand {
    enum class Kind : uint8_t { quads, triangles, call, group };
    Kind kind;
    float globalZ = 0;

protected:
    explicit DrawCommand(Kind kind) : kind(kind) {}
};

// The renderer moves the vertices by `transform` into the world and draws neighbours that share texture, blend
// function, program and uniforms in one call.
struct DrawQuads : DrawCommand {
    DrawQuads() : DrawCommand(Kind::quads) {}
    void set(float globalZ, Texture* texture, ProgramState* state, BlendFunc blend, const Quad* quads, int count,
             const Mat4& transform, uint32_t flags);

    Texture* texture = nullptr;
    ProgramState* state = nullptr;   // null: the plain one
    BlendFunc blend;
    const Quad* quads = nullptr;
    int count = 0;
    Mat4 transform;
};

struct DrawTriangles : DrawCommand {
    DrawTriangles() : DrawCommand(Kind::triangles) {}
    void set(float globalZ, Texture* texture, ProgramState* state, BlendFunc blend, const Triangles& triangles,
             const Mat4& transform, uint32_t flags);

    Texture* texture = nullptr;
    ProgramState* state = nullptr;
    BlendFunc blend;
    Triangles triangles;
    Mat4 transform;
};

// Any function, run in its place, also direct GL. The renderer sets its own state again afterwards.
struct DrawCall : DrawCommand {
    DrawCall() : DrawCommand(Kind::call) {}
    void set(float globalZ, std::function<void()> f) {
        this->globalZ = globalZ;
        function = std::move(f);
    }

    std::function<void()> function;
};

// Commands that are drawn in one place, in an order of their own.
struct DrawGroup : DrawCommand {
    DrawGroup() : DrawCommand(Kind::group) {}
    void set(float globalZ) { this->globalZ = globalZ; }
};

// What is drawn into, and which part of the world it shows.
struct DrawTarget {
    uint32_t frameBuffer = 0;
    int width = 0, height = 0;   // pixels
    Mat4 projection;             // projection × camera: world points to the clip space
    Rect visible;                // what lies outside may be left out
};

class Renderer {
public:
    static constexpr int kMostQuads = 16383;   // in one draw call; bigger commands are split

    Renderer();
    ~Renderer();

    // Aims at the surface and counts draw calls from 0. An unpainted frame makes all the same calls, but leaves the
    // surface's pixels as they are; canvases are always painted.
    void beginFrame(bool painted = true);

    void add(DrawCommand* command);
    // What is added between the two belongs to the group, which is added itself by push.
    void push(DrawGroup* group);
    void pop();

    // Draws all that was added and forgets it.
    void render();

    // While one lives, commands are collected apart and go into another target, unclipped and unmasked; at its end they
    // are drawn and all is as before. For canvases, also while a frame is being collected or drawn.
    class Nested {
    public:
        Nested(Renderer& renderer, const DrawTarget& target);
        ~Nested();

    private:
        struct Saved;
        Renderer& _renderer;
        std::unique_ptr<Saved> _saved;
    };

    void clear(ColorF color, bool withDepth = true, bool withStencil = true);

    void setProjection(const Mat4& projection);
    const Mat4& getProjection() const;
    void setVisibleRect(const Rect& rect);
    const Rect& getVisibleRect() const;
    // Whether any of a node's rectangle can be seen. Always true for one that is turned out of the plane.
    bool canSee(const Mat4& transform, const Rect& local) const;

    const DrawTarget& getTarget() const;

    // For draw calls. From now on only this box of the world is drawn to; boxes cut each other. Each wants its unclip.
    void clip(const Rect& world);
    void unclip();
    // For draw calls. What is drawn first shapes the mask, what follows shows only inside it (or, inverted, outside),
    // until the end. Masks cut each other, eight deep. Pixels count from the opacity `threshold` on; 1: all of them.
    void beginMask(bool inverted, float threshold);
    void useMask();
    void endMask();

    int countDrawCalls() const;   // of the last frame
    int countVertices() const;

private:
    struct State;
    std::unique_ptr<State> _state;
};

Renderer& renderer();

// For direct GL inside a draw call.
namespace gl {
void bindTexture(int unit, const Texture* texture);
void blend(BlendFunc blend);
void viewport(int x, int y, int width, int height);
void restoreViewport();
// Enables the three attributes and points them at vertices in memory.
void attributes(const Vertex* vertices);
// Ends a texture once nothing that was collected can want it any more.
void deleteTexture(uint32_t name);
}   // namespace gl

}   // namespace engine
