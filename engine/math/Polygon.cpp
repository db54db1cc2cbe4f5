/*
 * Splits a polygon into triangles by ear clipping: the corners are put in counterclockwise order,
 * then a convex corner with no other point in its triangle is cut off until two are left. Both
 * helpers rely on that order.
 */
#include "engine/math/Polygon.h"

#include <algorithm>

namespace engine {

namespace {

// Positive for a left turn at b, negative for a right turn, 0 on a straight line.
float turnOf(Vec2 a, Vec2 b, Vec2 c) {
    return (b - a).cross(c - b);
}

bool isInside(Vec2 p, Vec2 a, Vec2 b, Vec2 c) {
    return turnOf(a, b, p) >= 0 && turnOf(b, c, p) >= 0 && turnOf(c, a, p) >= 0;
}

}   // namespace

// One corner after the other is cut off that holds no other point.
std::vector<uint16_t> cutIntoTriangles(const std::vector<Vec2>& points) {
    // Twice the signed area; a negative sum means clockwise, and the indices are then laid out
    // backwards. They have 16 bits, so they can name at most 65536 points.
    float area = 0;
    for (size_t i = 0; i < points.size(); ++i) area += points[i].cross(points[(i + 1) % points.size()]);
    std::vector<uint16_t> left(points.size()), triangles;
    for (size_t i = 0; i < left.size(); ++i) left[i] = uint16_t(area >= 0 ? i : left.size() - 1 - i);

    // The square (0,0), (1,0), (1,1), (0,1) gives 3 0 1, then 1 2 3. A full round without an ear
    // ends the loop, which is what stops it on outlines that cross themselves.
    for (size_t i = 0, failures = 0; left.size() > 2 && failures <= left.size(); ++i) {
        const size_t count = left.size(), at = i % count;
        const uint16_t a = left[(at + count - 1) % count], b = left[at], c = left[(at + 1) % count];
        const bool isEar =
            turnOf(points[a], points[b], points[c]) >= 0 && std::none_of(left.begin(), left.end(), [&](uint16_t p) {
                // Compared by position, not index, so a repeated point does not block the ear it
                // touches.
                return points[p] != points[a] && points[p] != points[b] && points[p] != points[c] &&
                       isInside(points[p], points[a], points[b], points[c]);
            });
        if (!isEar) {
            ++failures;
            continue;
        }
        failures = 0;
        triangles.insert(triangles.end(), {a, b, c});
        left.erase(left.begin() + at);
    }
    return triangles;
}

}   // namespace engine
