/*
 * Makes GL textures from images or raw pixels, replaces parts of them, sets how they are sampled,
 * and gives them up when the object dies. Without a current surface, pixels are not uploaded: the
 * texture gets a made-up name, and its sizes can still be asked for. Each texture remembers
 * whether its name is GL's, and later changes as well as the destructor check that flag together
 * with the surface.
 */
#include "engine/textures/Texture.h"

#include "engine/base/Log.h"
#include "engine/images/Image.h"
#include "engine/render/Staging.h"
#include "engine/render/Surface.h"

#include <GLES2/gl2.h>

namespace engine {

namespace {

int liveTextures = 0;
uint32_t nextName = 0;   // while there are no graphics to give one

// Acts on whichever texture is bound, so the binding comes first.
void sample(GLint min, GLint mag, GLint wrapS, GLint wrapT) {
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, min);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, mag);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrapS);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrapT);
}

void bindWithUsualSampling(GLuint name) {
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, name);
    // GL's default minifying filter expects mipmaps, but only level 0 is filled here, which would
    // leave the texture incomplete. OpenGL ES 2 also demands clamping for sides that are no powers
    // of two.
    sample(GL_LINEAR, GL_LINEAR, GL_CLAMP_TO_EDGE, GL_CLAMP_TO_EDGE);
}

}   // namespace

Texture::Texture() {
    ++liveTextures;
}

Texture::~Texture() {
    --liveTextures;
    // A made-up name must not reach GL, where it could be another texture's.
    if (_onGraphicsSide && Surface::current()) retireTexture(_name, _width, _height);
}

Texture* Texture::fromImage(const Image* image) {
    if (!image) return nullptr;
    auto* texture = new Texture;
    // Autoreleased at once, so the early returns below leak nothing.
    texture->autorelease();
    texture->_premultiplied = image->isPremultiplied();
    texture->_path = image->getPath();
    texture->_points = Size(float(image->getWidth()), float(image->getHeight()));
    if (StagedPixels* staged = image->getStaged()) {
        texture->_name = staged->takeTexture();
        // The flag is still false here, so the destructor won't retire name 0.
        if (!texture->_name) return nullptr;
        texture->_width = image->getWidth();
        texture->_height = image->getHeight();
        texture->_onGraphicsSide = true;
        bindWithUsualSampling(texture->_name);
        return texture;
    }
    if (!texture->upload(image->getPixels().data(), image->getWidth(), image->getHeight(), image->hasAlpha()))
        return nullptr;
    return texture;
}

Texture* Texture::fromPixels(const void* pixels, int width, int height, Size points, bool premultiplied) {
    auto* texture = new Texture;
    texture->autorelease();
    texture->_premultiplied = premultiplied;
    texture->_points = points;
    return texture->upload(pixels, width, height, true) ? texture : nullptr;
}

bool Texture::upload(const void* pixels, int width, int height, bool alpha) {
    if (width <= 0 || height <= 0) return false;
    _width = width;
    _height = height;
    if (!Surface::current()) {
        _name = ++nextName;
        return true;
    }
    GLint longest = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &longest);
    if (width > longest || height > longest) {
        log("No texture: %d x %d pixels are more than %d", width, height, longest);
        return false;
    }
    glGenTextures(1, &_name);
    bindWithUsualSampling(_name);
    _onGraphicsSide = true;
    // Rows come without gaps: 5 RGB pixels take 15 bytes, and GL's default alignment of 4 would
    // step by 16.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    const GLenum format = alpha ? GL_RGBA : GL_RGB;
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(format), width, height, 0, format, GL_UNSIGNED_BYTE, pixels);
    return true;
}

void Texture::update(int x, int y, int width, int height, const void* pixels) {
    if (!_onGraphicsSide || !Surface::current()) return;
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, _name);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    // The part must lie within the picture; GL rejects it otherwise and changes nothing.
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

void Texture::setSampling(uint32_t min, uint32_t mag, uint32_t wrapS, uint32_t wrapT) {
    if (!_onGraphicsSide || !Surface::current()) return;
    // A power of two shares no bit with the number before it: 64 & 63 is 0, but 100 & 99 is 96.
    const auto isPower = [](int side) { return (side & (side - 1)) == 0; };
    if ((wrapS != GL_CLAMP_TO_EDGE || wrapT != GL_CLAMP_TO_EDGE) && (!isPower(_width) || !isPower(_height))) {
        log("\"%s\" can't repeat: %d x %d are no powers of two", _path.c_str(), _width, _height);
        // Both directions fall back, even if only one was to repeat.
        wrapS = wrapT = GL_CLAMP_TO_EDGE;
    }
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, _name);
    sample(GLint(min), GLint(mag), GLint(wrapS), GLint(wrapT));
}

void Texture::setSmooth(bool smooth) {
    if (!_onGraphicsSide || !Surface::current()) return;
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, _name);
    const GLint filter = smooth ? GL_LINEAR : GL_NEAREST;
    // Only the filters change; the wrapping stays as it was set.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
}

// Counts objects, so one whose upload failed is included until it is destroyed.
int Texture::countLive() {
    return liveTextures;
}

}   // namespace engine
