#include "game/zparticle/data/Matrix3x3f.h"

#include <algorithm>
#include <cmath>

namespace ZRP {

Matrix3x3f::Matrix3x3f(const Mat4& from) {
    for (int column = 0; column < 3; ++column) std::copy_n(from.m + 4 * column, 3, m + 3 * column);
}

Matrix3x3f& Matrix3x3f::SetOrthoNormalBasis(Vec3 x, Vec3 y, Vec3 z) {
    float* to = m;
    for (const Vec3 column : {x, y, z})
        for (const float v : {column.x, column.y, column.z}) *to++ = v;
    return *this;
}

Matrix3x3f& Matrix3x3f::SetOrthoNormalBasisInverse(Vec3 x, Vec3 y, Vec3 z) {
    SetOrthoNormalBasis(x, y, z).Transpose();
    return *this;
}

Matrix3x3f& Matrix3x3f::SetAxisAngle(Vec3 axis, float angle) {
    const float c = std::cos(angle), s = std::sin(angle);
    const auto turned = [&](Vec3 v) { return v * c + axis.cross(v) * s + axis * (axis.dot(v) * (1 - c)); };
    return SetOrthoNormalBasis(turned({1, 0, 0}), turned({0, 1, 0}), turned({0, 0, 1}));
}

Matrix3x3f& Matrix3x3f::SetFromToRotation(Vec3 from, Vec3 to) {
    constexpr float kSame = 0.999999f;
    const float cosine = from.dot(to);
    if (cosine > kSame) return *this = {};
    Vec3 axis = from.cross(to);
    // Half a turn, round anything that stands on the direction.
    if (cosine < -kSame) axis = from.cross(std::abs(from.x) < 0.5f ? Vec3(1, 0, 0) : Vec3(0, 1, 0));
    return SetAxisAngle(axis.normalized(), std::acos(std::max(cosine, -1.f)));
}

void Matrix3x3f::Transpose() {
    std::swap(m[1], m[3]);
    std::swap(m[2], m[6]);
    std::swap(m[5], m[7]);
}

bool Matrix3x3f::Invert() {
    const float determinant = GetDeterminant();
    const bool hasInverse = std::abs(determinant) > 1e-5f;
    const float share = hasInverse ? 1 / determinant : 0;
    const Vec3 x = Column(0), y = Column(1), z = Column(2);
    SetOrthoNormalBasisInverse(y.cross(z) * share, z.cross(x) * share, x.cross(y) * share);
    return hasInverse;
}

bool Matrix3x3f::InvertTranspose() {
    const bool hasInverse = Invert();
    Transpose();
    return hasInverse;
}

Mat4 Matrix3x3f::ToMatrix4() const {
    Mat4 r;
    for (int column = 0; column < 3; ++column) std::copy_n(m + 3 * column, 3, r.m + 4 * column);
    return r;
}

Matrix3x3f QuaternionToMatrix(const Quat& q) {
    return Matrix3x3f(q.toMatrix());
}

void GetRotMatrixNormVec(float* out, Vec3 axis, float angle) {
    std::ranges::copy(Matrix3x3f().SetAxisAngle(axis, angle).m, out);
}

Matrix3x3f EulerToMatrix(Vec3 angles) {
    return Matrix3x3f().SetAxisAngle({0, 1, 0}, angles.y) * Matrix3x3f().SetAxisAngle({1, 0, 0}, angles.x) *
           Matrix3x3f().SetAxisAngle({0, 0, 1}, angles.z);
}

bool MatrixToEuler(const Matrix3x3f& matrix, Vec3& angles) {
    constexpr float kStraight = 0.999f, kTurn = 2 * engine::kPi;
    const float* m = matrix.m;
    const float up = -m[7];
    const auto whole = [](float angle) { return angle < -1e-4f ? angle + kTurn : angle; };
    if (std::abs(up) < kStraight) {
        angles = {whole(std::asin(up)), whole(std::atan2(m[6], m[8])), whole(std::atan2(m[1], m[4]))};
        return true;
    }
    angles = up > 0 ? Vec3(kTurn / 4, whole(std::atan2(m[3], m[0])), 0)
                    : Vec3(kTurn * 3 / 4, whole(std::atan2(-m[3], m[0])), 0);
    return false;
}

bool LookRotationToMatrix(Vec3 forward, Vec3 up, Matrix3x3f& out) {
    constexpr float kNothing = 1e-5f;
    out = {};
    if (!(forward.length() >= kNothing)) return false;
    const Vec3 front = forward.normalized(), right = up.cross(front);
    if (!(right.length() >= kNothing)) return false;
    out.SetOrthoNormalBasis(right.normalized(), front.cross(right.normalized()), front);
    return true;
}

}   // namespace ZRP
