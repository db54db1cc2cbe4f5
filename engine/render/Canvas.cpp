/*
 * Draws nodes into a texture in place of the current target. begin() opens a nested render state
 * aimed at the canvas's frame buffer, draw() visits a node and renders it at once, and end()
 * brings back what was open before. Canvases can be nested, with openCanvas pointing at the
 * innermost, so they must end in reverse order. Grabber redirects just the frame buffer, between
 * before() and after().
 */
#include "engine/render/Canvas.h"

#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/images/Image.h"
#include "engine/nodes/Node.h"
#include "engine/render/Camera.h"
#include "engine/render/FrameBuffer.h"
#include "engine/render/Surface.h"

#include <GLES2/gl2.h>

#include <utility>

namespace engine {

namespace {

Canvas* openCanvas = nullptr;

}   // namespace

// Members are destroyed from the last to the first, so these two must keep their order.
struct Canvas::Saved {
    // Ends after `nested`, whose last draw calls may ask for the open canvas.
    struct Opened {
        Canvas* outer;
        ~Opened() { openCanvas = outer; }
    } opened;
    Renderer::Nested nested;
};

Canvas* Canvas::create(int width, int height, int) {
    auto canvas = RefPtr<Canvas>::adopt(new Canvas);
    auto texture = RefPtr<Texture>::adopt(new Texture);
    texture->_points = Size(float(width), float(height));
    texture->_premultiplied = true;
    if (!texture->upload(nullptr, width, height, true)) {
        log("No canvas of %d x %d points", width, height);
        return nullptr;
    }
    canvas->_texture = texture;
    canvas->_frameBuffer = std::make_unique<FrameBuffer>(*texture);
    // A texture uploaded without pixels has undefined contents, so it is cleared once before
    // anyone can see it.
    canvas->begin({0, 0, 0, 0});
    canvas->end();
    // The local RefPtr drops its reference on return; this pair leaves one to the autorelease
    // pool, so a caller who keeps the canvas must retain it.
    canvas->retain();
    canvas->autorelease();
    return canvas;
}

Canvas* Canvas::ofScene() {
    const Size window = stage().getVisibleSize();
    Canvas* canvas = create(int(window.width), int(window.height));
    if (!canvas) return nullptr;
    canvas->begin({0, 0, 0, 0}, 0, 0);
    canvas->draw(stage().scene());
    canvas->end();
    return canvas;
}

Canvas::~Canvas() {
    _saved = nullptr;   // before the buffer that it draws into
}

void Canvas::begin() {
    // A second begin() before end() opens nothing new, though the overload with a colour still
    // clears.
    if (_saved) return;
    const Size size = _texture->getContentSize();
    const DrawTarget target = {_frameBuffer->getName(), _texture->getPixelsWide(), _texture->getPixelsHigh(),
                               Camera(size).projection, Rect(Vec2(), size)};
    _saved.reset(new Saved{{std::exchange(openCanvas, this)}, {renderer(), target}});
}

void Canvas::begin(ColorF color, float depth, int stencil) {
    begin();
    if (!Surface::current()) return;
    glClearDepthf(depth);
    glClearStencil(stencil);
    renderer().clear(color);
    // Clear values belong to the whole GL context, so its defaults of 1 and 0 are put back for
    // later clears.
    glClearDepthf(1);
    glClearStencil(0);
}

void Canvas::draw(Node* node) {
    if (!node || !_saved) return;
    // The identity matrix places the node by its own transform alone, without those of its
    // parents.
    node->visit(renderer(), Mat4(), kTransformChanged);
    node->markTransformDirty();   // for the stage it has moved back again
    renderer().render();          // now, for the node may change or move before the next one
}

void Canvas::end() {
    _saved = nullptr;
}

Canvas* Canvas::current() {
    return openCanvas;
}

Image* Canvas::picture() const {
    const int width = _texture->getPixelsWide(), height = _texture->getPixelsHigh();
    return Image::fromPixels(FrameBuffer::read(_frameBuffer->getName(), width, height), width, height);
}

// --- Grabber ---

Grabber::Grabber(Texture* texture) : _texture(texture) {}

Grabber::~Grabber() = default;

void Grabber::before() {
    if (!_texture) return;
    if (!_frameBuffer) _frameBuffer = std::make_unique<FrameBuffer>(*_texture);
    // Only one old buffer is remembered, so each before() needs its after() before the next one.
    _oldFrameBuffer = FrameBuffer::current();
    FrameBuffer::use(_frameBuffer->getName());
    renderer().clear({0, 0, 0, 0});
}

void Grabber::after() {
    // There is no frame buffer if before() found no texture, and then nothing was switched.
    if (_frameBuffer) FrameBuffer::use(_oldFrameBuffer);
}

}   // namespace engine
