/*
 * Keeps one array of quads that several emitters fill from their atlas indexes on, and gives the
 * whole array, blank quads included, to the renderer as one command.
 */
#include "engine/particles/EmitterBatch.h"

#include <algorithm>

namespace engine {

EmitterBatch* EmitterBatch::create(Texture* texture, int capacity) {
    return createRef<EmitterBatch>(texture, capacity);
}

bool EmitterBatch::init(Texture* texture, int capacity) {
    // A capacity of 0 is accepted, but a texture is required because draw() reads its blend
    // without a check.
    if (!texture || capacity < 0 || !Node::init()) return false;
    _texture = texture;
    _quads.assign(size_t(capacity), Quad());
    return true;
}

void EmitterBatch::disableQuad(int index) {
    if (index >= 0 && index < getCapacity()) _quads[size_t(index)] = Quad();
}

void EmitterBatch::draw(Renderer& renderer, const Mat4& transform, uint32_t flags) {
    _command.set(getGlobalZ(), _texture, getProgramState(), _texture->plainBlend(), _quads.data(), getCapacity(),
                 transform, flags);
    renderer.add(&_command);
}

}   // namespace engine
