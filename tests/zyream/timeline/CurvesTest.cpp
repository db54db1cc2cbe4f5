#include "game/zyream/timeline/KeyframeEasing.h"

#include <gtest/gtest.h>

using namespace zyream;

namespace {

// Time runs to the right, progress upwards, between (0, 0) and (1, 1).
TEST(DrawnCurve, givesTheProgressAtATime) {
    struct Case {
        const char* what;
        float a, b, c, d;
        float time, progress, tolerance;
    };
    for (const Case& curve : {
             Case{"soft start and end", 0.25f, 0.1f, 0.25f, 1, 0.5f, 0.8024f, 0.0001f},
             Case{"the same both ways", 0.42f, 0, 0.58f, 1, 0.5f, 0.5f, 0.000001f},
             Case{"a straight line", 0, 0, 1, 1, 0.25f, 0.24993f, 0.00001f},
             Case{"beyond the end", 0.3f, 1.5f, 0.7f, 1.5f, 0.5f, 1.25f, 0.0005f},
             // Curves whose time has no cubic part: s = sqrt(x) and s = x.
             Case{"a square", 0, 0, 1 / 3.f, 1, 0.25f, 0.5f, 0.0001f},
             Case{"a line", 1 / 3.f, 0, 2 / 3.f, 1, 0.25f, 0.15625f, 0.0001f},
             Case{"nearly a line", 0.3333f, 0, 0.668f, 1, 0.25f, 0.15625f, 0.001f},
         }) {
        SCOPED_TRACE(curve.what);
        EXPECT_NEAR(bezierByTime(curve.a, curve.b, curve.c, curve.d, curve.time), curve.progress, curve.tolerance);
    }
}

// Whatever a maker draws, time never runs backwards or out of the curve.
TEST(DrawnCurve, neverJumps) {
    for (float a = 0; a <= 1; a += 0.05f)
        for (float c = 0; c <= 1; c += 0.05f) {
            float before = 0;
            for (float x = 0.01f; x < 1; x += 0.01f) {
                const float s = cardano(a, c, x);
                ASSERT_GE(s, before - 0.002f) << a << " " << c << " at " << x;
                ASSERT_LE(s, 1.002f) << a << " " << c << " at " << x;
                const float time = s * (s * s + (1 - s) * (a + (c - a) * s) * 3);
                ASSERT_NEAR(time, x, 0.005f) << a << " " << c;
                before = s;
            }
        }
}

}   // namespace
