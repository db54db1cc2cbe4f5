#pragma once

#include "engine/base/Json.h"

#include <string>
#include <vector>

// The tables of lessons and their triggers: {"main_sheet": {any name: a row, ...}}.
namespace m3::sheet {

// Of NAME.json, or of its variant for the level type; in the byte order of their names. None for a file that can't be
// read.
std::vector<engine::Json> rows(const std::string& name);

int number(const std::string& text);   // what it begins with, else 0
std::vector<int> numbers(const engine::Json& text, const std::string& separator);
inline bool flag(const engine::Json& value) {
    return value.toInt() == 1;
}

}   // namespace m3::sheet
