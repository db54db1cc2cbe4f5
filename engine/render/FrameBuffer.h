#pragma once

#include "engine/base/Bytes.h"

#include <cstdint>

namespace engine {

class Texture;

// Lets drawing go into a texture. Empty without graphics.
class FrameBuffer {
public:
    explicit FrameBuffer(const Texture& texture);
    ~FrameBuffer();
    FrameBuffer(const FrameBuffer&) = delete;
    FrameBuffer& operator=(const FrameBuffer&) = delete;

    uint32_t getName() const { return _name; }

    // The one that is drawn into now.
    static uint32_t current();
    static void use(uint32_t name);
    // In the current one. That takes as much memory as its picture, so it waits for the first mask.
    static void makeRoomForMasks();
    // What was drawn into one: RGBA, top row first. Clear without graphics.
    static Bytes read(uint32_t name, int width, int height);

private:
    uint32_t _name = 0, _depthStencil = 0;
    int _width, _height;
};

}   // namespace engine
