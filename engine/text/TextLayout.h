#pragma once

#include "engine/base/Containers.h"
#include "engine/text/Font.h"

#include <string_view>
#include <vector>

namespace engine {

// A text broken into lines, ready to be placed: glyphs in the order in which they stand on the screen.
//
// Runs of Arabic and Hebrew go from right to left, numbers in them from left to right; the first letter of a paragraph
// decides which way the paragraph as a whole goes. Lines break at blanks and between Chinese and Japanese
// characters, never before a closing sign, and inside a word only when it is wider than a line.
struct TextLayout {
    struct Glyph {
        Font* font;   // kept by `fonts`
        uint32_t id;
        Vec2 place;   // of the pen, from the line's start on its base line
    };
    struct Line {
        size_t from, to;   // glyphs
        float width;
        bool rightToLeft = false;   // its paragraph
    };

    std::vector<Glyph> glyphs;
    std::vector<Line> lines;   // at least one
    RefVector<Font> fonts;     // without repeats
    float width = 0;           // of the widest line
    bool cutsAWord = false;

    // `widest` 0: lines break only where the text says so.
    void arrange(std::string_view text, Font* font, const RefVector<Font>& fallbacks, float size, float widest);
};

}   // namespace engine
