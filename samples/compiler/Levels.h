#pragma once

#include "samples/compiler/Source.h"

#include <map>
#include <string>

namespace samples {

// Turns the table of the goods-sorting levels into level files, by file name. An entry draws the level's shelves, row
// by row from the top, and tells its numbers; what it leaves out is 0.
//
//   {"level0006": {"shelves": ["3 3", "45", "<"], "goodsCount": 8, "emptyCount": 9, "limitTimeSec": 360},
//    "level####": {"for": [12, 20], "like": ["level0006", "level0007"]}}
//
// A shelf is written as the number of its slots, 1, 3, 4 or 5, and a space leaves room for one of three. A conveyor, <
// or > by its way, has its row for itself. The second entry makes "level0012.json" to "level0020.json", which take
// turns at being like the levels named.
std::map<std::string, std::string> compileLevels(const Value& source);

}   // namespace samples
