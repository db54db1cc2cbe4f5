#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class EmptyPieces {
    keep,       // "a,,b," has four pieces, "" has one
    dropLast,   // three, and none
    drop,       // two, and none
};

// The pieces between the separators. An empty separator cuts nowhere.
std::vector<std::string> split(std::string_view text, std::string_view separator,
                               EmptyPieces empty = EmptyPieces::keep);

// Every `from` becomes `to`; what was put in isn't searched again.
std::string replaceAll(std::string_view text, std::string_view from, std::string_view to);

}   // namespace engine
