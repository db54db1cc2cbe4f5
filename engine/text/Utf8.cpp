/*
 * Takes UTF-8 apart into code points and puts it together again. Decoding, counting and cutting
 * all step through the text with one reader that looks at the front character, so they agree on
 * where each character ends, broken bytes included. That reader needs at least one byte, which the
 * loops around it ensure.
 */
#include "engine/text/Utf8.h"

namespace engine::utf8 {

namespace {

struct Character {
    char32_t code;
    size_t length;
};

Character next(std::string_view text) {
    constexpr Character bad{0xFFFD, 1};
    const auto byte = [&](size_t i) { return uint8_t(text[i]); };
    const uint8_t lead = byte(0);
    if (lead < 0x80) return {lead, 1};
    const size_t length = lead >= 0xF0 ? 4 : lead >= 0xE0 ? 3 : 2;
    // 80 to BF can't begin a character, C0 and C1 could only begin overlong forms, and F5 and
    // above lie past U+10FFFF.
    if (lead < 0xC2 || lead > 0xF4 || text.size() < length) return bad;

    // For three bytes the mask is 0x7F >> 3 = 0x0F: E2 82 AC gives 2, then 0x82, then 0x20AC.
    char32_t code = lead & (0x7F >> length);
    for (size_t i = 1; i < length; ++i) {
        if ((byte(i) & 0xC0) != 0x80) return bad;
        code = code << 6 | (byte(i) & 0x3F);
    }
    // Indexed by length: the least code that needs so many bytes. E0 80 80 yields 0, below 0x800,
    // and is refused as overlong.
    constexpr char32_t kLeast[] = {0, 0, 0x80, 0x800, 0x10000};
    const bool surrogate = code >= 0xD800 && code < 0xE000;
    return code < kLeast[length] || code > 0x10FFFF || surrogate ? bad : Character{code, length};
}

}   // namespace

std::u32string decode(std::string_view text) {
    std::u32string characters;
    characters.reserve(text.size());
    while (!text.empty()) {
        const auto [code, length] = next(text);
        characters += code;
        text.remove_prefix(length);
    }
    return characters;
}

std::string encode(std::u32string_view characters) {
    std::string text;
    for (const char32_t c : characters) {
        if (c < 0x80) {
            text += char(c);
        } else if (c < 0x800) {
            text += {char(0xC0 | c >> 6), char(0x80 | (c & 0x3F))};
        } else if (c < 0x10000) {
            text += {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
        } else {
            text += {char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 0x3F)), char(0x80 | (c >> 6 & 0x3F)),
                     char(0x80 | (c & 0x3F))};
        }
    }
    return text;
}

size_t count(std::string_view text) {
    size_t characters = 0;
    for (; !text.empty(); ++characters) text.remove_prefix(next(text).length);
    return characters;
}

std::string_view first(std::string_view text, size_t characters) {
    std::string_view rest = text;
    for (; characters > 0 && !rest.empty(); --characters) rest.remove_prefix(next(rest).length);
    return text.substr(0, text.size() - rest.size());
}

}   // namespace engine::utf8
