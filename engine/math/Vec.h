/*
 * Small value types for two, three and four floats, with the arithmetic the other math types build
 * on, and conversions between degrees and radians. Operators return new values, and the compound
 * ones go through the plain ones. Equality is exact, with no tolerance.
 */
#pragma once

#include <cmath>

namespace engine {

// Points and directions; y goes up, lengths are in points.
struct Vec2 {
    float x = 0, y = 0;

    constexpr Vec2() = default;
    constexpr Vec2(float x, float y) : x(x), y(y) {}

    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
    // The divisor is not checked; 0 gives infinite or NaN components.
    constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    constexpr Vec2& operator*=(float f) { return *this = *this * f; }
    constexpr bool operator==(const Vec2&) const = default;

    float length() const { return std::sqrt(x * x + y * y); }
    // Enough for comparing lengths, and without the root it can be used in constant expressions.
    constexpr float lengthSquared() const { return x * x + y * y; }
    float distance(Vec2 o) const { return (*this - o).length(); }
    constexpr float dot(Vec2 o) const { return x * o.x + y * o.y; }
    // Positive when o lies counterclockwise from this vector, 0 when they are parallel; its size
    // is the area of the parallelogram they span. Swapping the two flips the sign.
    constexpr float cross(Vec2 o) const { return x * o.y - y * o.x; }
    // t is not clamped: 0 gives this point, 0.5 the middle, and 2 lands as far beyond o as o is
    // from here.
    constexpr Vec2 lerp(Vec2 o, float t) const { return *this + (o - *this) * t; }
    // Between -π and π; the zero vector gives 0.
    float angle() const { return std::atan2(y, x); }   // radians, counterclockwise from the right
    // (0,0) stays (0,0).
    Vec2 normalized() const {
        const float l = length();
        return l > 0 ? *this / l : *this;
    }
    // Counterclockwise by radians, round the origin.
    Vec2 rotated(float radians) const {
        // Both are taken before use, so one call costs one sine and one cosine. (1,0) turned by
        // π/2 becomes (0,1), up to rounding.
        const float c = std::cos(radians), s = std::sin(radians);
        return {x * c - y * s, x * s + y * c};
    }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    constexpr Vec3() = default;
    constexpr Vec3(float x, float y, float z) : x(x), y(y), z(z) {}
    // Explicit, and z is 0 unless given, which places the point in the plane of the 2D content.
    constexpr explicit Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}

    constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vec3 operator-() const { return {-x, -y, -z}; }
    constexpr Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
    constexpr Vec3& operator+=(Vec3 o) { return *this = *this + o; }
    constexpr Vec3& operator-=(Vec3 o) { return *this = *this - o; }
    constexpr Vec3& operator*=(float f) { return *this = *this * f; }
    constexpr bool operator==(const Vec3&) const = default;

    float length() const { return std::sqrt(dot(*this)); }
    constexpr float lengthSquared() const { return dot(*this); }
    constexpr float dot(Vec3 o) const { return x * o.x + y * o.y + z * o.z; }
    // At right angles to both, in right-handed order: x cross y gives z. Mat4::decompose uses this
    // to detect mirroring.
    constexpr Vec3 cross(Vec3 o) const { return {y * o.z - z * o.y, z * o.x - x * o.z, x * o.y - y * o.x}; }
    constexpr Vec3 lerp(Vec3 o, float t) const { return *this + (o - *this) * t; }
    // A zero vector is returned unchanged, so Quat::about can take one without dividing by 0.
    Vec3 normalized() const {
        const float l = length();
        return l > 0 ? *this / l : *this;
    }
    constexpr Vec2 xy() const { return {x, y}; }
};

// Unlike a homogeneous point, w starts at 0 here, not 1.
struct Vec4 {
    float x = 0, y = 0, z = 0, w = 0;

    constexpr Vec4() = default;
    constexpr Vec4(float x, float y, float z, float w) : x(x), y(y), z(z), w(w) {}
    constexpr bool operator==(const Vec4&) const = default;
};

inline constexpr float kPi = 3.14159265358979f;
// The factor is a constant expression, so each call is one multiplication; 90 gives about 1.5708.
constexpr float toRadians(float degrees) {
    return degrees * (kPi / 180);
}
constexpr float toDegrees(float radians) {
    return radians * (180 / kPi);
}

}   // namespace engine
