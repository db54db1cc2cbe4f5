#include "game/zparticle/data/Matrix3x3f.h"

#include <algorithm>

namespace ZRP {

Matrix3x3f::Matrix3x3f(const Mat4& from) {
    for (int column = 0; column < 3; ++column) std::copy_n(from.m + 4 * column, 3, m + 3 * column);
}

Matrix3x3f Matrix3x3f::FromColumns(Vec3 x, Vec3 y, Vec3 z) {
    Matrix3x3f r;
    float* to = r.m;
    for (const Vec3 column : {x, y, z})
        for (const float v : {column.x, column.y, column.z}) *to++ = v;
    return r;
}

Mat4 Matrix3x3f::ToMatrix4() const {
    Mat4 r;
    for (int column = 0; column < 3; ++column) std::copy_n(m + 3 * column, 3, r.m + 4 * column);
    return r;
}

Matrix3x3f QuaternionToMatrix(const Quat& q) {
    return Matrix3x3f(q.toMatrix());
}

bool LookRotationToMatrix(Vec3 forward, Vec3 up, Matrix3x3f& out) {
    constexpr float kNothing = 1e-5f;
    out = {};
    if (!(forward.length() >= kNothing)) return false;
    const Vec3 front = forward.normalized(), right = up.cross(front);
    if (!(right.length() >= kNothing)) return false;
    out = Matrix3x3f::FromColumns(right.normalized(), front.cross(right.normalized()), front);
    return true;
}

}   // namespace ZRP
