#pragma once

#include "engine/math/Vec.h"

#include <functional>
#include <map>
#include <string>

namespace bworld {

using PlotParams = std::map<std::string, std::string>;

// One step of a story for one person, like "走" with a cell to walk to.
struct stPotInfo {
    std::string name;
    PlotParams params;
};

using PlotDone = std::function<void(int segment, int step)>;   // may be empty

std::string paramOf(const PlotParams& params, const std::string& key);   // "" when absent

// The cell (12, 7) is "12:7". A part without digits reads as 0, and a text without ":" gives both numbers.
std::string cellToText(engine::Vec2 cell);
engine::Vec2 cellFromText(const std::string& text);

}   // namespace bworld
