/*
 * Turns numbers and lists of numbers into text or JSON and back, for the statistics that keep them
 * in the settings.
 */
#include "game/corvane_sdk/CorVaneClass/Statistics/TextTools.h"

#include "engine/base/Text.h"
#include "engine/base/Value.h"

void rt_split(const std::string& text, const std::string& separator, std::vector<std::string>& parts) {
    // Adds to what parts already holds; a caller who wants only these pieces passes an empty list.
    for (std::string& piece : engine::split(text, separator)) parts.push_back(std::move(piece));
}

int string2Int(const std::string& text) {
    return engine::Value(text).toInt();
}

std::string int2String(int value) {
    return std::to_string(value);
}

std::string rt_num2string(int64_t value, int width) {
    std::string text = std::to_string(value);
    // The zeros go behind a minus sign: -5 at width 4 becomes -005. Longer texts stay whole.
    if (int(text.size()) < width) text.insert(value < 0, size_t(width) - text.size(), '0');
    return text;
}

engine::Json numbersToJson(const std::map<int, int>& numbers) {
    engine::Json::Object object;
    for (const auto& [key, value] : numbers) object[std::to_string(key)] = value;
    return object;
}

std::map<int, int> numbersFromJson(const engine::Json& json) {
    std::map<int, int> numbers;
    for (const auto& [key, value] : json.toObject()) numbers[string2Int(key)] = value.toInt();
    return numbers;
}
