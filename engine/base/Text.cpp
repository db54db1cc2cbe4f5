/*
 * Splits texts and replaces parts by cutting the view's front off after each match.
 */
#include "engine/base/Text.h"

namespace engine {

std::vector<std::string> split(std::string_view text, std::string_view separator, EmptyPieces empty) {
    std::vector<std::string> pieces;
    // An empty separator finds nothing. "a,,b," gives a, "", b, "" with keep and a, b with drop.
    for (size_t end; !separator.empty() && (end = text.find(separator)) != text.npos;) {
        if (end > 0 || empty != EmptyPieces::drop) pieces.emplace_back(text.substr(0, end));
        text.remove_prefix(end + separator.size());
    }
    if (!text.empty() || empty == EmptyPieces::keep) pieces.emplace_back(text);
    return pieces;
}

std::string replaceAll(std::string_view text, std::string_view from, std::string_view to) {
    std::string result;
    // Inserted text isn't searched again: "aaa" with aa to b gives "ba".
    for (size_t end; !from.empty() && (end = text.find(from)) != text.npos;) {
        result.append(text.substr(0, end)).append(to);
        text.remove_prefix(end + from.size());
    }
    return result.append(text);
}

}   // namespace engine
