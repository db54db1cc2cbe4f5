/*
 * Checks matrices, rotations and the text forms of points and rectangles by the numbers they give.
 * Points are sent through a matrix and compared within 1e-4, as float steps round. Input that
 * can't be used has a fixed result too: the default value, not a half-read one.
 */
#include "engine/math/Math.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {
void expectNear(Vec3 a, Vec3 b) {
    EXPECT_NEAR(a.x, b.x, 1e-4);
    EXPECT_NEAR(a.y, b.y, 1e-4);
    EXPECT_NEAR(a.z, b.z, 1e-4);
}
}   // namespace

TEST(Mat4, movesThereAndBack) {
    const Quat turn = Quat::about({0, 0, 1}, kPi / 2) * Quat::about({1, 0, 0}, kPi / 3);
    const Mat4 m = Mat4::fromParts({10, 20, 30}, turn, {2, 3, 0.5f});
    const Vec3 p(1, 2, 3);
    // Scale comes first, then the turn, then the move: (1,2,3) is (2,6,1.5) before it is rotated.
    expectNear(m.transformPoint(p), turn.rotate(Vec3(2, 6, 1.5f)) + Vec3(10, 20, 30));
    expectNear(m.inverse().transformPoint(m.transformPoint(p)), p);
    expectNear((m * m.inverse()).transformPoint(p), p);
    expectNear(m.affineTimes(m).transformPoint(p), m.transformPoint(m.transformPoint(p)));
    // A perspective changes the last row, so an inverse made for affine matrices would fail here.
    const Mat4 view = Mat4::perspective(60, 0.5f, 1, 100) * m;
    const Mat4 same = view * view.inverse();
    for (int i = 0; i < 16; ++i) EXPECT_NEAR(same.m[i], i % 5 == 0 ? 1 : 0, 1e-4) << i;
    EXPECT_EQ(Mat4::scaling({1, 0, 1}).inverse(), Mat4());
}

TEST(Mat4, comesApartIntoItsParts) {
    // At 3.1 radians the trace is 1 + 2 cos 3.1, about -1, which leaves w near 0. Turns about z, y
    // and x make each of the other parts the greatest once.
    for (const Quat& turn : {Quat(), Quat::about({0, 0, 1}, 3.1f), Quat::about({0, 1, 0}, 3.1f),
                             Quat::about({1, 0, 0}, 3.1f), Quat::about({1, 2, 3}, 1)}) {
        for (const Vec3 size : {Vec3(2, 3, 4), Vec3(-2, 3, 4)}) {
            Vec3 scale, place;
            Quat rotation;
            const Mat4 m = Mat4::fromParts({5, 6, 7}, turn, size);
            m.decompose(&scale, &rotation, &place);
            expectNear(scale, size);
            expectNear(place, {5, 6, 7});
            // Points are compared, not rotations, because q and -q are the same turn.
            expectNear(Mat4::fromParts(place, rotation, scale).transformPoint(Vec3(1, 2, 3)),
                       m.transformPoint(Vec3(1, 2, 3)));
        }
    }
    Quat rotation(1, 1, 1, 1);
    Mat4::scaling({0, 1, 1}).decompose(nullptr, &rotation, nullptr);
    EXPECT_EQ(rotation, Quat());
}

TEST(Rect, readsItsTextForms) {
    EXPECT_EQ(parseRect("{{1,-2.5},{30,4e1}}"), Rect(1, -2.5f, 30, 40));
    EXPECT_EQ(parseRect(" { {1, 2}, {3, 4} } "), Rect(1, 2, 3, 4));
    EXPECT_EQ(parseVec2("{7,8}"), Vec2(7, 8));
    for (const char* text : {"", "{1}", "{1,2", "{1,2}x", "{a,2}", "{{1,2},{3}}"}) {
        EXPECT_EQ(parseVec2(text), Vec2()) << text;
        EXPECT_EQ(parseRect(text), Rect()) << text;
    }
    EXPECT_EQ(toText(Rect(1, -2.5f, 0.1f, 40)), "{{1,-2.5},{0.1,40}}");
}
