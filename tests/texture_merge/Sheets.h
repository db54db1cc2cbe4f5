#pragma once

#include "engine/files/Files.h"
#include "engine/images/Decoders.h"
#include "game/texture_merge/packer/MaxRects.h"
#include "tests/support/TempFolder.h"

#include <random>
#include <string>
#include <vector>

// Sprite sheets made by code, of frames in which no pixel is like its neighbours.
namespace sheets {

struct Frame {
    std::string name;
    rbp::RectSize size{20, 12};
    bool turned = false;
    int trimmed = 0;   // clear pixels that were cut off its left and upper side
};

inline std::string pair(double a, double b) {
    return "{" + std::to_string(a) + "," + std::to_string(b) + "}";
}

// Soft waves of colour and opacity, of their own for each seed.
inline engine::Bytes paint(int width, int height, const std::string& seed) {
    std::seed_seq seeds(seed.begin(), seed.end());
    std::minstd_rand chance(seeds);
    const auto triangle = [](unsigned value) { return uint8_t(value & 256 ? ~value : value); };
    unsigned waves[4][3];
    for (auto& wave : waves)
        for (unsigned& number : wave) number = 3 + chance() % 11;
    engine::Bytes pixels(size_t(width) * height * 4);
    for (size_t i = 0; i < pixels.size(); ++i) {
        const unsigned* wave = waves[i % 4];
        pixels[i] = triangle(unsigned(i / 4 % width) * wave[0] + unsigned(i / 4 / width) * wave[1] + 40 * wave[2]);
    }
    return pixels;
}

// NAME.plist and NAME.png, with the frames in a row. Between them the picture isn't clear.
inline void write(const TempFolder& folder, const std::string& name, const std::vector<Frame>& frames) {
    engine::Dict entries;
    int width = 0, height = 0;
    for (const auto& [frameName, size, turned, trimmed] : frames) {
        entries[frameName] = engine::Dict{
            {"textureRect", "{" + pair(width, 0) + "," + pair(size.width, size.height) + "}"},
            {"textureRotated", turned},
            {"spriteOffset", pair(trimmed / 2.0, -trimmed / 2.0)},
            {"spriteSourceSize", pair(size.width + trimmed, size.height + trimmed)},
            {"aliases", engine::ValueList{"also " + frameName}},
        };
        width += (turned ? size.height : size.width) + 2;
        height = std::max(height, turned ? size.width : size.height);
    }
    const std::string picture = name.substr(name.rfind('/') + 1) + ".png";
    const engine::Dict metadata{{"format", 3}, {"realTextureFileName", picture}};
    folder.write(name + ".plist", engine::plist::write(engine::Dict{{"frames", entries}, {"metadata", metadata}}));
    folder.write(name + ".png",
                 engine::asText(engine::images::encodePng(paint(width, height, name), width, height, true)));
}

}   // namespace sheets
