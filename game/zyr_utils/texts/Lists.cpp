#include "game/zyr_utils/texts/Lists.h"

#include "engine/base/Value.h"

namespace zyrutils {

void splitString(const std::string& source, std::vector<std::string>& out, const std::string& separator) {
    size_t begin = 0;
    for (size_t end; !separator.empty() && (end = source.find(separator, begin)) != std::string::npos;
         begin = end + separator.size())
        out.push_back(source.substr(begin, end - begin));
    if (begin < source.size()) out.push_back(source.substr(begin));
}

std::vector<std::string> parseAsStringList(const std::string& text) {
    std::vector<std::string> pieces;
    splitString(text, pieces, ",");
    if (text.empty() || text.ends_with(',')) pieces.emplace_back();
    return pieces;
}

std::list<float> parseAsFloatList(const std::string& text) {
    std::list<float> numbers;
    for (const std::string& piece : parseAsStringList(text)) numbers.push_back(engine::Value(piece).toFloat());
    return numbers;
}

std::vector<int> parseAsIntList(const std::string& text) {
    std::vector<int> numbers;
    for (const std::string& piece : parseAsStringList(text)) numbers.push_back(engine::Value(piece).toInt());
    return numbers;
}

}   // namespace zyrutils
