/*
 * Describes a finished page as a dictionary with its metadata and one entry for each frame, keyed
 * by name. All lengths pass through pairText and are scaled there as the picture is, so both agree
 * on whole pixels. The ratios are multiplied by the page's scale, as the sprites may come from
 * sheets that were already stored smaller.
 */
#include "game/texture_merge/packer/PageSheet.h"

#include "game/texture_merge/packer/Scaling.h"

#include <cstdio>

using namespace engine;

namespace pkr {

namespace {

constexpr const char* kSmartUpdate = "$TexturePacker:SmartUpdate:242f8fd5ea38dcf1b850f0b8ba4de465:"
                                     "5fa7d28e330d29207761052477e82576:693584bbba79ecadf35d6b2cf3a849c9$";

std::string pairText(Vec2 pair, float scale) {
    char text[64];
    // The offset (-1, 3) at scale 0.7 is cut to -0 and 2, and adding 0.0 makes it "{0,2}". At full
    // size halves stay as they are.
    std::snprintf(text, sizeof text, "{%g,%g}", scaled(pair.x, scale) + 0.0, scaled(pair.y, scale) + 0.0);   // no "-0"
    return text;
}

std::string pairText(rbp::RectSize pair, float scale) {
    return pairText(Vec2(float(pair.width), float(pair.height)), scale);
}

Dict describeFrame(const Sprite& sprite, float scale) {
    const std::string corner = pairText(Vec2(float(sprite.x), float(sprite.y)), scale);
    const std::string size = pairText(sprite.uprightSize(), scale);
    return {
        {"aliases", sprite.aliases},
        {"spriteOffset", pairText(sprite.offset, scale)},
        {"spriteSize", size},
        {"spriteSourceSize", pairText(sprite.sourceSize, scale)},
        {"textureRect", "{" + corner + "," + size + "}"},
        {"textureRotated", sprite.rotated != sprite.srcRotated},
    };
}

}   // namespace

Dict describePage(const Page& page, const std::string& pictureName, const PackCfg& cfg) {
    Dict metadata{
        {"format", 3},
        {"pixelFormat", "RGBA8888"},
        {"premultiplyAlpha", false},
        {"realTextureFileName", pictureName},
        {"size", pairText(rbp::RectSize{page.width, page.height}, cfg.scale)},
        {"smartupdate", kSmartUpdate},
        {"textureFileName", pictureName},
    };
    // The last sprite's ratio stands for the sheet, so the page must not be empty; layOut returns
    // no empty ones.
    const float sheetRatio = page.sprites.back().scaleRatio;
    if (!cfg.frameScaleRatio) metadata["scaleRatio"] = sheetRatio * cfg.scale;

    Dict frames;
    for (const Sprite& sprite : page.sprites) {
        Dict frame = describeFrame(sprite, cfg.scale);
        // With ratios 0.5, 1 and 0.5 the sheet says 0.5, and just the second frame needs its own
        // entry.
        if (cfg.frameScaleRatio || sprite.scaleRatio != sheetRatio) frame["scaleRatio"] = sprite.scaleRatio * cfg.scale;
        // A repeated name would replace the earlier frame; collectSprites has already seen to it
        // that each occurs once.
        frames[sprite.name] = std::move(frame);
    }
    return {{"frames", std::move(frames)}, {"metadata", std::move(metadata)}};
}

}   // namespace pkr
