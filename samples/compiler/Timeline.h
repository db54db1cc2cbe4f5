#pragma once

#include "samples/compiler/PropertyValue.h"
#include "samples/compiler/SceneNodes.h"

#include <map>
#include <set>
#include <string>

namespace samples {

// Which properties of which nodes a scene's "sequences" animate.
std::map<std::string, std::set<std::string>> animatedProperties(const Value& sequences);

// Adds the sequences to the file and their tracks to its nodes.
//
//   "in": {"length": 0.3, "box.scale": [[0, [0.6, 0.6], "backOut"], [0.3, [1, 1]]],
//          "calls": [[0.2, "onCallFunc"]], "sounds": [[0, "Play_open", "sample"]]}
//
// An easing shapes the way to the next key.
void addSequences(ZyreamInfo::ZyrFile& file, const Value& sequences, const SceneNodes& nodes, const Names& names,
                  PropertyValues& values, TextCache& texts);

}   // namespace samples
