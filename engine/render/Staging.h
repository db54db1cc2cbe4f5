#pragma once

#include "engine/base/Bytes.h"

#include <cstdint>
#include <memory>
#include <utility>

// What would hold a frame up for a big texture is left to workers: finding its memory, filling it, and giving it back.
namespace engine {

// Pixels that lie on the graphics side already, so that making a texture of them takes no time.
class StagedPixels {
public:
    // From a worker; RGBA. Null where the surface can't do it, and for pictures too small to be worth it.
    static std::shared_ptr<StagedPixels> upload(ByteSpan pixels, int width, int height);

    explicit StagedPixels(uint32_t texture) : _texture(texture) {}
    StagedPixels(const StagedPixels&) = delete;
    StagedPixels& operator=(const StagedPixels&) = delete;
    ~StagedPixels();

    uint32_t takeTexture() { return std::exchange(_texture, 0); }   // GL's name; 0 from the second time on

private:
    uint32_t _texture;
};

// Deletes a texture of GL's once this frame is drawn; a big one on a worker.
void retireTexture(uint32_t texture, int width, int height);

}   // namespace engine
