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
    Matrix3x3f& SetZero() { return SetScale({}); }
    Matrix3x3f& SetOrthoNormalBasis(Vec3 x, Vec3 y, Vec3 z);          // the columns
    Matrix3x3f& SetOrthoNormalBasisInverse(Vec3 x, Vec3 y, Vec3 z);   // the rows
    Matrix3x3f& SetScale(Vec3 s) { return SetOrthoNormalBasis({s.x, 0, 0}, {0, s.y, 0}, {0, 0, s.z}); }
    Matrix3x3f& SetAxisAngle(Vec3 axis, float angle);    // round an axis of length 1
    Matrix3x3f& SetFromToRotation(Vec3 from, Vec3 to);   // turns one direction of length 1 into another

    Vec3 Column(int i) const { return {m[3 * i], m[3 * i + 1], m[3 * i + 2]}; }
    Vec3 operator*(Vec3 v) const { return Column(0) * v.x + Column(1) * v.y + Column(2) * v.z; }
    Matrix3x3f operator*(const Matrix3x3f& o) const {
        return Matrix3x3f().SetOrthoNormalBasis(*this * o.Column(0), *this * o.Column(1), *this * o.Column(2));
    }
    Matrix3x3f& operator*=(const Matrix3x3f& o) { return *this = *this * o; }
    Matrix3x3f& operator*=(float s) { return Scale({s, s, s}); }
    Matrix3x3f& Scale(Vec3 s) { return *this *= Matrix3x3f().SetScale(s); }   // before all that it did so far

    float GetDeterminant() const { return Column(0).dot(Column(1).cross(Column(2))); }
    void Transpose();
    bool Invert();   // false, and all zeros, when it has flattened something
    bool InvertTranspose();
    Mat4 ToMatrix4() const;
};

Matrix3x3f QuaternionToMatrix(const Quat& q);
void GetRotMatrixNormVec(float* out, Vec3 axis, float angle);   // SetAxisAngle for nine plain floats

// Round z first, then x, then y. Back again the angles lie from 0 to a full turn; false where x looks straight up or
// down, and z has become 0.
Matrix3x3f EulerToMatrix(Vec3 angles);
bool MatrixToEuler(const Matrix3x3f& matrix, Vec3& angles);

// Turns z to `forward` and y as near to `up` as it gets. False, and the identity, when the two don't tell a direction.
bool LookRotationToMatrix(Vec3 forward, Vec3 up, Matrix3x3f& out);

}   // namespace ZRP
