/*
 * Collects draw commands in lists and turns them into GL calls, merging neighbours that look
 * alike, within scissor boxes and stencil masks. add() puts a command into the list of the current
 * level; render() finishes that list, walks it and empties it. A draw call met on the way gets a
 * level of its own, so what it adds leaves the list being walked alone. Nested opens a level too,
 * for another target, and puts target, clips and masks back at its end. Names of ended textures
 * wait until nothing collected is left.
 */
#include "engine/render/Renderer.h"

#include "engine/app/Services.h"
#include "engine/base/Log.h"
#include "engine/render/DrawList.h"
#include "engine/render/FrameBuffer.h"
#include "engine/render/Program.h"
#include "engine/render/Surface.h"
#include "engine/textures/Texture.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <cstring>
#include <vector>

namespace engine {

namespace {

struct Box {
    int x, y, width, height;
};

// One bit of the stencil buffer.
struct Mask {
    bool inverted;
    float threshold;
    bool shaping = true;   // its shape is being drawn
};
constexpr size_t kMostMasks = 8;

// A discarded pixel leaves no mark in the stencil. With a threshold of 0.5, a vertex opacity of
// 0.8 on a texel of 0.5 gives 0.4 and is dropped.
constexpr const char* kCutOut = R"(varying vec4 v_fragmentColor;
varying vec2 v_uv0;
uniform sampler2D u_texture;
uniform float u_threshold;
void main() {
    vec4 color = v_fragmentColor * texture2D(u_texture, v_uv0);
    if (color.a < u_threshold) discard;
    gl_FragColor = color;
}
)";

// Vertices come from memory.
void enableAttributes() {
    // With a buffer bound, GL would take the pointers given to glVertexAttribPointer and
    // glDrawElements as offsets into it, so both bindings must be 0.
    glBindBuffer(GL_ARRAY_BUFFER, 0);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, 0);
    for (int i = 0; i < 3; ++i) glEnableVertexAttribArray(i);
}

void aimAttributes(const Vertex* vertices) {
    const auto* at = reinterpret_cast<const char*>(vertices);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), at);
    glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at + offsetof(Vertex, color));
    glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at + offsetof(Vertex, uv));
}

// Textures that ended while something collected may still show them.
std::vector<uint32_t> endedTextures;
bool collecting = false;

void deleteEndedTextures() {
    if (!endedTextures.empty() && Surface::current())
        glDeleteTextures(GLsizei(endedTextures.size()), endedTextures.data());
    endedTextures.clear();
}

}   // namespace

struct Renderer::State {
    // One for the frame, further ones for what is drawn meanwhile into something else.
    std::vector<std::unique_ptr<DrawList>> levels;
    size_t level = 0;
    DrawTarget target;
    std::vector<Box> clips;
    std::vector<Mask> masks;
    bool painted = true;   // false: the target's pixels stay as they are
    RefPtr<ProgramState> plain, untextured, cutOut;
    int drawCalls = 0, vertices = 0;

    State() { enter(); }

    DrawList& current() { return *levels[level - 1]; }

    void enter() {
        // Lists are kept for the next time. The vector holds pointers, so a list that draw() is
        // walking stays in place when it grows.
        if (++level > levels.size()) levels.push_back(std::make_unique<DrawList>());
        current().clear();
    }

    void leave() { --level; }

    bool isShapingMask() const { return !masks.empty() && masks.back().shaping; }

    // A state of the command's own wins, even while a mask is being shaped. The other three are
    // made at first need; cutOut gets the threshold anew each time because all masks share it.
    ProgramState* stateFor(const Look& look) {
        if (look.state) return look.state;
        if (isShapingMask() && masks.back().threshold < 1) {
            if (!cutOut) cutOut = ProgramState::create(programs().build("", kCutOut));
            cutOut->setFloat("u_threshold", masks.back().threshold);
            return cutOut;
        }
        RefPtr<ProgramState>& state = look.texture ? plain : untextured;
        if (!state)
            state = ProgramState::create(programs().find(look.texture ? Programs::kColorNoMatrix : Programs::kPlain));
        return state;
    }

    // One state twice, or none twice, matches at once. Otherwise the states that would really be
    // used are compared, so a command without one can join a command that names an equal one.
    bool sameLook(const Look& a, const Look& b) {
        if (a.texture != b.texture || a.blend != b.blend) return false;
        return a.state == b.state || stateFor(a)->drawsLike(*stateFor(b));
    }

    void prepare() {
        enableAttributes();
        glDisable(GL_DEPTH_TEST);
        glDisable(GL_CULL_FACE);
        glActiveTexture(GL_TEXTURE0);
    }

    void draw(DrawList& list) {
        using Kind = DrawList::Step::Kind;
        const DrawList::Step* last = nullptr;   // whose settings still hold
        for (size_t i = 0; i < list.steps().size();) {
            const DrawList::Step& step = list.steps()[i++];
            if (step.kind == Kind::call) {
                run(*step.function);
                // The function may have changed any GL state, so the next triangles set everything
                // again.
                last = nullptr;
            }
            if (step.kind != Kind::triangles) continue;

            // Takes in the steps behind this one while they look alike; group marks don't end the
            // run. Indices count from firstVertex, so a step with another base can't join. Merging
            // relies on the indices lying one after another: steps of 6 and 12 become one call of
            // 18 from step.firstIndex.
            uint32_t count = step.indexCount;
            for (; i < list.steps().size(); ++i) {
                const DrawList::Step& next = list.steps()[i];
                if (next.kind == Kind::groupBegin || next.kind == Kind::groupEnd) continue;
                if (next.kind != Kind::triangles || next.firstVertex != step.firstVertex) break;
                if (!sameLook(next.look, step.look)) break;
                count += next.indexCount;
            }
            // A program of the command's own may show vertices of opacity 0, and at threshold 1
            // even transparent pixels shape a mask, so neither may lose triangles here.
            if (!step.look.state && !isShapingMask()) count = list.dropFadedOut(step, count);
            if (count == 0) continue;
            if (!last) prepare();
            if (!last || last->firstVertex != step.firstVertex) aimAttributes(list.vertices() + step.firstVertex);
            useLook(step.look, last ? &last->look : nullptr);
            last = &step;
            if (painted)
                glDrawElements(GL_TRIANGLES, GLsizei(count), GL_UNSIGNED_SHORT, list.indices() + step.firstIndex);
            ++drawCalls;
            vertices += int(count);
        }
    }

    // Sets only what differs from the look before.
    void useLook(const Look& look, const Look* before) {
        // Looks without a state differ in their default only by having a texture or not: masks
        // can't change between two steps without a draw call, and after one there is no look
        // before.
        if (!before || before->state.get() != look.state.get() || !before->texture != !look.texture) {
            // The vertices are in the world already, hence the identity. Applying a state may
            // leave another texture unit active.
            stateFor(look)->apply(Mat4());
            glActiveTexture(GL_TEXTURE0);
        }
        if (!before || before->blend != look.blend) gl::blend(look.blend);
        if (!before || before->texture != look.texture) glBindTexture(GL_TEXTURE_2D, look.texture);
    }

    // What a draw call adds is drawn right behind it.
    void run(const std::function<void()>& function) {
        if (!function) return;
        // The function's commands land in a list of their own, which is drawn before leave()
        // returns to the outer one.
        enter();
        function();
        render();
        leave();
        ++drawCalls;
    }

    void render() {
        current().finish();
        draw(current());
        current().clear();
    }

    void applyClip() {
        if (clips.empty() && painted) {
            glDisable(GL_SCISSOR_TEST);
            return;
        }
        // An unpainted frame gets a box of 0 × 0 whatever the clips say, which also stops what
        // draw calls draw directly while the scissor test stays on.
        const Box box = painted ? clips.back() : Box{};
        glEnable(GL_SCISSOR_TEST);
        glScissor(box.x, box.y, box.width, box.height);
    }

    void applyMask() {
        const size_t count = std::min(masks.size(), kMostMasks);
        if (count == 0) {
            glDisable(GL_STENCIL_TEST);
            return;
        }
        glEnable(GL_STENCIL_TEST);
        if (masks.back().shaping) {
            // Never drawn to the picture; each pixel that would have been leaves its mark.
            const GLuint bit = masks.size() > kMostMasks ? 0 : 1u << (count - 1);
            // For the second mask the bit is 1 << 1 = 2. GL_NEVER fails every pixel, and
            // GL_REPLACE on failure writes 2, or 0 when inverted; the stencil mask keeps the first
            // mask's bit untouched. Beyond eight masks the bit is 0, so nothing is written.
            glStencilMask(bit);
            glStencilFunc(GL_NEVER, masks.back().inverted ? 0 : GLint(bit), bit);
            glStencilOp(GL_REPLACE, GL_KEEP, GL_KEEP);
        } else {
            // A pixel shows only where the bits of all masks are set: with two masks, all = 3.
            // Inverted ones need no case here, since their bit starts as 1 and the shape takes it
            // to 0.
            const GLuint all = (1u << count) - 1;
            glStencilMask(0);
            glStencilFunc(GL_EQUAL, GLint(all), all);
            glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
        }
    }

    // Nothing waits to be drawn any more, so nothing can want an ended texture.
    void settle() {
        // A nested render() gets here too, while outer levels still hold steps that may show these
        // textures.
        if (level > 1 || !current().steps().empty()) return;
        collecting = false;
        deleteEndedTextures();
    }
};

// --- Commands ---

void DrawQuads::set(float z, Texture* newTexture, ProgramState* newState, BlendFunc newBlend, const Quad* newQuads,
                    int newCount, const Mat4& newTransform, uint32_t) {
    globalZ = z;
    texture = newTexture;
    state = newState;
    blend = newBlend;
    quads = newQuads;
    count = newCount;
    transform = newTransform;
}

void DrawTriangles::set(float z, Texture* newTexture, ProgramState* newState, BlendFunc newBlend,
                        const Triangles& newTriangles, const Mat4& newTransform, uint32_t) {
    globalZ = z;
    texture = newTexture;
    state = newState;
    blend = newBlend;
    triangles = newTriangles;
    transform = newTransform;
}

// --- Renderer ---

Renderer::Renderer() : _state(std::make_unique<State>()) {
    if (const Surface* surface = Surface::current())
        _state->target = {surface->getFrameBuffer(), surface->getWidth(), surface->getHeight(), {}, {}};
}

Renderer::~Renderer() {
    collecting = false;
    deleteEndedTextures();
}

void Renderer::beginFrame(bool painted) {
    _state->drawCalls = _state->vertices = 0;
    _state->painted = painted;
    const Surface* surface = Surface::current();
    if (!surface) return;
    DrawTarget& target = _state->target;
    target.frameBuffer = surface->getFrameBuffer();
    target.width = surface->getWidth();
    target.height = surface->getHeight();
    glBindFramebuffer(GL_FRAMEBUFFER, target.frameBuffer);
    gl::restoreViewport();
    _state->clips.clear();
    _state->applyClip();
    _state->masks.clear();
    _state->applyMask();
}

void Renderer::add(DrawCommand* command) {
    if (!Surface::current()) return;
    collecting = true;
    DrawList& list = _state->current();
    switch (command->kind) {
    case DrawCommand::Kind::quads: list.add(*static_cast<DrawQuads*>(command)); break;
    case DrawCommand::Kind::triangles: list.add(*static_cast<DrawTriangles*>(command)); break;
    case DrawCommand::Kind::call: list.add(*static_cast<DrawCall*>(command)); break;
    case DrawCommand::Kind::group: break;   // drawn as it is pushed
    }
}

void Renderer::push(DrawGroup* group) {
    _state->current().beginGroup(group->globalZ);
}

void Renderer::pop() {
    _state->current().endGroup();
}

void Renderer::render() {
    _state->render();
    _state->settle();
}

// Works at once, so commands still waiting in the list are drawn over it. glClear obeys the write
// masks, so they are opened first, and the scissor box, so a clip limits it. applyMask() then
// narrows the stencil mask again if a mask is open.
void Renderer::clear(ColorF color, bool withDepth, bool withStencil) {
    if (!Surface::current() || !_state->painted) return;
    glClearColor(color.r, color.g, color.b, color.a);
    glDepthMask(GL_TRUE);
    glStencilMask(~0u);
    glClear(GL_COLOR_BUFFER_BIT | (withDepth ? GL_DEPTH_BUFFER_BIT : 0) | (withStencil ? GL_STENCIL_BUFFER_BIT : 0));
    _state->applyMask();
}

void Renderer::setProjection(const Mat4& projection) {
    _state->target.projection = projection;
}

const Mat4& Renderer::getProjection() const {
    return _state->target.projection;
}

void Renderer::setVisibleRect(const Rect& rect) {
    _state->target.visible = rect;
}

const Rect& Renderer::getVisibleRect() const {
    return _state->target.visible;
}

// Compares the box around the turned rectangle with the visible one. A square of 100 turned by 45°
// has w = h = 50 and reaches 50 × 0.707 twice, so 70.7 each way. The answer may be yes for a node
// just past a corner.
bool Renderer::canSee(const Mat4& transform, const Rect& local) const {
    const float* m = transform.m;
    if (m[2] != 0 || m[6] != 0 || m[14] != 0) return true;
    const float w = local.size.width / 2, h = local.size.height / 2;
    const Vec2 middle = transform.transformPoint(Vec2(local.origin.x + w, local.origin.y + h));
    const float reachX = std::fabs(m[0] * w) + std::fabs(m[4] * h), reachY = std::fabs(m[1] * w) + std::fabs(m[5] * h);
    const Rect& visible = _state->target.visible;
    return middle.x + reachX >= visible.left() && middle.x - reachX <= visible.right() &&
           middle.y + reachY >= visible.bottom() && middle.y - reachY <= visible.top();
}

const DrawTarget& Renderer::getTarget() const {
    return _state->target;
}

void Renderer::clip(const Rect& world) {
    if (!Surface::current()) return;
    const DrawTarget& target = _state->target;
    // All four corners are needed because the projection may turn the box. On a target 200 pixels
    // wide, -0.5 to 0.5 in clip space becomes 50 to 150.
    Vec2 low(float(target.width), float(target.height)), high;
    for (const Vec2 corner : {world.origin, Vec2(world.right(), world.top()), Vec2(world.left(), world.top()),
                              Vec2(world.right(), world.bottom())}) {
        const float* m = target.projection.m;
        const float w = m[3] * corner.x + m[7] * corner.y + m[15];
        const Vec2 clip = target.projection.transformPoint(corner) / (w != 0 ? w : 1);
        const Vec2 pixel((clip.x + 1) / 2 * target.width, (clip.y + 1) / 2 * target.height);
        low = {std::min(low.x, pixel.x), std::min(low.y, pixel.y)};
        high = {std::max(high.x, pixel.x), std::max(high.y, pixel.y)};
    }
    int left = int(std::lround(low.x)), bottom = int(std::lround(low.y));
    int right = int(std::lround(high.x)), top = int(std::lround(high.y));
    // The box before is cut by its own outer ones already, so the last is enough. Outer 0 to 100
    // and new 50 to 150 leave 50 to 100. Boxes that don't meet get size 0, since glScissor refuses
    // negative sizes.
    if (!_state->clips.empty()) {
        const Box& outer = _state->clips.back();
        left = std::max(left, outer.x);
        bottom = std::max(bottom, outer.y);
        right = std::min(right, outer.x + outer.width);
        top = std::min(top, outer.y + outer.height);
    }
    _state->clips.push_back({left, bottom, std::max(right - left, 0), std::max(top - bottom, 0)});
    _state->applyClip();
}

void Renderer::unclip() {
    if (_state->clips.empty()) return;
    _state->clips.pop_back();
    _state->applyClip();
}

void Renderer::beginMask(bool inverted, float threshold) {
    if (!Surface::current()) return;
    FrameBuffer::makeRoomForMasks();
    // Must come before the clear below, which writes only the bits that applyMask() opens. A mask
    // too deep is pushed as well, so that its endMask() takes off the right one.
    _state->masks.push_back({inverted, threshold});
    _state->applyMask();
    if (_state->masks.size() > kMostMasks) {
        log("More than %zu masks in each other: the innermost shows everything", kMostMasks);
        return;
    }
    if (!_state->painted) return;
    glClearStencil(inverted ? ~0 : 0);   // only its own bit is written
    glClear(GL_STENCIL_BUFFER_BIT);
    // clear() sets no stencil value itself and relies on this 0.
    glClearStencil(0);
}

void Renderer::useMask() {
    if (_state->masks.empty()) return;
    _state->masks.back().shaping = false;
    _state->applyMask();
}

void Renderer::endMask() {
    if (_state->masks.empty()) return;
    _state->masks.pop_back();
    _state->applyMask();
}

int Renderer::countDrawCalls() const {
    return _state->drawCalls;
}

// These are indices: a quad of two triangles counts 6, not 4.
int Renderer::countVertices() const {
    return _state->vertices;
}

Renderer& renderer() {
    return *services()->renderer;
}

// --- Nested ---

struct Renderer::Nested::Saved {
    DrawTarget target;
    std::vector<Box> clips;
    std::vector<Mask> masks;
    bool painted = true;
    GLint frameBuffer = 0, viewport[4] = {};
};

Renderer::Nested::Nested(Renderer& renderer, const DrawTarget& target) :
    _renderer(renderer), _saved(std::make_unique<Saved>()) {
    State& state = *renderer._state;
    _saved->target = std::exchange(state.target, target);
    _saved->clips = std::exchange(state.clips, {});
    _saved->masks = std::exchange(state.masks, {});
    _saved->painted = std::exchange(state.painted, true);
    state.enter();
    if (!Surface::current()) return;
    // GL is asked, not the old target, since a draw call may have bound another buffer itself.
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &_saved->frameBuffer);
    glGetIntegerv(GL_VIEWPORT, _saved->viewport);
    state.applyClip();
    state.applyMask();
    glBindFramebuffer(GL_FRAMEBUFFER, target.frameBuffer);
    gl::restoreViewport();
}

Renderer::Nested::~Nested() {
    State& state = *_renderer._state;
    // The collected commands belong to the nested target, so they are drawn before anything is put
    // back. settle() has to follow leave(), or it would always see a nested level and do nothing.
    state.render();
    state.leave();
    state.target = _saved->target;
    state.clips = std::move(_saved->clips);
    state.masks = std::move(_saved->masks);
    state.painted = _saved->painted;
    state.settle();
    if (!Surface::current()) return;
    glBindFramebuffer(GL_FRAMEBUFFER, _saved->frameBuffer);
    glViewport(_saved->viewport[0], _saved->viewport[1], _saved->viewport[2], _saved->viewport[3]);
    state.applyClip();
    state.applyMask();
}

// --- Direct GL ---

void gl::bindTexture(int unit, const Texture* texture) {
    glActiveTexture(GL_TEXTURE0 + unit);
    glBindTexture(GL_TEXTURE_2D, texture ? texture->getName() : 0);
}

void gl::blend(BlendFunc blend) {
    if (blend == BlendFunc::disabled()) {
        glDisable(GL_BLEND);
        return;
    }
    glEnable(GL_BLEND);
    glBlendFunc(blend.src, blend.dst);
}

void gl::viewport(int x, int y, int width, int height) {
    glViewport(x, y, width, height);
}

void gl::restoreViewport() {
    const DrawTarget& target = renderer().getTarget();
    glViewport(0, 0, target.width, target.height);
}

// GL reads the vertices only when something is drawn, so they must live until then.
void gl::attributes(const Vertex* vertices) {
    enableAttributes();
    aimAttributes(vertices);
}

void gl::deleteTexture(uint32_t name) {
    endedTextures.push_back(name);
    if (!collecting) deleteEndedTextures();
}

}   // namespace engine
