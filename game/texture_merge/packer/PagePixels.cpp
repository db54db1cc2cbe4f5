/*
 * Builds the picture of one page from the source pictures of its sprites. composePage groups the
 * sprites by picture, reads each picture once, and has copySprite cut out, turn and paste each
 * region; the finished page is scaled as a whole. The places come from the layout, which must have
 * left room for the padding round each sprite.
 */
#include "game/texture_merge/packer/PagePixels.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/images/Decoders.h"
#include "game/texture_merge/packer/Scaling.h"
#include "kits/imagescale/ImageScale.h"

#include <algorithm>
#include <cstring>
#include <map>

using namespace engine;

namespace pkr {

namespace {

constexpr size_t kPixel = 4;   // bytes

Pixels clearPixels(int width, int height) {
    return {width, height, Bytes(size_t(width) * size_t(height) * kPixel)};
}

// In a picture 10 wide the pixel at x 3, y 2 begins at byte (2 * 10 + 3) * 4 = 92.
size_t placeOf(const Pixels& pixels, int x, int y) {
    return (size_t(y) * size_t(pixels.width) + size_t(x)) * kPixel;
}

std::optional<Pixels> readPicture(const std::string& path) {
    images::Decoded picture = images::decode(files().bytes(path));
    if (!picture.error.empty()) {
        log("Atlases: %s can't be read: %s", path.c_str(), picture.error.c_str());
        return std::nullopt;
    }
    if (picture.alpha) return Pixels{picture.width, picture.height, std::move(picture.pixels)};
    // Pictures without alpha have three bytes a pixel. Filling with 255 first makes them opaque,
    // and the loop then copies just the colours.
    Pixels opaque{picture.width, picture.height, Bytes(picture.pixels.size() / 3 * kPixel, 255)};
    for (size_t i = 0; i < picture.pixels.size() / 3; ++i)
        std::memcpy(&opaque.bytes[i * kPixel], &picture.pixels[i * 3], 3);
    return opaque;
}

// Beyond the picture its edge goes on, as it does when it is drawn.
Pixels cutOut(const Pixels& picture, const rbp::Rect& region) {
    Pixels cut = clearPixels(region.width, region.height);
    for (int y = 0; y < cut.height; ++y) {
        const int row = std::clamp(region.y + y, 0, picture.height - 1);
        for (int x = 0; x < cut.width;) {
            // Inside the picture a whole run is copied at once, outside it one repeated edge pixel
            // at a time. For a picture 10 wide and a region from -1 with width 12 the runs are 1,
            // 10 and 1. The picture must have at least one pixel, or the bounds of clamp would be
            // reversed.
            const int column = std::clamp(region.x + x, 0, picture.width - 1);
            const int run = column == region.x + x ? std::min(cut.width - x, picture.width - column) : 1;
            std::memcpy(&cut.bytes[placeOf(cut, x, y)], &picture.bytes[placeOf(picture, column, row)], run * kPixel);
            x += run;
        }
    }
    return cut;
}

Pixels turned(const Pixels& pixels, bool clockwise) {
    Pixels result = clearPixels(pixels.height, pixels.width);
    for (int y = 0; y < pixels.height; ++y) {
        for (int x = 0; x < pixels.width; ++x) {
            // In a picture 3 wide and 2 high the upper left pixel goes to the upper right corner
            // (1, 0) clockwise, and to the lower left one (0, 2) the other way.
            const size_t to =
                clockwise ? placeOf(result, pixels.height - 1 - y, x) : placeOf(result, y, pixels.width - 1 - x);
            std::memcpy(&result.bytes[to], &pixels.bytes[placeOf(pixels, x, y)], kPixel);
        }
    }
    return result;
}

void copySprite(const Pixels& picture, const Sprite& sprite, int ring, Pixels& page) {
    const rbp::Rect& region = sprite.region;
    Pixels cut = cutOut(picture, {region.x - ring, region.y - ring, region.width + 2 * ring, region.height + 2 * ring});
    // A sprite that already lay turned in its source is turned back and so ends upright; any other
    // is turned clockwise.
    if (sprite.rotated) cut = turned(cut, !sprite.srcRotated);
    for (int y = 0; y < cut.height; ++y)
        std::memcpy(&page.bytes[placeOf(page, sprite.x - ring, sprite.y - ring + y)], &cut.bytes[placeOf(cut, 0, y)],
                    cut.width * kPixel);
}

// Clear pixels have colours too, which must not be mixed in.
Pixels resized(Pixels pixels, float scale) {
    Pixels result = clearPixels(scaled(pixels.width, scale), scaled(pixels.height, scale));
    // Works in place on the parameter, which is why it is taken by value. The colours are divided
    // again after scaling, as callers expect them plain.
    images::premultiply(pixels.bytes);
    smol_scale_simple(kPremultipliedRgba, pixels.bytes.data(), pixels.width, pixels.height, pixels.width * kPixel,
                      kPremultipliedRgba, result.bytes.data(), result.width, result.height, result.width * kPixel);
    images::unpremultiply(result.bytes);
    return result;
}

}   // namespace

std::optional<Pixels> composePage(const Page& page, const PackCfg& cfg) {
    std::map<std::string, std::vector<const Sprite*>> spritesByPicture;
    for (const Sprite& sprite : page.sprites) spritesByPicture[sprite.path].push_back(&sprite);

    // Neighbours lie `padding` pixels apart, so from 2 on each can have one pixel of ring without
    // covering the other's.
    const int ring = cfg.padding >= 2 && !isScaled(cfg.scale) ? 1 : 0;
    Pixels pixels = clearPixels(page.width, page.height);
    for (const auto& [path, sprites] : spritesByPicture) {
        const auto picture = readPicture(path);
        if (!picture) return std::nullopt;
        for (const Sprite* sprite : sprites) copySprite(*picture, *sprite, ring, pixels);
    }
    return isScaled(cfg.scale) ? resized(std::move(pixels), cfg.scale) : std::move(pixels);
}

}   // namespace pkr
