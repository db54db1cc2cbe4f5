#include "samples/compiler/media/Palette.h"

#include <charconv>
#include <cmath>
#include <cstdio>

namespace samples {

namespace {

struct Named {
    std::string_view name;
    Color color;
};

constexpr Named kPalette[] = {
    {"cream", {0xFF, 0xF3, 0xDC}}, {"wood", {0xD9, 0x96, 0x5B}},  {"bark", {0x8A, 0x5A, 0x3B}},
    {"sky", {0x9E, 0xD9, 0xF5}},   {"leaf", {0x7C, 0xC5, 0x6B}},  {"coral", {0xFF, 0x8A, 0x65}},
    {"sun", {0xFF, 0xC9, 0x4D}},   {"lilac", {0xB9, 0xA3, 0xE3}}, {"ink", {0x5B, 0x3A, 0x29}},
    {"white", {0xFF, 0xFF, 0xFF}},
};

}   // namespace

std::optional<Color> findColor(std::string_view word) {
    for (const Named& named : kPalette)
        if (named.name == word) return named.color;
    if ((word.size() != 7 && word.size() != 9) || word[0] != '#') return std::nullopt;
    uint8_t parts[4] = {0, 0, 0, 255};
    for (size_t i = 0; i * 2 + 1 < word.size(); ++i) {
        const char* digits = word.data() + i * 2 + 1;
        if (std::from_chars(digits, digits + 2, parts[i], 16).ptr != digits + 2) return std::nullopt;
    }
    return Color{parts[0], parts[1], parts[2], parts[3]};
}

Color readColor(const Value& source) {
    auto color = findColor(source.asText());
    if (!color) source.fail("\"" + source.asText() + "\" is neither a colour of the palette nor #RRGGBB");
    return *color;
}

std::string colorText(Color color) {
    char text[10];
    int length = std::snprintf(text, sizeof text, "#%02x%02x%02x", color.r, color.g, color.b);
    if (color.a != 255) length += std::snprintf(text + length, sizeof text - length, "%02x", color.a);
    return {text, size_t(length)};
}

Color mix(Color a, Color b, double share) {
    auto between = [share](uint8_t from, uint8_t to) { return uint8_t(std::lround(from + (to - from) * share)); };
    return {between(a.r, b.r), between(a.g, b.g), between(a.b, b.b), a.a};
}

}   // namespace samples
