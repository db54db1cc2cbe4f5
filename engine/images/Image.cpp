/*
 * Makes images from files, encoded bytes or raw pixels, and saves them as png. Files and bytes go
 * through `decode`, which hands out an owning pointer that workers use directly and `fromBytes`
 * turns into an autoreleased one. Alpha is multiplied in on the way, except for a png when the
 * caller says no, and `savePng` takes it out again on a copy.
 */
#include "engine/images/Image.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/images/Decoders.h"
#include "engine/render/Staging.h"

#include <atomic>

namespace engine {

namespace {

std::atomic<bool> pngPremultiplied{true};

}   // namespace

Image* Image::fromFile(const std::string& name) {
    const std::string path = files().fullPath(name);
    return fromBytes(files().bytes(path.empty() ? name : path), path.empty() ? name : path);
}

Image* Image::fromBytes(ByteSpan bytes, const std::string& path) {
    RefPtr<Image> image = decode(bytes, path, isPngPremultiplied());
    if (!image) return nullptr;
    // This reference is the one that autorelease gives up later. Without it, the RefPtr would end
    // the image on return.
    image->retain();
    image->autorelease();
    return image;
}

Image* Image::fromPixels(Bytes pixels, int width, int height, Format format, bool premultiplied) {
    // A negative side counts as 0 and is refused with the empty pictures; 2 x 2 in rgba8888 needs
    // exactly 16 bytes.
    const size_t wanted =
        size_t(std::max(width, 0)) * size_t(std::max(height, 0)) * (format == Format::rgba8888 ? 4 : 3);
    if (wanted == 0 || pixels.size() != wanted) {
        log("No picture: %d x %d pixels don't fit %zu bytes", width, height, pixels.size());
        return nullptr;
    }
    auto* image = new Image;
    image->_pixels = std::move(pixels);
    image->_width = width;
    image->_height = height;
    image->_format = format;
    // Only records what the caller says about the pixels and converts nothing; without alpha the
    // flag stays false.
    image->_premultiplied = premultiplied && format == Format::rgba8888;
    image->autorelease();
    return image;
}

RefPtr<Image> Image::decode(ByteSpan bytes, const std::string& path, bool premultiplyPng) {
    images::Decoded decoded = images::decode(bytes);
    if (!decoded.error.empty()) {
        log("No picture: \"%s\": %s", path.c_str(), decoded.error.c_str());
        return nullptr;
    }
    auto image = RefPtr<Image>::adopt(new Image);
    image->_width = decoded.width;
    image->_height = decoded.height;
    image->_format = decoded.alpha ? Format::rgba8888 : Format::rgb888;
    // A webp with alpha is always premultiplied; the switch concerns png alone.
    image->_premultiplied = decoded.alpha && (decoded.kind != images::Kind::png || premultiplyPng);
    if (image->_premultiplied) images::premultiply(decoded.pixels);
    image->_pixels = std::move(decoded.pixels);
    image->_path = path;
    return image;
}

void Image::stage() {
    if (!hasAlpha() || _staged) return;
    _staged = StagedPixels::upload(_pixels, _width, _height);
    // The pixels are given up only once the upload has produced something; otherwise they stay
    // here as before.
    if (_staged) _pixels = Bytes();
}

bool Image::savePng(const std::string& path) const {
    Bytes straight;
    if (_premultiplied) {
        straight = _pixels;
        images::unpremultiply(straight);
    }
    const Bytes png = images::encodePng(_premultiplied ? straight : _pixels, _width, _height, hasAlpha());
    return !png.empty() && files().replaceFile(path, png);
}

bool Image::premultiplyPng(bool on) {
    // Sets and answers in one atomic step, so that a caller can put back exactly the state it
    // replaced.
    return pngPremultiplied.exchange(on);
}

bool Image::isPngPremultiplied() {
    return pngPremultiplied;
}

}   // namespace engine
