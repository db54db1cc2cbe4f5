#pragma once

#include <string>
#include <string_view>

// Numbers as scripts write and read them, whatever the language of the system.
namespace zyream {

// 1.5 is "1.500000".
std::string numberText(float value);

// The number that the text begins with, blanks aside: decimal, hexadecimal, "inf" or "nan". Else 0, as for what is too
// big or too small.
float readNumber(std::string_view text);

// Cut toward zero. What doesn't fit becomes the nearest that does.
int toWhole(double value);

}   // namespace zyream
