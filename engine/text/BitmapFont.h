#pragma once

#include "engine/base/RefPtr.h"
#include "engine/text/Font.h"
#include "engine/textures/Texture.h"

#include <string>
#include <unordered_map>

namespace engine {

// Characters cut out of a picture, for numbers and titles with a look of their own. A text file names them; places
// count from the upper left corner, `dx` and `dy` from the line's:
//
//   font size=32 line=38 base=30 image=digits.png
//   char id=65 x=0 y=0 w=20 h=30 dx=1 dy=2 step=22
class BitmapFont : public Font {
public:
    // Null when the file or its picture is missing. `imageOffset`: where the font begins in the picture.
    static BitmapFont* fromFile(const std::string& name, Vec2 imageOffset);
    // Still without its picture, whose name it tells. Null when the text describes no font.
    static BitmapFont* fromText(const std::string& text, std::string& image);

    float getSize() const { return _size; }   // the file's own

    bool has(char32_t character) const override { return _characters.count(character) > 0; }
    Line line(float size) const override;
    void shape(std::u32string_view text, const Run& run, float size, std::vector<ShapedGlyph>& glyphs) const override;
    GlyphPicture picture(uint32_t glyph, float size, float pixelsPerPoint, GlyphAtlas& atlas) const override;

private:
    struct Character {
        Rect rect;
        Vec2 offset;
        float step;
    };

    RefPtr<Texture> _texture;
    float _size = 0, _line = 0, _base = 0;
    std::unordered_map<char32_t, Character> _characters;
};

}   // namespace engine
