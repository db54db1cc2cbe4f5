#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace engine {

// Which way each character of a paragraph goes: even levels from left to right, odd ones from right to left. Higher
// ones are islands in lower ones, such as a number in an Arabic sentence. Level 0 throughout gives an empty list.
std::vector<uint8_t> directionLevels(std::u32string_view paragraph);

// As a whole: its first letter decides.
bool goesRightToLeft(std::u32string_view paragraph);

}   // namespace engine
