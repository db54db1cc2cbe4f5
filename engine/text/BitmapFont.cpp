/*
 * Reads a text that lists characters in a picture, and serves them as a font at any size. fromFile
 * has fromText parse it and name the picture, then loads that. Measures stay in the file's units
 * and are scaled by size / _size when asked for. shape passes the character code on as the glyph's
 * number, and picture looks it up again.
 */
#include "engine/text/BitmapFont.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/textures/Textures.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <sstream>

namespace engine {

namespace {

// The key=value pairs of one line.
class Pairs {
public:
    // Splits at blanks, then at the first '=': words without one are skipped, a repeated key keeps
    // its last value, and no value can hold a blank.
    explicit Pairs(std::istream& words) {
        for (std::string word; words >> word;) {
            const size_t sign = word.find('=');
            if (sign != std::string::npos) _values[word.substr(0, sign)] = word.substr(sign + 1);
        }
    }
    std::string text(const char* key) const {
        const auto found = _values.find(key);
        return found == _values.end() ? "" : found->second;
    }
    float number(const char* key) const {
        const float value = std::strtof(text(key).c_str(), nullptr);
        // A missing or unreadable number reads as 0. The limits keep the conversion of an id to
        // char32_t defined.
        return std::isfinite(value) ? std::clamp(value, -2e6f, 2e6f) : 0;
    }

private:
    std::map<std::string, std::string, std::less<>> _values;
};

}   // namespace

BitmapFont* BitmapFont::fromFile(const std::string& name, Vec2 imageOffset) {
    std::string image;
    BitmapFont* font = fromText(files().text(name), image);
    if (!font) {
        log("bitmap font %s: missing, or no font", name.c_str());
        return nullptr;
    }
    const std::string path = files().beside(name, image);
    font->_texture = path.empty() ? nullptr : textures().addImage(path);
    if (!font->_texture) {
        log("bitmap font %s: no picture %s", name.c_str(), image.c_str());
        return nullptr;
    }
    // Only origins move, so a font file can count from its own corner of a shared picture.
    for (auto& [id, character] : font->_characters) character.rect.origin += imageOffset;
    return font;
}

BitmapFont* BitmapFont::fromText(const std::string& text, std::string& image) {
    auto* font = new BitmapFont;
    // Autoreleased at once, so a font that is turned down needs no cleanup.
    font->autorelease();
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string kind;
        words >> kind;
        const Pairs pairs(words);
        if (kind == "font") {
            font->_size = pairs.number("size");
            font->_line = pairs.number("line");
            font->_base = pairs.number("base");
            image = pairs.text("image");
        } else if (kind == "char") {
            font->_characters[char32_t(std::max(pairs.number("id"), 0.f))] = {
                Rect(pairs.number("x"), pairs.number("y"), pairs.number("w"), pairs.number("h")),
                Vec2(pairs.number("dx"), pairs.number("dy")), pairs.number("step")};
        }
    }
    // A size above zero is required here because line, shape and picture divide by it.
    return font->_size > 0 && !image.empty() ? font : nullptr;
}

Font::Line BitmapFont::line(float size) const {
    return {_base * size / _size, _line * size / _size};
}

void BitmapFont::shape(std::u32string_view text, const Run& run, float size, std::vector<ShapedGlyph>& glyphs) const {
    for (size_t i = run.from; i < run.to; ++i) {
        const auto found = _characters.find(text[i]);
        // An unknown character still gives a glyph, with no step, and picture has nothing to show
        // for it.
        const float step = found == _characters.end() ? 0 : found->second.step * size / _size;
        glyphs.push_back({text[i], uint32_t(i), step, {}});
    }
}

GlyphPicture BitmapFont::picture(uint32_t glyph, float size, float, GlyphAtlas&) const {
    const auto found = _characters.find(glyph);
    if (!_texture || found == _characters.end() || found->second.rect.size == Size()) return {};
    const auto& [rect, offset, step] = found->second;
    const float scale = size / _size;
    const Vec2 pixels(float(_texture->getPixelsWide()), float(_texture->getPixelsHigh()));
    GlyphPicture picture;
    picture.texture = _texture;
    picture.uvTopLeft = Vec2(rect.left() / pixels.x, rect.origin.y / pixels.y);
    picture.uvBottomRight = Vec2(rect.right() / pixels.x, (rect.origin.y + rect.size.height) / pixels.y);
    // With base=30, dy=2 and h=30 the lower edge is 30 - 2 - 30 = -2, two below the base line; at
    // half the file's size that is -1.
    picture.box = Rect(Vec2(offset.x, _base - offset.y - rect.size.height) * scale, rect.size * scale);
    return picture;
}

}   // namespace engine
