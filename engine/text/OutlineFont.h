#pragma once

#include "engine/base/Bytes.h"
#include "engine/text/Font.h"

#include <memory>
#include <string>

namespace engine {

// A TrueType or OpenType font: FreeType paints, HarfBuzz shapes.
class OutlineFont : public Font {
public:
    // Null when the file is missing or is no such font. A path on the disk, or a name for `files()`.
    static OutlineFont* fromDisk(const std::string& path);
    static OutlineFont* fromFiles(const std::string& name);
    static OutlineFont* fromBytes(Bytes bytes);
    ~OutlineFont() override;

    bool has(char32_t character) const override;
    Line line(float size) const override;
    bool isBold() const override;
    Font* bolder() override;
    void shape(std::u32string_view text, const Run& run, float size, std::vector<ShapedGlyph>& glyphs) const override;
    GlyphPicture picture(uint32_t glyph, float size, float pixelsPerPoint, GlyphAtlas& atlas) const override;

private:
    struct State;
    static OutlineFont* open(std::unique_ptr<State> state);
    std::unique_ptr<State> _state;
};

}   // namespace engine
