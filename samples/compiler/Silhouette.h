#pragma once

#include "samples/compiler/Modules.h"

#include <compare>
#include <functional>
#include <vector>

namespace samples {

class Picture;

struct Point {
    int x = 0, y = 0;
    auto operator<=>(const Point&) const = default;
};
using Outline = std::vector<Point>;

// The rough form of a picture, from its lower left corner with y up.
struct Silhouette {
    int width = 0, height = 0;
    Outline outline;   // a string pulled tight round all that is solid; soft shadows lie outside
};
Silhouette silhouetteOf(const Picture& picture);

// Of the frames that the modules draw, by name. Each is drawn once, when it is first asked for.
using Silhouettes = std::function<Silhouette(const Value& frame)>;
Silhouettes silhouettesOf(const Modules& modules);

// Counterclockwise, without corners that lie on an edge.
Outline convexHull(std::vector<Point> points);
bool isInside(Point point, const Outline& hull);   // its edge too

}   // namespace samples
