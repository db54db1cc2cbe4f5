#pragma once

#include "engine/math/Math.h"
#include "engine/render/Vertex.h"

#include <cstdint>
#include <functional>
#include <memory>

namespace engine {

class ProgramState;
class Texture;

// Commands refer to their arrays until the frame is drawn: the node that adds one keeps it as a member.
// Order: global z below 0, then 0 in the order of adding, then above 0.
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

    int queue = -1;   // the renderer's
};

class Renderer {
public:
    static constexpr int kMostQuads = 16383;   // in one draw call; bigger commands are split

    Renderer();
    ~Renderer();

    void add(DrawCommand* command);
    // What is added between the two belongs to the group, which is added itself by push.
    void push(DrawGroup* group);
    void pop();

    // Draws all that was added and forgets it.
    void render();
    // Renders what was added since; for drawing into a canvas while a frame is being collected.
    class Nested {
    public:
        explicit Nested(Renderer& renderer);
        ~Nested();

    private:
        Renderer& _renderer;
    };

    void clear(ColorF color, bool withDepth = true, bool withStencil = true);

    // World points to the clip space of whatever is drawn into.
    void setProjection(const Mat4& projection);
    const Mat4& getProjection() const;
    // The visible part of the world: what lies outside may be left out.
    void setVisibleRect(const Rect& rect);
    const Rect& getVisibleRect() const;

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
}   // namespace gl

}   // namespace engine
