/*
 * Looks up the parameters of steps and turns cells into text and back.
 */
#include "game/base_world/characters/plots/PlotInfo.h"

#include "engine/base/Value.h"

using engine::Value;

namespace bworld {

std::string paramOf(const PlotParams& params, const std::string& key) {
    const auto found = params.find(key);
    return found == params.end() ? "" : found->second;
}

std::string cellToText(engine::Vec2 cell) {
    return std::to_string(Value(cell.x).toInt()) + ":" + std::to_string(Value(cell.y).toInt());
}

engine::Vec2 cellFromText(const std::string& text) {
    const size_t colon = text.find(':');
    // In "12:7" the colon is at 2, so y is read from index 3; "5" has none, so both numbers are
    // read from the whole text: (5, 5).
    const std::string y = colon == text.npos ? text : text.substr(colon + 1);
    return {float(Value(text.substr(0, colon)).toInt()), float(Value(y).toInt())};
}

}   // namespace bworld
