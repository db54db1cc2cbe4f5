#pragma once

#include "engine/math/Vec.h"

#include <string>
#include <vector>

namespace zyrutils {

class MapRhombusGrid;

bool isPointOnLine(engine::Vec2 point, engine::Vec2 a, engine::Vec2 b);
bool isPointInPolygon(engine::Vec2 point, const std::vector<engine::Vec2>& polygon);   // its outline too

// The floor cells that a polygon touches, measured from `origin`. Without `fullCell` only the inner part of a cell
// counts, so that grazing a corner doesn't block it. What lies beyond the floor's edge has no cells.
std::vector<engine::Vec2> getRhombusGridFromPolygon(engine::Vec2 origin, std::vector<engine::Vec2> polygon,
                                                    const MapRhombusGrid* grid, bool fullCell);

// All are shares of the distance between start and end.
struct BezierParams {
    float sideFactor = 0;    // by which the second control point lies beside the line
    float backFactor = 0;    // by which the first one lies behind the start
    float alongFactor = 0;   // at which the second one lies along the line
};
struct BezierConfig {
    engine::Vec2 end;
    int controlCount = 2;
    engine::Vec2 control1, control2;
};
// The curve of things that draw back before they fly. Any `kind` but "Subsidence" leaves the control points at (0,0).
BezierConfig calBezierConfig(engine::Vec2 start, engine::Vec2 end, const std::string& kind, const BezierParams* params);

}   // namespace zyrutils
