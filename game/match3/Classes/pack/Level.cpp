/*
 * Looks for the first thing that makes a level unplayable and words it as the end of a sentence.
 * The tests run in a fixed order, so a level with several mistakes reports just one.
 */
#include "game/match3/Classes/pack/Level.h"

#include <algorithm>

namespace {

bool isOnBoard(int row, int column) {
    return row >= 0 && row < m3::kRows && column >= 0 && column < m3::kColumns;
}

}   // namespace

std::string s_level_cfg::findMistake() const {
    const auto offBoard = [](const s_portal& portal) {
        return !isOnBoard(portal.fromRow, portal.fromColumn) || !isOnBoard(portal.toRow, portal.toColumn);
    };
    // Types 0 to 57 pass. kNoGoal, being -1, fails, and so does kGoalTypes itself.
    const auto unknown = [](const s_win_condition& goal) { return goal.type < 0 || goal.type >= kGoalTypes; };

    if (std::ranges::none_of(tileMap, [](uint32_t word) { return word & m3::kIsCell; })) return "it has no cell";
    if (!rules.contains(RULE_NAME[0])) return std::string("it lacks the rule \"") + RULE_NAME[0] + "\"";
    if (scoreTargets.size() != 3) return "it hasn't three score targets";
    if (std::ranges::any_of(goals, unknown)) return "it has a goal of no known type";
    if (std::ranges::any_of(portals, offBoard)) return "a portal lies off the board";
    for (const s_spawn_tile& tile : spawnTiles)
        if (!isOnBoard(tile.row, tile.column)) return "a spawn cell lies off the board";
    return "";
}
