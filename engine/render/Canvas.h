#pragma once

#include "engine/base/RefPtr.h"
#include "engine/math/Math.h"
#include "engine/render/Renderer.h"
#include "engine/textures/Texture.h"

#include <memory>

namespace engine {

class FrameBuffer;
class Image;
class Node;

// A texture to draw into, at once, also outside the frame's drawing.
// Its texture is premultiplied and lies bottom row first: a plain sprite of it stands on its head, and callers flip.
class Canvas : public Ref {
public:
    enum Format { rgba8888 = 2, rgba4444 = 8 };   // the smaller one asks for less memory, and gets the same here

    static Canvas* create(int width, int height, int format = rgba8888);   // points
    static Canvas* ofScene();   // a picture of the one on stage, as large as the window; may be null
    ~Canvas() override;

    void begin();   // keeps what is there
    void begin(ColorF color, float depth = 1, int stencil = 0);
    // Any node, in a scene or not, by its own position and scale.
    void draw(Node* node);
    void end();

    static Canvas* current();   // the open one, or null; they nest
    Texture* getTexture() const { return _texture; }
    Image* picture() const;   // top row first. Autoreleased

private:
    struct Saved;
    RefPtr<Texture> _texture;
    std::unique_ptr<FrameBuffer> _frameBuffer;
    std::unique_ptr<Saved> _saved;
};

// Redirects drawing into a texture, cleared first, between two draw calls. The viewport is the caller's.
class Grabber {
public:
    explicit Grabber(Texture* texture);
    ~Grabber();
    void before();
    void after();

private:
    RefPtr<Texture> _texture;
    std::unique_ptr<FrameBuffer> _frameBuffer;
    uint32_t _oldFrameBuffer = 0;
};

}   // namespace engine
