#include "engine/render/Staging.h"

#include "engine/render/Renderer.h"
#include "engine/render/Surface.h"
#include "engine/threads/Tasks.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <chrono>
#include <string_view>
#include <thread>

namespace engine {

namespace {

constexpr int kPixelsInStrip = 256 * 256;
constexpr std::chrono::microseconds kPauseAfterStrip{100};

bool isBig(int width, int height) {
    return int64_t(width) * height >= kPixelsInStrip;
}

// A driver may lock all textures for the whole of a glTexImage2D, and every draw call waits for that lock. So memory is
// found by a call that needs none, where there is such a call, and is filled in strips.
bool allocate(int width, int height) {
    if (std::string_view(reinterpret_cast<const char*>(glGetString(GL_VERSION))).starts_with("OpenGL ES 3"))
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    else
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    return glGetError() == GL_NO_ERROR;
}

void fill(ByteSpan pixels, int width, int height) {
    const int rows = std::max(kPixelsInStrip / width, 1);
    for (int top = 0; top < height; top += rows) {
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, top, width, std::min(rows, height - top), GL_RGBA, GL_UNSIGNED_BYTE,
                        &pixels[size_t(top) * width * 4]);
        std::this_thread::sleep_for(kPauseAfterStrip);   // a draw call that waits gets its turn
    }
}

void deleteOnWorker(GLuint texture) {
    if (!Surface::current()->withSideContext([texture] { glDeleteTextures(1, &texture); }))
        runOnEngineThread([texture] { gl::deleteTexture(texture); });
}

}   // namespace

std::shared_ptr<StagedPixels> StagedPixels::upload(ByteSpan pixels, int width, int height) {
    if (!isBig(width, height) || !Surface::current()) return nullptr;
    std::shared_ptr<StagedPixels> staged;
    Surface::current()->withSideContext([&] {
        GLuint texture = 0;
        glGenTextures(1, &texture);
        glBindTexture(GL_TEXTURE_2D, texture);
        if (!allocate(width, height)) return glDeleteTextures(1, &texture);
        fill(pixels, width, height);
        glBindTexture(GL_TEXTURE_2D, 0);
        glFinish();   // only then may another context use it
        staged = std::make_shared<StagedPixels>(texture);
    });
    return staged;
}

StagedPixels::~StagedPixels() {
    if (_texture) runOnEngineThread([texture = _texture] { gl::deleteTexture(texture); });
}

void retireTexture(uint32_t texture, int width, int height) {
    if (!isBig(width, height)) return gl::deleteTexture(texture);
    runOnEngineThread([texture] { tasks().add(Queue::other, [texture] { deleteOnWorker(texture); }); });
}

}   // namespace engine
