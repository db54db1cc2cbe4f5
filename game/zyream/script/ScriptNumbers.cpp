/*
 * Writes floats as text and reads them back through to_chars and from_chars, which ignore the
 * locale, so a number written under one system language reads the same under another.
 */
#include "game/zyream/script/ScriptNumbers.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

namespace zyream {

std::string numberText(float value) {
    if (std::isnan(value)) return "nan";
    char text[64];   // the largest has 39 digits before the point
    // Sign, 39 digits, point and six decimals make 47 characters at most, so the buffer always
    // suffices.
    return {text, std::to_chars(text, text + sizeof text, value, std::chars_format::fixed, 6).ptr};
}

float readNumber(std::string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of(" \t\n\v\f\r"), text.size()));
    const bool isNegative = text.starts_with('-');
    // from_chars takes neither a plus nor "0x", so both are cut off first. A second sign, as in
    // "+-5", gives 0.
    if (isNegative || text.starts_with('+')) text.remove_prefix(1);
    if (text.starts_with('-')) return 0;
    const bool isHexadecimal = text.starts_with("0x") || text.starts_with("0X");
    if (isHexadecimal) text.remove_prefix(2);

    float value = 0;
    const auto format = isHexadecimal ? std::chars_format::hex : std::chars_format::general;
    if (std::from_chars(text.data(), text.data() + text.size(), value, format).ec != std::errc()) return 0;
    return isNegative ? -value : value;
}

int toWhole(double value) {
    using Limits = std::numeric_limits<int>;
    // The clamp must come before the cast, which is undefined for values outside int: 1e10 gives
    // 2147483647.
    return std::isnan(value) ? 0 : int(std::clamp<double>(value, Limits::min(), Limits::max()));
}

}   // namespace zyream
