/*
 * Converts points, sizes and rectangles to and from brace texts such as "{1,2.5}". Reading goes
 * through scan, which walks a pattern and the text side by side; writing goes through pair, whose
 * output scan accepts again.
 */
#include "engine/math/Rect.h"

#include <charconv>

namespace engine {

namespace {

// Reads a text of a form such as "{n,n}", where n is a number; blanks may stand between. False when it differs.
bool scan(std::string_view text, std::string_view form, float* numbers) {
    // When only blanks are left the search gives npos, and min turns that into removing
    // everything.
    const auto skipBlanks = [&] { text.remove_prefix(std::min(text.find_first_not_of(" \t\r\n"), text.size())); };
    for (const char c : form) {
        skipBlanks();
        if (text.empty()) return false;
        if (c != 'n') {
            if (text[0] != c) return false;
            text.remove_prefix(1);
            continue;
        }
        // from_chars takes a minus sign but no plus, and it skips no blanks by itself.
        if (text[0] == '+') text.remove_prefix(1);
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), *numbers++);
        if (error != std::errc()) return false;
        text.remove_prefix(size_t(end - text.data()));
    }
    // Blanks may follow the last brace, but anything else makes the whole text invalid.
    skipBlanks();
    return text.empty();
}

// Fixed notation never writes an exponent, and even the smallest floats fit into 64 characters.
void append(std::string& out, float v) {
    char text[64];   // the shortest form that reads back the same
    out.append(text, std::to_chars(text, text + sizeof text, v, std::chars_format::fixed).ptr);
}

std::string pair(float a, float b) {
    std::string out = "{";
    append(out, a);
    out += ',';
    append(out, b);
    return out += '}';
}

}   // namespace

Vec2 parseVec2(std::string_view text) {
    float n[2];
    // The array stays uninitialised until scan fills it, so it is read only after success; a
    // half-read text yields zeros, not its first number.
    return scan(text, "{n,n}", n) ? Vec2(n[0], n[1]) : Vec2();
}

Size parseSize(std::string_view text) {
    return Size(parseVec2(text));
}

Rect parseRect(std::string_view text) {
    float n[4];
    return scan(text, "{{n,n},{n,n}}", n) ? Rect(n[0], n[1], n[2], n[3]) : Rect();
}

std::string toText(Vec2 v) {
    return pair(v.x, v.y);
}

std::string toText(Size s) {
    return pair(s.width, s.height);
}

std::string toText(const Rect& r) {
    return "{" + toText(r.origin) + "," + toText(r.size) + "}";
}

}   // namespace engine
