#pragma once

#include "engine/images/Decoders.h"
#include "engine/images/Image.h"
#include "engine/textures/Texture.h"

#include <string>

// Pictures made by code, so that a test can tell every corner from the others.
namespace pictures {

// Rows of letters, top first, one for each pixel: r, g, b, y (yellow), w (white), k (black), "." clear.
inline engine::Image* fromLetters(std::initializer_list<std::string_view> rows, int scale = 1) {
    const int width = int(rows.begin()->size()) * scale, height = int(rows.size()) * scale;
    engine::Bytes pixels;
    for (const std::string_view row : rows)
        for (int repeat = 0; repeat < scale; ++repeat)
            for (const char letter : row)
                for (int i = 0; i < scale; ++i) {
                    const auto isOneOf = [&](std::string_view letters) { return letters.find(letter) != letters.npos; };
                    const bool red = isOneOf("ryw"), green = isOneOf("gyw"), blue = isOneOf("bw");
                    for (const bool on : {red, green, blue, letter != '.'}) pixels.push_back(on ? 255 : 0);
                }
    return engine::Image::fromPixels(std::move(pixels), width, height);
}

inline std::string png(const engine::Image* image) {
    const engine::Bytes bytes =
        engine::images::encodePng(image->getPixels(), image->getWidth(), image->getHeight(), image->hasAlpha());
    return std::string(engine::asText(bytes));
}

// A white texture with a point for each pixel.
inline engine::Texture* whiteTexture(int width, int height, bool premultiplied = true) {
    return engine::Texture::fromPixels(engine::Bytes(size_t(width * height * 4), 255).data(), width, height,
                                       {float(width), float(height)}, premultiplied);
}

// An upright letter F on white, with a coloured rim: any turn, flip or shift shows.
inline engine::Image* letterF(int scale = 4) {
    return fromLetters(
        {
            "rrrrrrrrg",
            "rwwwwwwwg",
            "rwkkkkkwg",
            "rwkwwwwwg",
            "rwkkkwwwg",
            "rwkwwwwwg",
            "rwkwwwwwg",
            "rwwwwwwwg",
            "bbbbbbbby",
        },
        scale);
}

}   // namespace pictures
