#pragma once

#include "engine/math/Vec.h"

#include <array>
#include <vector>

namespace bworld {

using Polygon = std::vector<engine::Vec2>;
using Polygons = std::vector<Polygon>;
using Cells = std::vector<engine::Vec2>;   // column and row, whole numbers

// The four outlines of a thing, measured from its anchor with y up.
enum kAssetAreaType {
    kAssetAreaClick = 0,      // where a finger hits it
    kAssetAreaBottom = 1,     // its lowest corner decides what it stands in front of
    kAssetAreaObstacle = 2,   // where nobody can walk
    kAssetAreaOverlay = 3,    // what its picture covers
};
using AssetAreas = std::array<Polygons, 4>;

}   // namespace bworld
