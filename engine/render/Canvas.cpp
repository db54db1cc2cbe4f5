#include "engine/render/Canvas.h"

#include "engine/base/Log.h"
#include "engine/images/Image.h"
#include "engine/nodes/Node.h"
#include "engine/render/Surface.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

Canvas* openCanvas = nullptr;

// The stage's camera, before a stage of this size: points fall on pixels.
Mat4 cameraOver(Size size) {
    constexpr float kAngle = 60;
    const float distance = size.height / 2 / std::tan(toRadians(kAngle / 2));
    return Mat4::perspective(kAngle, size.width / size.height, distance / 100, distance * 10) *
           Mat4::translation({-size.width / 2, -size.height / 2, -distance});
}

}   // namespace

struct Canvas::Saved {
    Saved(Renderer& renderer, const DrawTarget& target, Canvas* canvas) :
        nested(renderer, target), outer(std::exchange(openCanvas, canvas)) {}
    ~Saved() { openCanvas = outer; }

    Renderer::Nested nested;
    Canvas* outer;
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
    if (Surface::current()) canvas->makeBuffers(width, height);
    canvas->retain();
    canvas->autorelease();
    return canvas;
}

void Canvas::makeBuffers(int width, int height) {
    GLint before = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    glGenFramebuffers(1, &_frameBuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, _frameBuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _texture->getName(), 0);
    glGenRenderbuffers(1, &_depthStencil);
    glBindRenderbuffer(GL_RENDERBUFFER, _depthStencil);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8_OES, width, height);
    for (const GLenum part : {GL_DEPTH_ATTACHMENT, GL_STENCIL_ATTACHMENT})
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, part, GL_RENDERBUFFER, _depthStencil);
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    glBindFramebuffer(GL_FRAMEBUFFER, before);
}

Canvas::~Canvas() {
    _saved = nullptr;
    if (!Surface::current()) return;
    if (_frameBuffer) glDeleteFramebuffers(1, &_frameBuffer);
    if (_depthStencil) glDeleteRenderbuffers(1, &_depthStencil);
}

void Canvas::begin() {
    if (_saved) return;
    const Size size = _texture->getContentSize();
    const DrawTarget target = {_frameBuffer, _texture->getPixelsWide(), _texture->getPixelsHigh(), cameraOver(size),
                               Rect(Vec2(), size)};
    _saved = std::make_unique<Saved>(renderer(), target, this);
}

void Canvas::begin(ColorF color, float depth, int stencil) {
    begin();
    if (!Surface::current()) return;
    glClearDepthf(depth);
    glClearStencil(stencil);
    renderer().clear(color);
    glClearDepthf(1);
    glClearStencil(0);
}

void Canvas::draw(Node* node) {
    if (!node || !_saved) return;
    node->visit(renderer(), Mat4(), kTransformChanged);
    renderer().render();   // now, for the node may change or move before the next one
}

void Canvas::end() {
    _saved = nullptr;
}

Canvas* Canvas::current() {
    return openCanvas;
}

Image* Canvas::picture() const {
    const int width = _texture->getPixelsWide(), height = _texture->getPixelsHigh();
    const size_t row = size_t(width) * 4;
    Bytes pixels(row * height);
    if (Surface::current()) {
        GLint before = 0;
        glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
        glBindFramebuffer(GL_FRAMEBUFFER, _frameBuffer);
        glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
        glBindFramebuffer(GL_FRAMEBUFFER, before);
        for (int low = 0, high = height - 1; low < high; ++low, --high)
            std::swap_ranges(&pixels[low * row], &pixels[low * row] + row, &pixels[high * row]);
    }
    return Image::fromPixels(std::move(pixels), width, height);
}

// --- Grabber ---

Grabber::Grabber(Texture* texture) : _texture(texture) {}

Grabber::~Grabber() {
    if (_frameBuffer && Surface::current()) glDeleteFramebuffers(1, &_frameBuffer);
}

void Grabber::before() {
    if (!_texture || !Surface::current()) return;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &_oldFrameBuffer);
    if (!_frameBuffer) glGenFramebuffers(1, &_frameBuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, _frameBuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _texture->getName(), 0);
}

void Grabber::after() {
    if (_texture && Surface::current()) glBindFramebuffer(GL_FRAMEBUFFER, GLuint(_oldFrameBuffer));
}

}   // namespace engine
