#pragma once

#include <sstream>
#include <string>
#include <vector>

// Numbers and lists as the ads' reports and stored values write them.
namespace ad {

std::string formatted(const char* format, ...) __attribute__((format(printf, 1, 2)));

// Its leading number or its first word; 0 or "" when it has none.
template <class T> T string_to_type(const std::string& text) {
    T value{};
    std::istringstream(text) >> value;
    return value;
}

// A separator at the end begins no piece.
template <class T> std::vector<T> string2Vector(const std::string& text, char separator) {
    std::vector<T> list;
    std::istringstream pieces(text);
    for (std::string piece; std::getline(pieces, piece, separator);) list.push_back(string_to_type<T>(piece));
    return list;
}

// Floats have six significant digits.
template <class T> std::string vector2StringNoParen(const std::vector<T>& list, char separator) {
    std::ostringstream text;
    for (size_t i = 0; i < list.size(); ++i) {
        if (i) text << separator;
        text << list[i];
    }
    return text.str();
}

template <class T> std::string vector2String(const std::vector<T>& list) {
    return '[' + vector2StringNoParen(list, ',') + ']';
}

}   // namespace ad
