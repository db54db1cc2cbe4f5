#pragma once

#include "engine/math/Mat4.h"

namespace ZRP {

using engine::Mat4;
using engine::Quat;
using engine::Vec3;

// Rotation and scale without a place. Stored by columns, which are the images of the axes. Angles are radians.
struct Matrix3x3f {
    float m[9] = {1, 0, 0, 0, 1, 0, 0, 0, 1};

    Matrix3x3f() = default;
    explicit Matrix3x3f(const Mat4& from);
    static Matrix3x3f FromColumns(Vec3 x, Vec3 y, Vec3 z);
    static Matrix3x3f FromScale(Vec3 scale) { return FromColumns({scale.x, 0, 0}, {0, scale.y, 0}, {0, 0, scale.z}); }

    Vec3 Column(int i) const { return {m[3 * i], m[3 * i + 1], m[3 * i + 2]}; }
    Vec3 operator*(Vec3 v) const { return Column(0) * v.x + Column(1) * v.y + Column(2) * v.z; }
    Matrix3x3f operator*(const Matrix3x3f& o) const {
        return FromColumns(*this * o.Column(0), *this * o.Column(1), *this * o.Column(2));
    }
    Matrix3x3f& operator*=(const Matrix3x3f& o) { return *this = *this * o; }

    Mat4 ToMatrix4() const;
};

Matrix3x3f QuaternionToMatrix(const Quat& q);

// Turns z to `forward` and y as near to `up` as it gets. False, and the identity, when the two don't tell a direction.
bool LookRotationToMatrix(Vec3 forward, Vec3 up, Matrix3x3f& out);

}   // namespace ZRP
