#pragma once

#include <algorithm>

namespace bworld {

// The z of a block whose lowest corner lies so many cells of the floor from the bottom cell of its area: what is nearer
// to the viewer covers what is behind it, and in one row the right covers the left. The object table holds this number
// for each block as it first stands; the game works it out anew when one moves.
inline int drawingOrder(int areaZ, int layerEnd, float columns, float rows) {
    constexpr float kRow = 1000, kColumn = 10, kFarthest = 1e9f;
    return areaZ + layerEnd + int(std::clamp(kColumn * columns - kRow * (rows + 1), -kFarthest, kFarthest));
}

}   // namespace bworld
