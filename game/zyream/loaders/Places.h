#pragma once

#include "engine/math/Rect.h"

// How scene files measure. Every number is multiplied by the reader's resolution scale, percentages excepted.
namespace zyream {

// Units: 0 and 1 points, 2 percent of the container; others give 0.
// Corners of the container: 0 lower left, 1 upper left, 2 upper right, 3 lower right.
engine::Vec2 getAbsolutePosition(engine::Vec2 point, int corner, int xUnit, int yUnit, engine::Size container);

// Units: as above, and 3 and 4: the container's length minus the value.
engine::Size getAbsoluteSize(engine::Size size, int widthUnit, int heightUnit, engine::Size container);

// The older form, without units. Types 0 to 3 are the corners, 4 percent, cut to whole points; 5 scaled points.
engine::Vec2 getAbsolutePosition(engine::Vec2 point, int positionType, engine::Size container);

}   // namespace zyream
