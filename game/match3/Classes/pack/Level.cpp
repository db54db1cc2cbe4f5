#include "game/match3/Classes/pack/Level.h"

#include <algorithm>

std::string s_level_cfg::findMistake() const {
    const auto offBoard = [](const s_portal& portal) {
        return !m3::onBoard(portal.entrance()) || !m3::onBoard(portal.exit());
    };
    const auto unknown = [](const s_win_condition& goal) { return goal.type < 0 || goal.type >= kGoalTypes; };

    if (std::ranges::none_of(tileMap, [](uint32_t word) { return word & m3::kIsCell; })) return "it has no cell";
    if (!rules.contains(RULE_NAME[0])) return std::string("it lacks the rule \"") + RULE_NAME[0] + "\"";
    if (scoreTargets.size() != 3) return "it hasn't three score targets";
    if (std::ranges::any_of(goals, unknown)) return "it has a goal of no known type";
    if (std::ranges::any_of(portals, offBoard)) return "a portal lies off the board";
    for (const s_spawn_tile& tile : spawnTiles)
        if (!m3::onBoard(tile.cell())) return "a spawn cell lies off the board";
    return "";
}
