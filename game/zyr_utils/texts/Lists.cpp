/*
 * Cuts separated text into strings or numbers, with engine::split doing the cutting.
 */
#include "game/zyr_utils/texts/Lists.h"

#include "engine/base/Text.h"
#include "engine/base/Value.h"

namespace zyrutils {

void splitString(const std::string& source, std::vector<std::string>& out, const std::string& separator) {
    // With "," as separator, "a,b," gives two pieces here but three in parseAsStringList().
    for (std::string& piece : engine::split(source, separator, engine::EmptyPieces::dropLast))
        out.push_back(std::move(piece));
}

std::vector<std::string> parseAsStringList(const std::string& text) {
    return engine::split(text, ",");
}

std::list<float> parseAsFloatList(const std::string& text) {
    std::list<float> numbers;
    // An empty piece keeps its place as 0, so positions match the text: "1,,3" gives 1, 0, 3.
    for (const std::string& piece : parseAsStringList(text)) numbers.push_back(engine::Value(piece).toFloat());
    return numbers;
}

std::vector<int> parseAsIntList(const std::string& text) {
    std::vector<int> numbers;
    for (const std::string& piece : parseAsStringList(text)) numbers.push_back(engine::Value(piece).toInt());
    return numbers;
}

}   // namespace zyrutils
