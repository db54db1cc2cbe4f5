#pragma once

#include "samples/compiler/Source.h"

#include <map>
#include <string>

namespace samples {

// Turns the table of match-3's levels into the packed pair, and those of mini-games ("miniLv0001") into a JSON file
// each. A row is a level file whose two maps are drawn; match3/match3.json tells how.
std::map<std::string, std::string> compileMatch3Levels(const Value& source);

}   // namespace samples
