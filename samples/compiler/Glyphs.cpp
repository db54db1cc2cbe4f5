#include "samples/compiler/Glyphs.h"

#include <span>
#include <stdexcept>

namespace samples {

namespace {

const std::string kFolder = "/usr/share/fonts/truetype/";
constexpr const char* kFonts[] = {"quicksand/Quicksand-Bold.ttf", "dejavu/DejaVuSans.ttf",
                                  "droid/DroidSansFallbackFull.ttf", "nanum/NanumSquareRoundB.ttf"};

}   // namespace

Glyphs::Glyphs() : _known(hb_set_create(), hb_set_destroy) {
    hb_set_add(_known.get(), '\n');
    for (const char* font : kFonts) {
        hb_blob_t* file = hb_blob_create_from_file_or_fail((kFolder + font).c_str());
        if (!file) throw std::runtime_error("there is no font " + kFolder + font);
        hb_face_t* face = hb_face_create(file, 0);
        hb_face_collect_unicodes(face, _known.get());
        hb_face_destroy(face);
        hb_blob_destroy(file);
    }
}

std::optional<char32_t> Glyphs::firstMissingIn(const std::string& text) const {
    const std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)> signs(hb_buffer_create(), hb_buffer_destroy);
    hb_buffer_add_utf8(signs.get(), text.data(), int(text.size()), 0, -1);
    unsigned count = 0;
    const hb_glyph_info_t* first = hb_buffer_get_glyph_infos(signs.get(), &count);
    for (const hb_glyph_info_t& sign : std::span(first, count))
        if (!hb_set_has(_known.get(), sign.codepoint)) return sign.codepoint;
    return std::nullopt;
}

}   // namespace samples
