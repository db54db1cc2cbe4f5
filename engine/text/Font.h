#pragma once

#include "engine/base/Ref.h"
#include "engine/math/Rect.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace engine {

class GlyphAtlas;
class Texture;

// One shape of a font, chosen and placed for its neighbours.
struct ShapedGlyph {
    uint32_t id;          // the font's own number
    uint32_t character;   // the first of the text that it stands for
    float advance;        // to the next one, in points
    Vec2 offset;          // from the pen, y up
};

// Where the picture of a glyph lies in a texture, and where it goes on the screen.
struct GlyphPicture {
    Texture* texture = nullptr;   // null: nothing to see, such as a blank
    Vec2 uvTopLeft, uvBottomRight;
    Rect box;   // from the pen on the base line, in points, y up
};

// A source of glyphs, at any size in points. Sizes and places don't depend on the window, only pictures do.
class Font : public Ref {
public:
    struct Line {
        float ascent;   // from the upper edge to the base line
        float height;   // from line to line
    };

    virtual bool has(char32_t character) const = 0;
    virtual Line line(float size) const = 0;

    virtual bool isBold() const { return false; }
    // The same glyphs in the same places, with thicker strokes. Itself when it is bold, or can't be made so.
    virtual Font* bolder() { return this; }

    struct Run {
        size_t from, to;   // characters of the text
        bool rightToLeft;
        uint32_t script;   // HarfBuzz's
    };
    // Adds the run's glyphs in the order of reading, whatever their direction.
    virtual void shape(std::u32string_view text, const Run& run, float size,
                       std::vector<ShapedGlyph>& glyphs) const = 0;

    virtual GlyphPicture picture(uint32_t glyph, float size, float pixelsPerPoint, GlyphAtlas& atlas) const = 0;
};

}   // namespace engine
