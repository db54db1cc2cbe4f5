#pragma once

#include "samples/compiler/Names.h"
#include "samples/compiler/Silhouette.h"
#include "samples/compiler/Source.h"

#include <map>
#include <string>

namespace samples {

inline constexpr const char* kObjectTable = "object_config.pb";

// Turns world.json into the home's tables of objects, of assets and of looks, by file name.
//
//   {"map": {"size": [7800, 5250], "offset": [-3560, -2025], "floor": {"top": [77, 114], "cells": [13, 12]}},
//    "things": {
//      "sofa": {"cell": [76, 103], "foot": [[0, 0], [1, -1]], "looks": ["sofa_1.png", …], "icons": […]},
//      "rug": {"cell": [74, 101], "flat": 130, "looks": ["rug.png"]}}}
//
// A cell (x, y) exists when x + y is odd; its middle is at (50 x, 25 y). The floor, on which people are drawn among the
// furniture, begins at its "top" cell and has so many to the lower right and to the lower left. With
// "focus", a lower left and an upper right corner in points, the middle of the view stays between these two.
//
// A thing either stands on its "foot", cells counted from its own on which nobody else can stand, and covers what is
// behind it. Or it is "flat": it lies on the floor or hangs on a wall, below all that stands, in the order of that
// number. With "walls" it keeps people on the floor, by barring all cells round it.
//
// The scene "obj_NAME" shows a thing, with a sequence for each look: "样式1", "样式2", "样式3". In their pictures the
// middle of the thing's cell lies at half the width, 100 above the lower edge; their outline is where a finger hits it.
// A thing with "icons", one for each look, is worn at first, as the first look shows it. Once a story has restored it,
// the player may choose.
std::map<std::string, std::string> compileWorld(const Value& source, const Names& names,
                                                const Silhouettes& silhouettes);

}   // namespace samples
