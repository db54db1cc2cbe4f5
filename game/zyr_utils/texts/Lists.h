#pragma once

#include <list>
#include <string>
#include <vector>

namespace zyrutils {

// Appends the pieces of `source` to `out`. Empty pieces count, but not one behind the last separator.
void splitString(const std::string& source, std::vector<std::string>& out, const std::string& separator);

// What stands between the commas, empty pieces too. A piece that begins with no number reads as 0.
std::list<float> parseAsFloatList(const std::string& text);
std::vector<std::string> parseAsStringList(const std::string& text);
std::vector<int> parseAsIntList(const std::string& text);

}   // namespace zyrutils
