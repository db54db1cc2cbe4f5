#include "game/texture_merge/packer/Layout.h"
#include "game/texture_merge/packer/PageSheet.h"
#include "game/texture_merge/packer/Sources.h"

#include <gtest/gtest.h>

#include <numeric>
#include <random>

namespace pkr {
namespace {

using rbp::Rule;

std::vector<Sprite> squares(int count, int side) {
    return std::vector<Sprite>(count, Sprite{.region = {0, 0, side, side}});
}

// Each page with the corners of its sprites.
std::string drawn(const std::vector<Page>& pages) {
    std::string text;
    for (const Page& page : pages) {
        text += "[" + std::to_string(page.width) + "x" + std::to_string(page.height);
        for (const Sprite& sprite : page.sprites)
            text += " " + std::to_string(sprite.x) + "," + std::to_string(sprite.y);
        text += "]";
    }
    return text;
}

TEST(Layout, pagesGrowUntilAllFitsAndAreCutDownToIt) {
    struct Case {
        int count, side;
        PackCfg cfg;
        const char* pages;
    };
    for (const Case& c : {
             Case{2, 29, {}, "[64x33 2,2 33,2]"},
             Case{2, 29, {.keepPageSize = true}, "[64x64 2,2 33,2]"},
             Case{4, 29, {}, "[64x64 2,2 33,2 2,33 33,33]"},
             Case{4, 30, {}, "[98x66 2,2 34,2 66,2 2,34]"},
             Case{5, 29, {.maxWidth = 64, .maxHeight = 64}, "[64x64 2,2 33,2 2,33 33,33][64x64 2,2]"},
             Case{6,
                  29,
                  {.maxWidth = 128, .maxHeight = 64, .sizeIsMaximum = true},
                  "[126x64 2,2 33,2 64,2 95,2 2,33 33,33]"},
             Case{1, 61, {.maxWidth = 64, .maxHeight = 64, .sizeIsMaximum = true}, ""},
         })
        EXPECT_EQ(drawn(layOut(squares(c.count, c.side), c.cfg)), c.pages);
}

TEST(MaxRects, eachRuleHasItsOwnBestPlace) {
    struct Case {
        const char* mode;
        rbp::Rect place;
    };
    // Beside the first rectangle 12 x 50 are free, below it 100 x 20.
    for (const Case& c : {
             Case{"short-side", {0, 30, 10, 19}},
             Case{"long-side", {88, 0, 10, 19}},
             Case{"best-area", {88, 0, 10, 19}},
             Case{"bottom-left", {88, 0, 10, 19}},
             Case{"auto", {88, 0, 10, 19}},
             Case{"contact-point", {0, 30, 10, 19}},
         }) {
        rbp::MaxRects bin(100, 50, false);
        std::vector<size_t> first{0}, rest{1, 2};
        const std::vector<rbp::RectSize> sizes{{88, 30}, {10, 19}, {20, 60}};
        const Rule rule = pack_mode(c.mode).value();
        bin.insert(rule, sizes, first);
        const auto placed = bin.insert(rule, sizes, rest);
        ASSERT_EQ(placed.size(), 1u);
        EXPECT_EQ(placed[0].rect, c.place) << c.mode;
        EXPECT_EQ(rest, std::vector<size_t>{2});
    }
}

TEST(MaxRects, fillsMostOfABinAndNoPlaceTwice) {
    std::minstd_rand chance(7);
    std::vector<rbp::RectSize> sizes(120);
    for (auto& size : sizes) size = {int(4 + chance() % 40), int(4 + chance() % 24)};
    for (const Rule rule : {Rule::shortSide, Rule::longSide, Rule::bestArea, Rule::bottomLeft, Rule::contactPoint}) {
        constexpr int kSide = 180;
        std::vector<size_t> indices(sizes.size());
        std::iota(indices.begin(), indices.end(), 0);
        std::vector<int> uses(kSide * kSide);
        for (const auto& [index, rect] : rbp::MaxRects(kSide, kSide, true).insert(rule, sizes, indices)) {
            EXPECT_EQ(std::minmax(rect.width, rect.height), std::minmax(sizes[index].width, sizes[index].height));
            ASSERT_LE(std::max(rect.right(), rect.bottom()), kSide);
            for (int y = rect.y; y < rect.bottom(); ++y)
                for (int x = rect.x; x < rect.right(); ++x) ++uses[y * kSide + x];
        }
        EXPECT_EQ(std::ranges::max(uses), 1);
        EXPECT_GT(std::ranges::count(uses, 1), 0.8 * kSide * kSide) << "rule " << int(rule);
    }
}

TEST(Trimming, leavesAMarginAndAWholeOffset) {
    struct Case {
        std::vector<int> shown;   // numbers of the pixels of 10 x 10 that aren't clear
        rbp::Rect region;
        engine::Vec2 offset;
    };
    for (const Case& c : {
             Case{{}, {0, 0, 1, 1}, {0, 0}},
             Case{{44}, {2, 2, 4, 4}, {-1, 1}},
             Case{{0, 91}, {0, 0, 4, 10}, {-3, 0}},
             Case{{99}, {8, 8, 2, 2}, {4, -4}},
         }) {
        engine::images::Decoded picture{.width = 10, .height = 10, .alpha = true, .pixels = engine::Bytes(400)};
        for (const int pixel : c.shown) picture.pixels[pixel * 4 + 3] = 1;
        Sprite sprite;
        trim(picture, sprite);
        EXPECT_EQ(sprite.region, c.region);
        EXPECT_EQ(sprite.offset, c.offset);
    }
}

TEST(PageSheet, tellsScaledNumbersAndHowMuchSmallerAFrameIs) {
    const Sprite sprite{.name = "a",
                        .offset = {-3, -1},
                        .sourceSize = {41, 30},
                        .scaleRatio = 0.5f,
                        .region = {0, 0, 20, 30},
                        .srcRotated = true,
                        .x = 34,
                        .y = 2,
                        .rotated = true};
    const engine::Value sheet = describePage({98, 66, {sprite}}, "page.webp", {.scale = 0.5f});
    EXPECT_EQ(sheet["metadata"]["size"].toText(), "{49,33}");
    EXPECT_EQ(sheet["frames"]["a"], engine::Value(engine::Dict{
                                        {"aliases", engine::ValueList()},
                                        {"scaleRatio", 0.25f},
                                        {"spriteOffset", "{-1,0}"},
                                        {"spriteSize", "{15,10}"},
                                        {"spriteSourceSize", "{20,15}"},
                                        {"textureRect", "{{17,1},{15,10}}"},
                                        {"textureRotated", false},
                                    }));
}

}   // namespace
}   // namespace pkr
