#pragma once

#include "engine/base/Containers.h"
#include "engine/text/Font.h"
#include "engine/textures/Texture.h"

#include <unordered_map>

namespace engine {

// The glyphs that are on show, packed into few textures, so that all texts of a screen can be drawn together. Labels
// share it: a glyph of one font and size is painted once. It ends with its last label.
class GlyphAtlas : public Ref {
public:
    struct Key {
        uint32_t font, glyph, size;
        bool operator==(const Key&) const = default;
    };
    // Grey values as a font paints them; left and top count from the pen, in pixels.
    struct Painting {
        const uint8_t* pixels;
        int width, height, pitch, left, top;
    };

    const GlyphPicture* find(const Key& key) const;
    // `scale` = points per pixel.
    const GlyphPicture& add(const Key& key, const Painting& painting, float scale);

    // Time for a new one, which starts with the glyphs still in use.
    bool isFull() const { return _pages.size() > kMostPages; }

private:
    static constexpr size_t kMostPages = 6;

    struct Hash {
        size_t operator()(const Key& key) const {
            return (uint64_t(key.font) << 40 ^ uint64_t(key.size) << 20 ^ key.glyph) * 0x9E3779B97F4A7C15u >> 16;
        }
    };
    struct Page {
        RefPtr<Texture> texture;
        int side;
        int x = 0, y = 0, rowHeight = 0;   // where the next glyph goes
    };
    struct Place {
        Page* page;
        int x, y;
    };
    Place reserve(int width, int height);

    std::vector<Page> _pages;
    std::unordered_map<Key, GlyphPicture, Hash> _pictures;
};

}   // namespace engine
