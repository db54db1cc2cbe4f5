#include "kits/imagescale/ImageScale.h"

#include <gmock/gmock.h>

#include <array>
#include <vector>

namespace {

using Pixels = std::vector<uint8_t>;   // grey values, one for each pixel

Pixels scaled(const Pixels& grey, uint32_t width, uint32_t height, uint32_t newWidth, uint32_t newHeight) {
    // Rows with room at their ends, filled with what must never show.
    const uint32_t rowIn = width * 4 + 12, rowOut = newWidth * 4 + 4;
    Pixels in(size_t(rowIn) * height, 99), out(size_t(rowOut) * newHeight, 77), seen;
    for (uint32_t i = 0; i < width * height; ++i)
        for (uint32_t channel = 0; channel < 4; ++channel) in[i / width * rowIn + i % width * 4 + channel] = grey[i];
    smol_scale_simple(0, in.data(), width, height, rowIn, 0, out.data(), newWidth, newHeight, rowOut);
    for (uint32_t y = 0; y < newHeight; ++y) {
        for (uint32_t x = 0; x < newWidth; ++x) seen.push_back(out[y * rowOut + x * 4 + 3]);
        EXPECT_EQ(out[y * rowOut + newWidth * 4], 77) << "written past the row";
    }
    return seen;
}

TEST(ImageScale, averagesWhatANewPixelCovers) {
    struct Case {
        const char* what;
        Pixels in;
        uint32_t width, height, newWidth, newHeight;
        Pixels out;
    };
    for (const Case& c : {
             Case{"half", {0, 100, 200, 200, 100, 200, 0, 0}, 4, 2, 2, 1, {100, 100}},
             Case{"three to two", {0, 90, 240}, 3, 1, 2, 1, {30, 190}},
             Case{"the same size", {1, 2, 3, 4}, 2, 2, 2, 2, {1, 2, 3, 4}},
             Case{"twice as wide", {0, 100}, 2, 1, 4, 1, {0, 25, 75, 100}},
             Case{"all into one", {10, 20, 30, 40, 50, 60, 70, 80, 90}, 3, 3, 1, 1, {50}},
             Case{"one into many", {42}, 1, 1, 3, 2, {42, 42, 42, 42, 42, 42}},
         }) {
        SCOPED_TRACE(c.what);
        EXPECT_EQ(scaled(c.in, c.width, c.height, c.newWidth, c.newHeight), c.out);
    }
}

// Any size must stay inside both pictures; the sanitizer watches.
TEST(ImageScale, keepsAnEvenColourAtAnySize) {
    for (uint32_t size = 1; size < 70; ++size) {
        const Pixels out = scaled(Pixels(size_t(67) * 3, 200), 67, 3, size, 2);
        EXPECT_THAT(out, testing::Each(200)) << size;
    }
}

}   // namespace
