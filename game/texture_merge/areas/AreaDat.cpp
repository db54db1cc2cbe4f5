/*
 * Turns an area's record to and from its stored form, and judges whether its atlases still fit.
 * Both directions must use the same one-letter keys, or saved records are misread. After a change
 * of version, isOutdatedBy() regroups the scenes' frames by sheet and lets covers() compare them.
 */
#include "game/texture_merge/areas/AreaDat.h"

#include <algorithm>
#include <ranges>

using engine::Json;

namespace tp {

namespace {

constexpr float kSmallestScale = 0.01f;

// Of one sheet; without names, all its frames.
bool covers(const NameSet& merged, const NameSet& wanted) {
    // Merged {a, b} covers wanted {a}; merged {a} doesn't cover an empty wanted set, which stands
    // for the whole sheet.
    return merged.empty() || (!wanted.empty() && std::ranges::includes(merged, wanted));
}

}   // namespace

AreaDat AreaDat::fromJson(const Json& json) {
    // A scale outside 0.01 to 1 becomes 1: 0.5 is kept, 1.5 isn't.
    const float scale = json["f"].toFloat();
    return {
        .mergedPlists = readNameSet(json["b"]),
        .unmergedPlists = readNameSet(json["c"]),
        .isPending = json["a"].toInt() == 1,
        .appVersion = json["e"].toInt(),
        .mergeScale = scale >= kSmallestScale && scale <= 1 ? scale : 1,
        .zyreamFrames = readSceneFrames(json["d"]),
    };
}

Json AreaDat::toJson() const {
    return Json::Object{
        {"a", int(isPending)},
        {"b", tp::toJson(mergedPlists)},
        {"c", tp::toJson(unmergedPlists)},
        {"d", tp::toJson(zyreamFrames)},
        {"e", appVersion},
        {"f", mergeScale},
    };
}

bool AreaDat::hasFrames() const {
    return std::ranges::any_of(zyreamFrames, [](const auto& scene) { return !scene.second.empty(); });
}

bool AreaDat::isOutdatedBy(const SceneFrames& shown, int version) const {
    // One scene more or less is enough here; their frames aren't compared.
    if (appVersion >= version) return !std::ranges::equal(std::views::keys(zyreamFrames), std::views::keys(shown));

    const PlistFrames wanted = getPlistFrames(shown);
    // A merged sheet that is no longer wanted makes the atlases outdated; one of which fewer
    // frames are wanted doesn't.
    return std::ranges::any_of(getPlistFrames(zyreamFrames), [&](const auto& merged) {
        const auto frames = wanted.find(merged.first);
        return frames == wanted.end() || !covers(merged.second, frames->second);
    });
}

}   // namespace tp
