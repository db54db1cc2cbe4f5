#pragma once

#include "engine/math/Rect.h"
#include "engine/math/Vec.h"

namespace engine {

struct Mat4;

// A turn in space.
struct Quat {
    float x = 0, y = 0, z = 0, w = 1;

    constexpr Quat() = default;
    constexpr Quat(float x, float y, float z, float w) : x(x), y(y), z(z), w(w) {}
    static Quat about(Vec3 axis, float radians);

    Quat operator*(const Quat& o) const;   // first o, then this
    constexpr Quat conjugate() const { return {-x, -y, -z, w}; }
    Vec3 rotate(Vec3 v) const;
    Mat4 toMatrix() const;
    constexpr bool operator==(const Quat&) const = default;
};

// 16 floats, column by column: m[12], m[13], m[14] move.
struct Mat4 {
    float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    static Mat4 translation(Vec3 by);
    static Mat4 scaling(Vec3 by);
    static Mat4 rotation(const Quat& turn) { return turn.toMatrix(); }
    static Mat4 fromParts(Vec3 translation, const Quat& rotation, Vec3 scale);
    static Mat4 perspective(float verticalDegrees, float aspect, float near, float far);
    // A box round the middle of the view.
    static Mat4 orthographic(float width, float height, float near, float far);

    Mat4 operator*(const Mat4& o) const;     // first o, then this
    Mat4 affineTimes(const Mat4& o) const;   // the same, when both last rows are 0 0 0 1
    Mat4 inverse() const;                    // the identity when there is none
    Vec3 transformPoint(Vec3 p) const;
    Vec2 transformPoint(Vec2 p) const { return {m[0] * p.x + m[4] * p.y + m[12], m[1] * p.x + m[5] * p.y + m[13]}; }
    Vec3 transformDirection(Vec3 d) const;
    // The upright box round the transformed rectangle.
    Rect transformBox(const Rect& r) const;

    // A scale of 0 gives the identity rotation, never NaN. Null parts are skipped.
    void decompose(Vec3* scale, Quat* rotation, Vec3* translation) const;

    bool operator==(const Mat4& o) const;
};

}   // namespace engine
