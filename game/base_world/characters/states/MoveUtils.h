/*
 * Reads the text parameters of a step as a cell, a side and switches. An absent switch counts as
 * off, except for getFlashToEnd, which is on unless the text is "0".
 */
#pragma once

#include "game/base_world/characters/CharacterNames.h"
#include "game/base_world/characters/plots/PlotInfo.h"

#include <optional>

namespace bworld {

// What a step's parameters say of where a person goes, and how.
class MoveUtils {
public:
    static std::optional<engine::Vec2> getMoveDesAndAct(const PlotParams& params) {
        // No cell must stay apart from the cell (0, 0), which a text without digits would give.
        if (!params.contains(param::kCell)) return std::nullopt;
        return cellFromText(params.at(param::kCell));
    }
    static std::string getOrientation(const PlotParams& params) { return paramOf(params, param::kOrientation); }
    static bool getIgnoreCharacter(const PlotParams& params) { return paramOf(params, param::kCross) == "1"; }
    static bool getSupportOblique(const PlotParams& params) { return paramOf(params, param::kEightDirections) == "1"; }
    static bool getSupportStraight(const PlotParams& params) { return paramOf(params, param::kFourDirections) == "1"; }
    static bool getFlashToEnd(const PlotParams& params) { return paramOf(params, param::kFlashWhenBlocked) != "0"; }
};

}   // namespace bworld
