#pragma once

#include "samples/compiler/Source.h"

#include <map>
#include <string>

namespace samples {

// Turns the table of the goods-sorting levels into level files, by file name. A row tells how many shelves the level
// has, three side by side, and its numbers; what it leaves out is 0.
//
//   {"level0006": {"shelves": 9, "goodsCount": 8, "emptyCount": 9, "limitTimeSec": 360},
//    "level####": {"for": [12, 20], "like": ["level0006", "level0007"]}}
//
// The second row makes "level0012.json" to "level0020.json", which take turns at being like the levels named.
std::map<std::string, std::string> compileLevels(const Value& source);

}   // namespace samples
