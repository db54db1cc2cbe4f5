/*
 * Builds, combines, inverts and takes apart 4 × 4 matrices stored column by column, along with the
 * quaternions that stand for their rotations. Vectors are columns, so the right-hand factor of a
 * product acts first. fromParts scales, then turns, then moves, and decompose reads the same three
 * parts back out of the columns. The quaternion formulas expect unit length and do not restore it,
 * so long chains of products can drift.
 */
#include "engine/math/Mat4.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace engine {

// The half angle appears because rotate applies the quaternion twice over: 90° about z gives (0,
// 0, 0.707, 0.707). A zero axis leaves x, y and z at 0, which rotate and toMatrix both treat as no
// turn.
Quat Quat::about(Vec3 axis, float radians) {
    const Vec3 v = axis.normalized() * std::sin(radians / 2);
    return {v.x, v.y, v.z, std::cos(radians / 2)};
}

Quat Quat::operator*(const Quat& o) const {
    return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y - x * o.z + y * o.w + z * o.x,
            w * o.z + x * o.y - y * o.x + z * o.w, w * o.w - x * o.x - y * o.y - z * o.z};
}

// Expands q·v·q⁻¹ into two cross products, which holds for a unit quaternion only. With 90° about
// z and v = (1,0,0), t is (0,1.414,0), t * w adds (0,1,0) and the last term adds (-1,0,0), giving
// (0,1,0).
Vec3 Quat::rotate(Vec3 v) const {
    const Vec3 axis(x, y, z);
    const Vec3 t = axis.cross(v) * 2;
    return v + t * w + axis.cross(t);
}

// Each column is the image of one axis. The entries not written here keep their identity values,
// so the result has no translation and a last row of 0 0 0 1.
Mat4 Quat::toMatrix() const {
    Mat4 r;
    r.m[0] = 1 - 2 * (y * y + z * z);
    r.m[1] = 2 * (x * y + w * z);
    r.m[2] = 2 * (x * z - w * y);
    r.m[4] = 2 * (x * y - w * z);
    r.m[5] = 1 - 2 * (x * x + z * z);
    r.m[6] = 2 * (y * z + w * x);
    r.m[8] = 2 * (x * z + w * y);
    r.m[9] = 2 * (y * z - w * x);
    r.m[10] = 1 - 2 * (x * x + y * y);
    return r;
}

Mat4 Mat4::translation(Vec3 by) {
    Mat4 r;
    r.m[12] = by.x;
    r.m[13] = by.y;
    r.m[14] = by.z;
    return r;
}

Mat4 Mat4::scaling(Vec3 by) {
    Mat4 r;
    r.m[0] = by.x;
    r.m[5] = by.y;
    r.m[10] = by.z;
    return r;
}

Mat4 Mat4::fromParts(Vec3 translation, const Quat& rotation, Vec3 scale) {
    Mat4 r = rotation.toMatrix();
    const float factors[3] = {scale.x, scale.y, scale.z};
    // Scaling whole columns equals multiplying by a scale matrix on the right, so the scale acts
    // along the object's own axes before the turn.
    for (int column = 0; column < 3; ++column)
        for (int row = 0; row < 3; ++row) r.m[column * 4 + row] *= factors[column];
    r.m[12] = translation.x;
    r.m[13] = translation.y;
    r.m[14] = translation.z;
    return r;
}

// The camera looks along -z, and depth comes out from -1 at near to 1 at far. With near 1 and far
// 3, m[10] is -2 and m[14] is -3: z = -3 gives 6 - 3 = 3, divided by w = 3 is 1.
Mat4 Mat4::perspective(float verticalDegrees, float aspect, float near, float far) {
    const float f = 1 / std::tan(toRadians(verticalDegrees) / 2);
    Mat4 r;
    r.m[0] = f / aspect;
    r.m[5] = f;
    r.m[10] = (far + near) / (near - far);
    // Puts -z into w for the later division; m[15] must then lose the 1 of the identity.
    r.m[11] = -1;
    r.m[14] = 2 * far * near / (near - far);
    r.m[15] = 0;
    return r;
}

Mat4 Mat4::orthographic(float width, float height, float near, float far) {
    Mat4 r;
    r.m[0] = 2 / width;
    r.m[5] = 2 / height;
    r.m[10] = 2 / (near - far);
    r.m[14] = (far + near) / (near - far);
    return r;
}

Mat4 Mat4::operator*(const Mat4& o) const {
    Mat4 r;
    for (int column = 0; column < 4; ++column) {
        const float* c = o.m + column * 4;
        for (int row = 0; row < 4; ++row)
            r.m[column * 4 + row] = m[row] * c[0] + m[4 + row] * c[1] + m[8 + row] * c[2] + m[12 + row] * c[3];
    }
    return r;
}

// Every node of every frame comes through here, so it works on whole columns.
Mat4 Mat4::affineTimes(const Mat4& o) const {
    using Column = float __attribute__((vector_size(16)));
    // Copied in and out because m need not have the 16-byte alignment of the vector type.
    Column left[4], result[4];
    std::memcpy(left, m, sizeof left);
    for (int column = 0; column < 4; ++column) {
        const float* c = o.m + column * 4;
        result[column] = left[0] * c[0] + left[1] * c[1] + left[2] * c[2];
    }
    // The fourth weight of each column of o is taken as 0, 0, 0 and 1, so only the last column
    // gets the translation of the left matrix. A projection breaks that assumption and needs
    // operator*.
    result[3] += left[3];
    Mat4 r;
    std::memcpy(r.m, result, sizeof result);
    return r;
}

Mat4 Mat4::inverse() const {
    // Determinants of the 2 × 2 parts of the first and last two columns; doubles, since scenes scale by small factors.
    double a[6], b[6];
    // Row pairs in an order where pair i and pair 5 - i together cover all four rows; the
    // determinant multiplies such partners, as in a[0] * b[5].
    static constexpr int kPairs[6][2] = {{0, 1}, {0, 2}, {0, 3}, {1, 2}, {1, 3}, {2, 3}};
    for (int i = 0; i < 6; ++i) {
        const auto [p, q] = kPairs[i];
        a[i] = double(m[p]) * m[4 + q] - double(m[q]) * m[4 + p];
        b[i] = double(m[8 + p]) * m[12 + q] - double(m[8 + q]) * m[12 + p];
    }
    const double determinant = a[0] * b[5] - a[1] * b[4] + a[2] * b[3] + a[3] * b[2] - a[4] * b[1] + a[5] * b[0];
    // A scale of 0 on one axis makes the determinant 0; NaN and infinite entries are caught by
    // isfinite.
    if (determinant == 0 || !std::isfinite(determinant)) return {};
    const double f = 1 / determinant;
    Mat4 r;
    r.m[0] = float((m[5] * b[5] - m[6] * b[4] + m[7] * b[3]) * f);
    r.m[1] = float((-m[1] * b[5] + m[2] * b[4] - m[3] * b[3]) * f);
    r.m[2] = float((m[13] * a[5] - m[14] * a[4] + m[15] * a[3]) * f);
    r.m[3] = float((-m[9] * a[5] + m[10] * a[4] - m[11] * a[3]) * f);
    r.m[4] = float((-m[4] * b[5] + m[6] * b[2] - m[7] * b[1]) * f);
    r.m[5] = float((m[0] * b[5] - m[2] * b[2] + m[3] * b[1]) * f);
    r.m[6] = float((-m[12] * a[5] + m[14] * a[2] - m[15] * a[1]) * f);
    r.m[7] = float((m[8] * a[5] - m[10] * a[2] + m[11] * a[1]) * f);
    r.m[8] = float((m[4] * b[4] - m[5] * b[2] + m[7] * b[0]) * f);
    r.m[9] = float((-m[0] * b[4] + m[1] * b[2] - m[3] * b[0]) * f);
    r.m[10] = float((m[12] * a[4] - m[13] * a[2] + m[15] * a[0]) * f);
    r.m[11] = float((-m[8] * a[4] + m[9] * a[2] - m[11] * a[0]) * f);
    r.m[12] = float((-m[4] * b[3] + m[5] * b[1] - m[6] * b[0]) * f);
    r.m[13] = float((m[0] * b[3] - m[1] * b[1] + m[2] * b[0]) * f);
    r.m[14] = float((-m[12] * a[3] + m[13] * a[1] - m[14] * a[0]) * f);
    r.m[15] = float((m[8] * a[3] - m[9] * a[1] + m[10] * a[0]) * f);
    return r;
}

// The last row is ignored and nothing is divided by w, so this suits affine matrices, not
// projections.
Vec3 Mat4::transformPoint(Vec3 p) const {
    return transformDirection(p) + Vec3(m[12], m[13], m[14]);
}

Vec3 Mat4::transformDirection(Vec3 d) const {
    return {m[0] * d.x + m[4] * d.y + m[8] * d.z, m[1] * d.x + m[5] * d.y + m[9] * d.z,
            m[2] * d.x + m[6] * d.y + m[10] * d.z};
}

Rect Mat4::transformBox(const Rect& r) const {
    // All four corners are needed, since a turn can make any of them the extreme one. A 10 × 10
    // square at the origin turned by 45° spans x from -7.07 to 7.07 and y from 0 to 14.14.
    const Vec2 corners[4] = {transformPoint(Vec2(r.left(), r.bottom())), transformPoint(Vec2(r.right(), r.bottom())),
                             transformPoint(Vec2(r.left(), r.top())), transformPoint(Vec2(r.right(), r.top()))};
    Vec2 low = corners[0], high = corners[0];
    for (const Vec2 c : corners) {
        low = {std::min(low.x, c.x), std::min(low.y, c.y)};
        high = {std::max(high.x, c.x), std::max(high.y, c.y)};
    }
    return {low, Size(high - low)};
}

void Mat4::decompose(Vec3* scale, Quat* rotation, Vec3* translation) const {
    if (translation) *translation = {m[12], m[13], m[14]};
    Vec3 x(m[0], m[1], m[2]), y(m[4], m[5], m[6]), z(m[8], m[9], m[10]);
    // The column lengths are the scale as long as the axes are at right angles. Signs are lost
    // here: a scale of (2,-3,1) comes back as (-2,3,1), with a rotation that makes up for it.
    Vec3 size(x.length(), y.length(), z.length());
    if (x.cross(y).dot(z) < 0) size.x = -size.x;   // a mirrored space: one side counts as negative
    if (scale) *scale = size;
    if (!rotation) return;
    *rotation = {};
    constexpr float kNothing = 1e-12f;
    // Only size.x can be negative, hence the single abs. Scale and translation are already
    // delivered at this point.
    if (std::abs(size.x) < kNothing || size.y < kNothing || size.z < kNothing) return;
    x = x / size.x;
    y = y / size.y;
    z = z / size.z;
    // From the largest of the four components, so that no division comes near 0.
    const float trace = x.x + y.y + z.z;
    // For a unit quaternion trace + 1 is 4w², so s is 4w. In the other branches s is four times x,
    // y or z; a half turn about x has trace -1, s = 4, and gives x = 1 and w = 0.
    if (trace > 0) {
        const float s = std::sqrt(trace + 1) * 2;
        *rotation = {(y.z - z.y) / s, (z.x - x.z) / s, (x.y - y.x) / s, s / 4};
    } else if (x.x > y.y && x.x > z.z) {
        const float s = std::sqrt(1 + x.x - y.y - z.z) * 2;
        *rotation = {s / 4, (y.x + x.y) / s, (z.x + x.z) / s, (y.z - z.y) / s};
    } else if (y.y > z.z) {
        const float s = std::sqrt(1 + y.y - x.x - z.z) * 2;
        *rotation = {(y.x + x.y) / s, s / 4, (z.y + y.z) / s, (z.x - x.z) / s};
    } else {
        const float s = std::sqrt(1 + z.z - x.x - y.y) * 2;
        *rotation = {(z.x + x.z) / s, (z.y + y.z) / s, s / 4, (x.y - y.x) / s};
    }
}

// Exact comparison without tolerance: 0 equals -0, and a matrix holding NaN differs even from
// itself.
bool Mat4::operator==(const Mat4& o) const {
    return std::equal(m, m + 16, o.m);
}

}   // namespace engine
