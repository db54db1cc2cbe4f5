/*
 * Packs painted glyphs into square textures and remembers where they lie. add copies the paint
 * into a framed block, has reserve find a place on the last page or a new one, and stores texture
 * coordinates and box under the key.
 */
#include "engine/text/GlyphAtlas.h"

namespace engine {

// Null means not added yet; a known blank gives a picture without a texture.
const GlyphPicture* GlyphAtlas::find(const Key& key) const {
    const auto found = _pictures.find(key);
    return found == _pictures.end() ? nullptr : &found->second;
}

const GlyphPicture& GlyphAtlas::add(const Key& key, const Painting& painting, float scale) {
    GlyphPicture& picture = _pictures[key];
    if (painting.width <= 0 || painting.height <= 0) return picture;

    // A clear frame of one pixel keeps neighbours out when the glyph is drawn between pixels.
    const int width = painting.width + 2, height = painting.height + 2;
    std::vector<uint8_t> pixels(size_t(width) * height * 4);
    for (int y = 0; y < painting.height; ++y) {
        const uint8_t* from = painting.pixels + ptrdiff_t(y) * painting.pitch;
        uint8_t* to = &pixels[(size_t(y + 1) * width + 1) * 4];
        // One coverage value in all four channels is white with premultiplied alpha.
        for (int x = 0; x < painting.width; ++x, to += 4) to[0] = to[1] = to[2] = to[3] = from[x];
    }

    const auto [page, left, top] = reserve(width, height);
    if (!page->texture) return picture;   // no memory for it: the glyph stays blank
    page->texture->update(left, top, width, height, pixels.data());
    const float side = float(page->side);
    picture.texture = page->texture;
    picture.uvTopLeft = Vec2(float(left), float(top)) / side;
    picture.uvBottomRight = Vec2(float(left + width), float(top + height)) / side;
    // The frame is counted in: 10x12 pixels with left 2, top 11 and scale 0.5 give the origin
    // (0.5, -1) and the size 6x7.
    picture.box = Rect((painting.left - 1) * scale, (painting.top + 1 - height) * scale, width * scale, height * scale);
    return picture;
}

GlyphAtlas::Place GlyphAtlas::reserve(int width, int height) {
    if (!_pages.empty()) {
        Page& page = _pages.back();
        if (page.x + width > page.side) {
            // The row is full, so the next one starts below its tallest glyph.
            page.x = 0;
            page.y += std::exchange(page.rowHeight, 0);
        }
        if (page.x + width <= page.side && page.y + height <= page.side) {
            const Place place{&page, page.x, page.y};
            page.x += width;
            page.rowHeight = std::max(page.rowHeight, height);
            return place;
        }
    }
    int side = _pages.empty() ? 512 : 1024;
    while (side < std::max(width, height)) side *= 2;
    const std::vector<uint8_t> clear(size_t(side) * side * 4);
    auto* texture = Texture::fromPixels(clear.data(), side, side, Size(float(side), float(side)), true);
    _pages.push_back({texture, side});
    // Ends after one more call, as the new page is empty and at least as large as the glyph.
    return reserve(width, height);
}

}   // namespace engine
