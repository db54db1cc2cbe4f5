#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace robot {

// One line of a script: `tap startBtn`, `see "Level 3"`. Quotes hold a word with blanks together.
struct Line {
    int number;
    std::string text;
    std::vector<std::string> words;
};

// The steps of a script, without empty lines and remarks (#).
std::vector<Line> parseScript(std::string_view text);

}   // namespace robot
