#include "game/particles/json/CurlNoise.h"

#include <gtest/gtest.h>

using engine::Vec3;

TEST(CurlNoise, knowsItsOwnSlope) {
    constexpr float kStep = 0.01f;
    const auto value = [](Vec3 p) { return CurlNoise::PerlinNoise3::Noise(p, 0.7f, 3, 2, 0.5f).value; };
    for (const Vec3 p : {Vec3(0.3f, 0.4f, 0.6f), Vec3(-12.3f, 250.2f, 7.7f), Vec3(3.1f, -0.2f, -99.4f)}) {
        const Vec3 slope = CurlNoise::PerlinNoise3::Noise(p, 0.7f, 3, 2, 0.5f).gradient;
        const auto along = [&](Vec3 step) { return (value(p + step) - value(p - step)) / (2 * kStep); };
        EXPECT_NEAR(slope.x, along({kStep, 0, 0}), 0.01);
        EXPECT_NEAR(slope.y, along({0, kStep, 0}), 0.01);
        EXPECT_NEAR(slope.z, along({0, 0, kStep}), 0.01);
    }
}

TEST(CurlNoise, measuresObstacles) {
    using CurlNoise::Volume;
    const engine::Mat4 at5 = engine::Mat4::translation({-5, 0, 0});   // into the volume's space
    struct Case {
        const char* what;
        Volume volume;
        Vec3 point;
        float distance;
    };
    for (const Case& c :
         {Case{"before a ball", Volume(at5, 2), {9, 0, 0}, 2}, Case{"in a ball", Volume(at5, 2), {5, 1, 0}, -1},
          Case{"above a cylinder", Volume(at5, 1, 4), {5, 5, 0}, 3},
          Case{"off a box's corner", Volume(at5, Vec3(1, 1, 1)), {9, 5, 1}, 5}}) {
        EXPECT_FLOAT_EQ(c.volume.DistanceToSurface(c.point), c.distance) << c.what;
    }

    const Vec3 here(0.3f, 0.2f, 0.1f);
    const Volume far(at5, 1), near(engine::Mat4(), 0.2f);
    const Vec3 free = CurlNoise::ComputeCurlWithoutObstacles(here);
    EXPECT_EQ(CurlNoise::ComputeCurl(here, {}), free);
    EXPECT_EQ(CurlNoise::ComputeCurl(here, {&far, 1}), free);
    EXPECT_NE(CurlNoise::ComputeCurl(here, {&near, 1}), free);
}
