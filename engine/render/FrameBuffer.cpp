/*
 * Binds a texture to a GL framebuffer so that drawing lands in it, and reads framebuffers back
 * into memory. Depth and stencil storage comes late: a new object waits in a list until
 * makeRoomForMasks finds it bound and attaches the storage. Construction and reading restore the
 * framebuffer that was bound before.
 */
#include "engine/render/FrameBuffer.h"

#include "engine/render/Surface.h"
#include "engine/textures/Texture.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include <algorithm>
#include <vector>

namespace engine {

namespace {

// Plain pointers that own nothing; the destructor has to take its own out.
std::vector<FrameBuffer*> withoutRoomForMasks;

}   // namespace

FrameBuffer::FrameBuffer(const Texture& texture) : _width(texture.getPixelsWide()), _height(texture.getPixelsHigh()) {
    if (!Surface::current()) return;
    const uint32_t before = current();
    glGenFramebuffers(1, &_name);
    use(_name);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.getName(), 0);
    use(before);
    withoutRoomForMasks.push_back(this);
}

FrameBuffer::~FrameBuffer() {
    // Comes before the early return, or a dead pointer would stay listed when graphics are gone.
    std::erase(withoutRoomForMasks, this);
    if (!_name || !Surface::current()) return;
    glDeleteFramebuffers(1, &_name);
    // The name is 0 if no mask was ever drawn here, and GL ignores that.
    glDeleteRenderbuffers(1, &_depthStencil);
}

uint32_t FrameBuffer::current() {
    GLint name = 0;
    if (Surface::current()) glGetIntegerv(GL_FRAMEBUFFER_BINDING, &name);
    return uint32_t(name);
}

void FrameBuffer::use(uint32_t name) {
    if (Surface::current()) glBindFramebuffer(GL_FRAMEBUFFER, name);
}

void FrameBuffer::makeRoomForMasks() {
    const auto found = std::ranges::find(withoutRoomForMasks, current(), &FrameBuffer::_name);
    // The window's framebuffer and those that already have room aren't listed.
    if (found == withoutRoomForMasks.end()) return;
    FrameBuffer& buffer = **found;
    withoutRoomForMasks.erase(found);
    glGenRenderbuffers(1, &buffer._depthStencil);
    glBindRenderbuffer(GL_RENDERBUFFER, buffer._depthStencil);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8_OES, buffer._width, buffer._height);
    for (const GLenum part : {GL_DEPTH_ATTACHMENT, GL_STENCIL_ATTACHMENT})
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, part, GL_RENDERBUFFER, buffer._depthStencil);
}

Bytes FrameBuffer::read(uint32_t name, int width, int height) {
    const size_t row = size_t(width) * 4;
    Bytes pixels(row * height);
    if (!Surface::current()) return pixels;
    const uint32_t before = current();
    use(name);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    use(before);
    // GL hands out the bottom row first. Of 5 rows, 0 swaps with 4 and 1 with 3; row 2 stays.
    for (int low = 0, high = height - 1; low < high; ++low, --high)
        std::swap_ranges(&pixels[low * row], &pixels[low * row] + row, &pixels[high * row]);
    return pixels;
}

}   // namespace engine
