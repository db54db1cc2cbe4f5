#pragma once

#include <string>

// What engine::replaceAll does, in place, and more.
namespace zyrutils {

// Goes on until no `from` is left, also of those that arise from what was put in. When `to` itself contains `from`,
// once through. Only for pairs that come to an end: "ab" to "bbaa" doesn't in "aab". Answers the text.
std::string& replace_all(std::string& text, const std::string& from, const std::string& to);

// Answers how many there were.
int replace_all_2(std::string& text, const std::string& from, const std::string& to);

}   // namespace zyrutils
