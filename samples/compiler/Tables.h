#pragma once

#include "samples/compiler/Source.h"

#include <map>
#include <string>

namespace samples {

// Packs a table written as protocol-buffer text. Its first line names the message; `project` is the folder from
// which the schemas import each other.
//
//   # message: objectproto.Area
//   // Comments like everywhere else.
//   grids: $cells(60, 87, 96, 123)                 the floor cells from 60:87 to 96:123, those with an odd sum
//
// Bytes that hold a message are written like "customData: $bytes(taskProtoHome.SubTask){ exp: 50 }".
//
// A second line "# for: {…}" writes the table several times, as in any other source. In state machines a
// transition whose `src` is "*" leaves every state.
//
// The result holds the packed tables by name.
std::map<std::string, std::string> compileTable(const std::string& file, const std::string& project);

// Where the source of a table has this key of a map: the first line for one that comes from a "for".
Place placeOfKey(const std::string& file, const std::string& key);

}   // namespace samples
