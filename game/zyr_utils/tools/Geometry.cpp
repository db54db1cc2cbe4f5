/*
 * Tests points and polygons against each other, finds the floor cells that a polygon touches and
 * places the control points of a flight curve. For the cells, a box around the polygon narrows the
 * search, then doTouch() compares each candidate's shape with it. Points on an outline count as
 * inside, which the touch test relies on.
 */
#include "game/zyr_utils/tools/Geometry.h"

#include "game/zyr_utils/floor/MapRhombusGrid.h"

#include <algorithm>
#include <cmath>

namespace zyrutils {

using engine::Vec2;
using Polygon = std::vector<Vec2>;

namespace {

// Parallel ones never cross.
bool doCross(Vec2 a, Vec2 b, Vec2 p, Vec2 q) {
    const float d = (b.y - a.y) * (q.x - p.x) - (b.x - a.x) * (q.y - p.y);
    if (d == 0) return false;
    // s and t tell how far along a-b and p-q the crossing lies, 0 at the first end and 1 at the
    // second, so both must be in that range.
    const float s = ((a.y - p.y) * (q.x - p.x) - (a.x - p.x) * (q.y - p.y)) / -d;
    const float t = ((b.x - a.x) * (p.y - a.y) - (b.y - a.y) * (p.x - a.x)) / d;
    return s >= 0 && s <= 1 && t >= 0 && t <= 1;
}

bool doTouch(const Polygon& a, const Polygon& b) {
    // The corner tests catch a polygon that lies wholly within the other, and parallel edges that
    // overlap. The edge test below catches shapes that cross like a plus, with no corner inside.
    if (std::ranges::any_of(a, [&](Vec2 point) { return isPointInPolygon(point, b); })) return true;
    if (std::ranges::any_of(b, [&](Vec2 point) { return isPointInPolygon(point, a); })) return true;
    for (size_t i = 0; i < a.size(); ++i) {
        for (size_t k = 0; k < b.size(); ++k) {
            if (doCross(a[i], a[(i + 1) % a.size()], b[k], b[(k + 1) % b.size()])) return true;
        }
    }
    return false;
}

// The eight corners of a cell's inner part.
Polygon innerPart(Vec2 center, engine::Size size) {
    // Half as wide and high as the cell: 80 by 40 gives corners at (10,10) and (20,5) from the
    // center, and their mirror images.
    const float x = size.width / 8, y = size.height / 8;
    Polygon corners{{-x, 2 * y}, {x, 2 * y},   {2 * x, y},   {2 * x, -y},
                    {x, -2 * y}, {-x, -2 * y}, {-2 * x, -y}, {-2 * x, y}};
    for (Vec2& corner : corners) corner += center;
    return corners;
}

}   // namespace

bool isPointOnLine(Vec2 point, Vec2 a, Vec2 b) {
    const auto [left, right] = std::minmax(a.x, b.x);
    const auto [bottom, top] = std::minmax(a.y, b.y);
    // Keeps to the segment itself; the product below would also accept points on its extension.
    if (point.x < left || point.x > right || point.y < bottom || point.y > top) return false;
    return std::fabs(double((b.x - a.x) * (point.y - a.y) - (b.y - a.y) * (point.x - a.x))) < 1e-5;
}

bool isPointInPolygon(Vec2 point, const Polygon& polygon) {
    bool isInside = false;
    for (size_t i = 0; i < polygon.size(); ++i) {
        const Vec2 to = polygon[i], from = polygon[i > 0 ? i - 1 : polygon.size() - 1];
        if (isPointOnLine(point, from, to)) return true;
        // Counts the edges crossed to the right of the point; an odd count means inside. One end
        // must be above and the other not, so an outline passing through a corner at the point's
        // height counts once, and level edges never divide by zero.
        if ((to.y > point.y) != (from.y > point.y) &&
            point.x < to.x + (from.x - to.x) * (point.y - to.y) / (from.y - to.y))
            isInside = !isInside;
    }
    return isInside;
}

Polygon getRhombusGridFromPolygon(Vec2 origin, Polygon polygon, const MapRhombusGrid* grid, bool fullCell) {
    Polygon cells;
    for (Vec2& point : polygon) point = point - origin;
    const auto isNoPlace = [](Vec2 point) { return !std::isfinite(point.x) || !std::isfinite(point.y); };
    if (!grid || polygon.empty() || std::ranges::any_of(polygon, isNoPlace)) return cells;

    const auto [left, right] = std::ranges::minmax(polygon, {}, &Vec2::x);
    const auto [bottom, top] = std::ranges::minmax(polygon, {}, &Vec2::y);
    const Vec2 low = grid->getGridPosition({std::trunc(left.x), std::trunc(bottom.y)});
    const Vec2 high = grid->getGridPosition({std::trunc(right.x), std::trunc(top.y)});
    const Vec2 last = grid->getLastCell();
    if (low.x - 1 > last.x || low.y - 1 > last.y) return cells;
    // The box grows by one cell on each side but stays within the floor; doTouch() sorts out what
    // is too much.
    for (int x = int(std::max(low.x - 1, 0.f)); float(x) <= std::min(high.x + 1, last.x); ++x) {
        for (int y = int(std::max(low.y - 1, 0.f)); float(y) <= std::min(high.y + 1, last.y); ++y) {
            // Takes cells with an odd sum, such as (0,1) and (1,0), but not (1,1).
            if ((x + y) % 2 == 0) continue;
            const Vec2 cell{float(x), float(y)};
            const Polygon shape =
                fullCell ? grid->getGridPointsAt(cell) : innerPart(grid->getGridCenter(cell), grid->getGridSize());
            if (doTouch(shape, polygon)) cells.push_back(cell);
        }
    }
    return cells;
}

BezierConfig calBezierConfig(Vec2 start, Vec2 end, const std::string& kind, const BezierParams* params) {
    BezierConfig config{.end = end};
    const Vec2 way = end - start;
    const float distance = way.length();
    // Equal points give no direction and would divide by zero below.
    if (kind != "Subsidence" || !params || distance == 0) return config;
    const Vec2 ahead = way / distance;
    // Always to the same side on the screen, whichever way it flies.
    const float signX = start.x < end.x ? 1.f : -1.f, signY = start.y < end.y ? 1.f : -1.f;
    const Vec2 side{std::fabs(ahead.y) * signX, -std::fabs(ahead.x) * signY};
    // From (0,0) to (100,0) with back 0.2, along 0.5 and side 0.3, control1 is (-20,0) and
    // control2 is (50,30).
    config.control1 = start - ahead * (distance * params->backFactor);
    config.control2 = start + way * params->alongFactor + side * (distance * params->sideFactor);
    return config;
}

}   // namespace zyrutils
