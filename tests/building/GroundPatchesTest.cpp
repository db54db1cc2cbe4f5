#include "game/building/map/GroundPatches.h"

#include "engine/app/Runner.h"
#include "engine/images/Image.h"
#include "engine/math/Color.h"

#include <gtest/gtest.h>

#include <string>

namespace {

// A row of five cells of grass, with one pixel of another colour. A letter for each eight pixels of the answer.
std::string coversWith(int x, engine::Color3 color) {
    constexpr int kWidth = 40, kHeight = 8;
    engine::Bytes pixels;
    for (int i = 0; i < kWidth * kHeight; ++i) {
        const engine::Color3 pixel = i == x ? color : engine::Color3{255, 0, 0};
        pixels.insert(pixels.end(), {pixel.r, pixel.g, pixel.b, 255});
    }
    std::string covers;
    for (const auto& patch : building::cutIntoPatches(*engine::Image::fromPixels(pixels, kWidth, kHeight)))
        covers.append(size_t(patch.part.size.width * 5 + 0.5f), "rgb.#"[patch.cover]);
    return covers;
}

TEST(GroundPatches, areMixedWhereverASecondCoverCanBeSeen) {
    const engine::Runner runner({.graphics = false});
    EXPECT_EQ(coversWith(20, {253, 2, 0}), "rrrrr") << "only a trace";
    EXPECT_EQ(coversWith(20, {200, 55, 0}), "rr#rr");
    EXPECT_EQ(coversWith(20, {0, 0, 0}), "rr#rr");
    EXPECT_EQ(coversWith(16, {0, 0, 255}), "r##rr") << "smoothing carries it into the neighbour";
}

}   // namespace
