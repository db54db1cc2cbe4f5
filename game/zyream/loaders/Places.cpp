/*
 * Turns the lengths and positions of scene files into absolute ones, by first converting each axis
 * from its unit and then measuring from the chosen corner of the container.
 */
#include "game/zyream/loaders/Places.h"

#include "game/zyream/reader/ZYRReader.h"

#include <cmath>

namespace zyream {

namespace {

float lengthIn(int unit, float value, float container) {
    switch (unit) {
    case 0:
    case 1: return value * ZYRReader::getResolutionScale();
    // 25 percent of a container 400 long gives 100.
    case 2: return value * container / 100;
    default: return 0;
    }
}

// Corner 2 with point (10, 20) in a container of 100 by 50 gives (90, 30). Other numbers than 1 to
// 3 leave the point alone.
engine::Vec2 fromCorner(int corner, engine::Vec2 point, engine::Size container) {
    if (corner == 2 || corner == 3) point.x = container.width - point.x;
    if (corner == 1 || corner == 2) point.y = container.height - point.y;
    return point;
}

}   // namespace

engine::Vec2 getAbsolutePosition(engine::Vec2 point, int corner, int xUnit, int yUnit, engine::Size container) {
    return fromCorner(corner, {lengthIn(xUnit, point.x, container.width), lengthIn(yUnit, point.y, container.height)},
                      container);
}

engine::Size getAbsoluteSize(engine::Size size, int widthUnit, int heightUnit, engine::Size container) {
    const auto length = [](int unit, float value, float whole) {
        // The margin is scaled before it is subtracted: 10 in a length of 300 at scale 2 leaves
        // 280.
        return unit == 3 || unit == 4 ? whole - lengthIn(0, value, whole) : lengthIn(unit, value, whole);
    };
    return {length(widthUnit, size.width, container.width), length(heightUnit, size.height, container.height)};
}

engine::Vec2 getAbsolutePosition(engine::Vec2 point, int positionType, engine::Size container) {
    switch (positionType) {
    case 0:
    case 1:
    case 2:
    case 3: return fromCorner(positionType, point, container);
    // trunc cuts towards zero: 31.25 becomes 31 and -31.25 becomes -31.
    case 4: return {std::trunc(point.x * container.width / 100), std::trunc(point.y * container.height / 100)};
    case 5: return point * ZYRReader::getResolutionScale();
    default: return {};
    }
}

}   // namespace zyream
