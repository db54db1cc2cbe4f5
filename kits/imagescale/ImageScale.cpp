/*
 * Scaling runs as two one-dimensional passes. `shares` works out, for each new row or column,
 * which old ones it draws on and with what weights. `smol_scale_simple` then blends whole rows
 * into one line of floats and blends along that line into bytes, treating all four channels alike.
 * Nothing is kept between calls.
 */
#include "kits/imagescale/ImageScale.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

namespace {

// Which old pixels of a row or column make up one new pixel, and how much of each.
struct Share {
    uint32_t first;
    std::vector<float> weights;   // they add up to 1
};

// Covers the span from i * step to (i + 1) * step. With step 2.5, i = 1 covers 2.5 to 5: pixels 2,
// 3 and 4 with 0.2, 0.4 and 0.4. The 1e-9 keeps a rounding error in `end` from adding a pixel of
// almost no weight.
Share shrunk(uint32_t i, double step) {
    const double start = i * step, end = start + step;
    Share share{uint32_t(start), {}};
    for (double at = share.first; at < end - 1e-9; ++at) {
        share.weights.push_back(float((std::min(at + 1, end) - std::max(at, start)) / step));
    }
    return share;
}

// Matches the centres of pixels, hence the two halves. From 2 pixels to 4, i = 1 lies at 0.25 and
// takes 0.75 of pixel 0 and 0.25 of pixel 1; i = 3 takes pixel 1 alone.
Share grown(uint32_t i, double step, uint32_t sizeIn) {
    const double middle = std::clamp((i + 0.5) * step - 0.5, 0.0, double(sizeIn - 1));
    const auto first = uint32_t(middle);
    const auto second = float(middle - first);
    if (first + 1 >= sizeIn) return {first, {1}};
    return {first, {1 - second, second}};
}

std::vector<Share> shares(uint32_t sizeIn, uint32_t sizeOut) {
    const double step = double(sizeIn) / sizeOut;
    std::vector<Share> all;
    all.reserve(sizeOut);
    for (uint32_t i = 0; i < sizeOut; ++i) {
        all.push_back(step >= 1 ? shrunk(i, step) : grown(i, step, sizeIn));
        Share& share = all.back();
        // Rounding may reach one past the end.
        if (share.first + share.weights.size() > sizeIn) share.weights.resize(sizeIn - share.first);
    }
    return all;
}

}   // namespace

void smol_scale_simple(int typeIn, const void* pixelsIn, uint32_t widthIn, uint32_t heightIn, uint32_t rowBytesIn,
                       int typeOut, void* pixelsOut, uint32_t widthOut, uint32_t heightOut, uint32_t rowBytesOut) {
    const bool isKnown = typeIn == kPremultipliedRgba && typeOut == kPremultipliedRgba;
    if (!isKnown || !widthIn || !heightIn || !widthOut || !heightOut) return;
    const auto* in = static_cast<const uint8_t*>(pixelsIn);
    auto* out = static_cast<uint8_t*>(pixelsOut);
    const std::vector<Share> columns = shares(widthIn, widthOut), rows = shares(heightIn, heightOut);

    // Rows first, into one line of floats, then along the line.
    std::vector<float> line(size_t(widthIn) * 4);
    for (uint32_t y = 0; y < heightOut; ++y) {
        std::ranges::fill(line, 0.f);
        for (size_t k = 0; k < rows[y].weights.size(); ++k) {
            const uint8_t* row = in + (rows[y].first + k) * size_t(rowBytesIn);
            const float weight = rows[y].weights[k];
            for (size_t i = 0; i < line.size(); ++i) line[i] += weight * row[i];
        }
        uint8_t* to = out + y * size_t(rowBytesOut);
        for (const Share& column : columns) {
            std::array<float, 4> sum{};
            const float* from = line.data() + size_t(column.first) * 4;
            for (const float weight : column.weights) {
                for (float& channel : sum) channel += weight * *from++;
            }
            // The half makes the cast round to the nearest; the clamp keeps 255.5 from leaving the
            // range of a byte.
            for (const float channel : sum) *to++ = uint8_t(std::clamp(channel + 0.5f, 0.f, 255.f));
        }
    }
}
