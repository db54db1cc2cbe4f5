#pragma once

#include "engine/base/Json.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

// Lists of numbers in texts, as the reports' stored values hold them.

// The pieces between the separators, the last one too; an empty text is one empty piece.
void rt_split(const std::string& text, const std::string& separator, std::vector<std::string>& parts);

int string2Int(const std::string& text);   // its leading digits, else 0
std::string int2String(int value);
std::string rt_num2string(int64_t value, int width);   // with zeros in front, up to that many characters

// Numbers by number, such as the seconds of each day: a JSON object whose names are numbers.
engine::Json numbersToJson(const std::map<int, int>& numbers);
std::map<int, int> numbersFromJson(const engine::Json& json);   // none for anything else
