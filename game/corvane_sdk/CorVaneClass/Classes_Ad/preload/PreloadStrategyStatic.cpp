/*
 * Reads the fixed way from JSON into a map by ad key; each result then looks up the next key,
 * until one is missing or unknown.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/PreloadStrategyStatic.h"

namespace ad {

namespace {

// The "_next" key counts only when the flag is 1.
std::optional<std::string> successor(const engine::Json& item, const std::string& result) {
    if (item[result].toInt() != 1) return std::nullopt;
    return item[result + "_next"].toText();
}

}   // namespace

PreloadStrategyStatic::PreloadStrategyStatic(const engine::Json& settings) : _root(settings["root"].toText()) {
    for (const auto& [adKey, item] : settings["strategy"].toObject()) {
        _items[adKey] = {successor(item, "suc"), successor(item, "fail")};
    }
}

void PreloadStrategyStatic::goTo(const std::optional<std::string>& adKey) {
    // `_current` only ever takes a key that is in the map, on which the `at` calls after a result
    // rely.
    _hasCurrentAd = adKey && _items.contains(*adKey);
    if (_hasCurrentAd) _current = *adKey;
}

}   // namespace ad
