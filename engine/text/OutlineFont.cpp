/*
 * Turns the bytes of a font into shaped runs and painted glyphs. Each way of opening one puts the
 * bytes into a HarfBuzz blob, and open() builds a FreeType face and a HarfBuzz font over that same
 * memory. Both read face 0 of it, so the glyph numbers that shape() gives are the ones that
 * picture() paints, at the size the screen needs and only if the atlas lacks them.
 */
#include "engine/text/OutlineFont.h"

#include "engine/files/Files.h"
#include "engine/text/GlyphAtlas.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb-ot.h>
#include <hb.h>

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// Bigger glyphs are painted at this size and stretched.
constexpr float kMostPixels = 400;
constexpr int kMostSide = 2000;

constexpr float kBoldWeight = 600;
constexpr float kThickening = 0.035f;   // of the font's size: with more, crowded Chinese signs fill up

template <class T, void (*end)(T*)> struct Ender {
    void operator()(T* object) const { end(object); }
};
template <class T, void (*end)(T*)> using Held = std::unique_ptr<T, Ender<T, end>>;

// All faces share one library; the last one ends it.
std::shared_ptr<FT_LibraryRec_> library() {
    // Weak, so that only the fonts keep the library alive; after the last one has gone, the next
    // font makes a new one.
    static std::weak_ptr<FT_LibraryRec_> shared;
    std::shared_ptr<FT_LibraryRec_> held = shared.lock();
    if (held) return held;
    FT_Library made = nullptr;
    if (FT_Init_FreeType(&made)) return nullptr;
    held.reset(made, [](FT_Library l) { FT_Done_FreeType(l); });
    shared = held;
    return held;
}

// To all sides alike, so that the glyph stays where it was shaped.
void thicken(FT_Outline& outline, FT_Pos by) {
    // FreeType widens the outline to the right and upwards by the whole amount; half of it goes
    // back. At 100 pixels, 6400 * 0.035 = 224, or 3.5 pixels, of which 1.75 come back.
    if (!FT_Outline_Embolden(&outline, by)) FT_Outline_Translate(&outline, -by / 2, -by / 2);
}

}   // namespace

struct OutlineFont::State {
    Held<hb_blob_t, hb_blob_destroy> bytes;
    std::shared_ptr<FT_LibraryRec_> library;
    FT_Face face = nullptr;
    Held<hb_font_t, hb_font_destroy> shaper;   // at one unit of the font for each of HarfBuzz's
    Held<hb_buffer_t, hb_buffer_destroy> buffer;
    float unitsPerEm = 1;
    mutable FT_F26Dot6 paintSize = 0;
    bool bold = false;
    bool thickened = false;   // bold by our own hand
    bool writesKorean = false;
    RefPtr<OutlineFont> bolder;

    // The face goes first, while the library and the bytes that it reads in place are still held;
    // the members follow after this body.
    ~State() {
        if (face) FT_Done_Face(face);
    }
};

OutlineFont* OutlineFont::fromDisk(const std::string& path) {
    auto state = std::make_unique<State>();
    state->bytes.reset(hb_blob_create_from_file_or_fail(path.c_str()));
    return open(std::move(state));
}

OutlineFont* OutlineFont::fromFiles(const std::string& name) {
    return fromBytes(files().bytes(name));
}

OutlineFont* OutlineFont::fromBytes(Bytes bytes) {
    if (bytes.empty()) return nullptr;
    // The blob only points to the bytes, so they move to the heap and are deleted when its last
    // reference goes; the twin that bolder() makes holds one too.
    auto* held = new Bytes(std::move(bytes));
    const char* data = reinterpret_cast<const char*>(held->data());
    auto state = std::make_unique<State>();
    state->bytes.reset(hb_blob_create(data, unsigned(held->size()), HB_MEMORY_MODE_READONLY, held,
                                      [](void* old) { delete static_cast<Bytes*>(old); }));
    return open(std::move(state));
}

// Takes over the state; at a failure it goes, and with it all that it holds. A font with 0 units
// per em is turned away, since line() and shape() divide by them.
OutlineFont* OutlineFont::open(std::unique_ptr<State> state) {
    state->library = engine::library();
    if (!state->bytes || !state->library) return nullptr;

    unsigned size = 0;
    const char* data = hb_blob_get_data(state->bytes.get(), &size);
    const auto* start = reinterpret_cast<const FT_Byte*>(data);
    if (FT_New_Memory_Face(state->library.get(), start, FT_Long(size), 0, &state->face)) return nullptr;
    if (!FT_IS_SCALABLE(state->face) || !FT_IS_SFNT(state->face) || state->face->units_per_EM == 0) return nullptr;

    state->unitsPerEm = state->face->units_per_EM;
    const Held<hb_face_t, hb_face_destroy> face(hb_face_create(state->bytes.get(), 0));
    state->shaper.reset(hb_font_create(face.get()));
    hb_font_set_scale(state->shaper.get(), state->face->units_per_EM, state->face->units_per_EM);
    state->buffer.reset(hb_buffer_create());
    state->bold = state->thickened || hb_style_get_value(state->shaper.get(), HB_STYLE_TAG_WEIGHT) >= kBoldWeight;

    // Droid Sans Fallback has three of the 11,172 syllables, and they would stand out in every text.
    hb_codepoint_t glyph = 0;
    state->writesKorean = hb_font_get_nominal_glyph(state->shaper.get(), U'각', &glyph);

    auto* font = new OutlineFont;
    font->_state = std::move(state);
    font->autorelease();
    return font;
}

OutlineFont::~OutlineFont() = default;

bool OutlineFont::has(char32_t character) const {
    if (character >= U'가' && character <= U'힣' && !_state->writesKorean) return false;
    hb_codepoint_t glyph = 0;
    // Glyph 0 is the sign for a missing character, so it does not count.
    return hb_font_get_nominal_glyph(_state->shaper.get(), character, &glyph) && glyph != 0;
}

Font::Line OutlineFont::line(float size) const {
    const FT_Face face = _state->face;
    const float scale = size / _state->unitsPerEm;
    // The descender is negative. With 900, -300, a height of 1000 and 1000 units per em, size 20
    // gives 1200 units: 24 points of height, 18 of ascent.
    const float height = std::max<float>(face->height, float(face->ascender) - face->descender);
    return {face->ascender * scale, height * scale};
}

bool OutlineFont::isBold() const {
    return _state->bold;
}

// The twin is made on first demand, from the same blob but with a face of its own. A font that is
// bold already, or whose twin can't be opened, answers with itself.
Font* OutlineFont::bolder() {
    if (!isBold() && !_state->bolder) {
        auto state = std::make_unique<State>();
        state->bytes.reset(hb_blob_reference(_state->bytes.get()));
        state->thickened = true;
        _state->bolder = open(std::move(state));
    }
    return _state->bolder ? _state->bolder.get() : this;
}

void OutlineFont::shape(std::u32string_view text, const Run& run, float size, std::vector<ShapedGlyph>& glyphs) const {
    hb_buffer_t* buffer = _state->buffer.get();
    hb_buffer_clear_contents(buffer);
    // The whole text is handed over with the run marked in it: letters at its edges join by their
    // neighbours, and the clusters count from the start of the text, as the layout needs them.
    hb_buffer_add_codepoints(buffer, reinterpret_cast<const hb_codepoint_t*>(text.data()), int(text.size()),
                             unsigned(run.from), int(run.to - run.from));
    hb_buffer_set_direction(buffer, run.rightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_set_script(buffer, hb_script_t(run.script));
    hb_buffer_set_language(buffer, hb_language_get_default());
    hb_shape(_state->shaper.get(), buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    const float scale = size / _state->unitsPerEm;
    for (unsigned i = 0; i < count; ++i) {
        // HarfBuzz gives a run from the right in the order on the screen; read backwards, it is in
        // reading order, which the layout expects.
        const unsigned at = run.rightToLeft ? count - 1 - i : i;
        glyphs.push_back({infos[at].codepoint, infos[at].cluster, places[at].x_advance * scale,
                          Vec2(float(places[at].x_offset), float(places[at].y_offset)) * scale});
    }
}

GlyphPicture OutlineFont::picture(uint32_t glyph, float size, float pixelsPerPoint, GlyphAtlas& atlas) const {
    // At size 1000 and one pixel per point, 400 pixels are painted, and the scale given to the
    // atlas is 2.5 points per pixel.
    const float pixels = std::min(size * pixelsPerPoint, kMostPixels);
    const auto paintSize = FT_F26Dot6(std::lround(pixels * 64));
    if (paintSize <= 0) return {};
    const GlyphAtlas::Key key{getSerial(), glyph, uint32_t(paintSize)};
    if (const GlyphPicture* known = atlas.find(key)) return *known;

    const FT_Face face = _state->face;
    // At 72 dots per inch a point is a pixel. The face has one size at a time, shared by all
    // calls, so it is set only when it changes.
    if (_state->paintSize != paintSize) FT_Set_Char_Size(face, 0, paintSize, 72, 72);
    _state->paintSize = paintSize;

    // Stays zeroed if the glyph can't be loaded, is too big or fails to be painted; it goes to the
    // atlas even so, under its key.
    GlyphAtlas::Painting painting{};
    if (!FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) &&
        face->glyph->format == FT_GLYPH_FORMAT_OUTLINE) {
        if (_state->thickened) thicken(face->glyph->outline, FT_Pos(float(paintSize) * kThickening));
        FT_BBox box;
        FT_Outline_Get_CBox(&face->glyph->outline, &box);
        const bool sane = (box.xMax - box.xMin) / 64 < kMostSide && (box.yMax - box.yMin) / 64 < kMostSide;
        if (sane && !FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL)) {
            const FT_Bitmap& bitmap = face->glyph->bitmap;
            painting = {bitmap.buffer,     int(bitmap.width),        int(bitmap.rows),
                        int(bitmap.pitch), face->glyph->bitmap_left, face->glyph->bitmap_top};
        }
    }
    // The pixels lie in the face's own slot, which the next glyph loaded overwrites, so they are
    // handed on at once.
    return atlas.add(key, painting, size / pixels);
}

}   // namespace engine
