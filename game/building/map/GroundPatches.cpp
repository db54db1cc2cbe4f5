/*
 * Divides the picture of shares into square cells, decides for each what covers it, and joins
 * neighbours with the same cover into one rectangle. Patches come row by row from the top, each
 * row from left to right, and are never joined across rows.
 */
#include "game/building/map/GroundPatches.h"

#include "engine/images/Image.h"

#include <algorithm>

using namespace engine;

namespace building {

namespace {

using Cover = GroundPatch::Cover;

constexpr int kCell = 8;    // pixels of the picture of shares, each way
constexpr int kTrace = 4;   // of 255: so small a share can't be seen

Cover coverAt(const Image& shares, int x, int y) {
    const uint8_t* pixel = &shares.getPixels()[size_t(y * shares.getWidth() + x) * size_t(shares.getBytesPerPixel())];
    const int sum = pixel[0] + pixel[1] + pixel[2];
    if (sum <= kTrace) return Cover::rest;
    // The cover also serves as the index of its channel, so the order in the enum matters. With a
    // trace of 4, (253, 2, 0) is red, as 253 is at least 251 and the others add up to 2; (253, 3,
    // 2) is mixed, as they add up to 5.
    for (const Cover channel : {Cover::red, Cover::green, Cover::blue})
        if (pixel[channel] >= 255 - kTrace && sum - pixel[channel] <= kTrace) return channel;
    return Cover::mixed;
}

// With the pixels round the cell, for smoothing reaches them.
Cover coverOfCell(const Image& shares, int left, int top) {
    const Cover cover = coverAt(shares, left, top);
    for (int y = std::max(top - 1, 0); y <= std::min(top + kCell, shares.getHeight() - 1); ++y)
        for (int x = std::max(left - 1, 0); x <= std::min(left + kCell, shares.getWidth() - 1); ++x)
            if (coverAt(shares, x, y) != cover) return Cover::mixed;
    return cover;
}

}   // namespace

std::vector<GroundPatch> cutIntoPatches(const Image& shares) {
    const int width = shares.getWidth(), height = shares.getHeight();
    const auto corner = [&](int x, int y) {
        return Vec2(float(std::min(x, width)) / float(width), float(std::min(y, height)) / float(height));
    };
    std::vector<GroundPatch> patches;
    for (int top = 0; top < height; top += kCell) {
        for (int left = 0; left < width; left += kCell) {
            const Cover cover = coverOfCell(shares, left, top);
            // Starting anew at the left edge also keeps back() from being asked of an empty list.
            if (left == 0 || patches.back().cover != cover) patches.push_back({{corner(left, top), Size()}, cover});
            Rect& part = patches.back().part;
            // The corner is held inside the picture: at a width of 20 the third cell ends at 20,
            // not 24, so the patch ends at 1.
            part.size = Size(corner(left + kCell, top + kCell) - part.origin);
        }
    }
    return patches;
}

}   // namespace building
