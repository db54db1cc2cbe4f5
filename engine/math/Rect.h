/*
 * Sizes and upright rectangles, a rectangle being its lower left corner plus a size. The far edges
 * are computed from these two on each call, and the tests and unions build on the edges. Nothing
 * normalises a negative size.
 */
#pragma once

#include "engine/math/Vec.h"

#include <algorithm>
#include <string>
#include <string_view>

namespace engine {

struct Size {
    float width = 0, height = 0;

    constexpr Size() = default;
    constexpr Size(float width, float height) : width(width), height(height) {}
    // Explicit, so that a position does not turn into a size unnoticed.
    constexpr explicit Size(Vec2 v) : width(v.x), height(v.y) {}

    constexpr Size operator*(float f) const { return {width * f, height * f}; }
    constexpr Size operator/(float f) const { return {width / f, height / f}; }
    constexpr Size operator+(Size o) const { return {width + o.width, height + o.height}; }
    constexpr Size operator-(Size o) const { return {width - o.width, height - o.height}; }
    constexpr bool operator==(const Size&) const = default;
    constexpr Vec2 toVec() const { return {width, height}; }
};

struct Rect {
    Vec2 origin;
    Size size;

    constexpr Rect() = default;
    constexpr Rect(float x, float y, float width, float height) : origin(x, y), size(width, height) {}
    constexpr Rect(Vec2 origin, Size size) : origin(origin), size(size) {}

    constexpr float left() const { return origin.x; }
    // With a negative width this lies left of left(), and contains then finds no point.
    constexpr float right() const { return origin.x + size.width; }
    constexpr float bottom() const { return origin.y; }
    constexpr float top() const { return origin.y + size.height; }
    constexpr Vec2 center() const { return {origin.x + size.width / 2, origin.y + size.height / 2}; }
    constexpr bool operator==(const Rect&) const = default;

    // The edges belong to it.
    constexpr bool contains(Vec2 p) const { return p.x >= left() && p.x <= right() && p.y >= bottom() && p.y <= top(); }
    // Touching counts: boxes spanning 0 to 10 and 10 to 20 in x meet at 10.
    constexpr bool intersects(const Rect& o) const {
        return left() <= o.right() && o.left() <= right() && bottom() <= o.top() && o.bottom() <= top();
    }
    // An empty rectangle is not skipped: uniting (5,5,1,1) with a default Rect gives (0,0,6,6),
    // because the origin is drawn in.
    constexpr Rect united(const Rect& o) const {
        const Vec2 low(std::min(left(), o.left()), std::min(bottom(), o.bottom()));
        return {low, Size(std::max(right(), o.right()) - low.x, std::max(top(), o.top()) - low.y)};
    }
};

// The forms {x,y}, {w,h} and {{x,y},{w,h}}; zeros for a text that has another form.
Vec2 parseVec2(std::string_view text);
Size parseSize(std::string_view text);
Rect parseRect(std::string_view text);
std::string toText(Vec2 v);
std::string toText(Size s);
std::string toText(const Rect& r);

}   // namespace engine
