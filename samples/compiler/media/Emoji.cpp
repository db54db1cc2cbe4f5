#include "samples/compiler/media/Emoji.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include <mutex>
#include <stdexcept>

namespace samples {

struct Emoji::Font {
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    std::mutex busy;   // a face draws one glyph at a time

    ~Font() {
        if (face) FT_Done_Face(face);
        if (library) FT_Done_FreeType(library);
    }
};

Emoji::Emoji(const std::string& fontFile) : _font(std::make_unique<Font>()) {
    if (FT_Init_FreeType(&_font->library) || FT_New_Face(_font->library, fontFile.c_str(), 0, &_font->face) ||
        FT_Select_Size(_font->face, 0))
        throw std::runtime_error(fontFile + ": no font with coloured pictures (package fonts-noto-color-emoji)");
}

Emoji::~Emoji() = default;

Picture Emoji::draw(char32_t character) const {
    std::scoped_lock lock(_font->busy);
    FT_UInt glyph = FT_Get_Char_Index(_font->face, character);
    if (!glyph || FT_Load_Glyph(_font->face, glyph, FT_LOAD_COLOR)) return {};
    const FT_Bitmap& bitmap = _font->face->glyph->bitmap;
    if (bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) return {};

    Picture picture(int(bitmap.width), int(bitmap.rows));
    for (int y = 0; y < picture.height(); ++y) {
        const uint8_t* from = bitmap.buffer + ptrdiff_t(y) * bitmap.pitch;
        uint8_t* to = picture.row(y);
        for (int x = 0; x < picture.width(); ++x, from += 4, to += 4) {
            to[0] = from[2];
            to[1] = from[1];
            to[2] = from[0];
            to[3] = from[3];
        }
    }
    return picture;
}

std::vector<char32_t> emojiIn(std::string_view text) {
    std::vector<char32_t> characters;
    for (size_t i = 0; i < text.size();) {
        auto lead = uint8_t(text[i++]);
        int more = lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : lead >= 0xC0 ? 1 : 0;
        char32_t character = more ? lead & (0x3F >> more) : lead;
        for (; more > 0 && i < text.size(); --more) character = character << 6 | (uint8_t(text[i++]) & 0x3F);
        if (character != 0xFE0F) characters.push_back(character);
    }
    return characters;
}

}   // namespace samples
