/*
 * Chooses the cell that an X is to hit. findXTarget tries the open goals one by one and falls back
 * on ranks when none of them has a target. Both searches collect the fitting cells first and leave
 * the pick to anyOf. Nothing here marks the chosen cell, so the caller must do that before the
 * next search.
 */
#include "game/match3/Classes/effects/x/XTargets.h"

#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/pieces/Cells.h"

using cells::board;

namespace {

bool isWorthAHit(const CtlGrid& cell) {
    return cell.isTileLock() || (cell.getCandy() && cell.getCandy()->canBeatByX());
}

bool serves(const CtlGrid& cell, WIN_CANDY goal) {
    if (goal == kGoalPaper) return cell.getTile()->hasPaper();
    if (goal == kGoalPet) return cell.getTile()->hasPet();
    return cell.getCandy() && cell.getCandy()->helps(goal);
}

// A filbert is helped by clearing what it stands on.
const CtlGrid& belowFilbert(const CtlGrid& filbert) {
    // Rows count downwards. The first fitting cell wins, and the filbert's own cell is the answer
    // when none fits.
    for (LogicPos place = filbert.getLogicPos(); ++place.y < m3::kRows;) {
        const CtlGrid* cell = board().getCtlGrid(place);
        if (cell && cell->canFakeBeat() && (!cell->getCandy() || cell->getCandy()->canBeatByX())) return *cell;
    }
    return filbert;
}

std::optional<LogicPos> findPosByWinType(WIN_CANDY goal, LogicPos from) {
    std::vector<LogicPos> found;
    board().eachCell([&](const CtlGrid& cell) {
        if (!cell.canFakeBeat() || !serves(cell, goal)) return;
        const bool isFreeFilbert =
            goal == kGoalFilbert && cell.getCandy()->getType() == kCandyFilbert && !cell.isTileLock();
        // For this goal serves has ruled out a null candy, so the type could be read above without
        // a test. A locked filbert is aimed at itself.
        const CtlGrid& target = isFreeFilbert ? belowFilbert(cell) : cell;
        if (isWorthAHit(target)) found.push_back(target.getLogicPos());
    });
    // Without a pot to break, an X that starts on honey carries some to where there is none.
    if (found.empty() && goal == kGoalHoney && board().canInfectHoney(from)) {
        found = cells::where([](const CtlGrid& cell) {
            return cell.canFakeBeat() && cell.getCandy() && !cell.getTile()->hasHoney() && isWorthAHit(cell);
        });
    }
    return cells::anyOf(found);
}

int rankOf(const CtlGrid& cell) {
    // Past this test an unlocked cell must have a candy, so its rank can be read.
    if (!cell.canFakeBeat() || !isWorthAHit(cell)) return 0;
    return cell.isTileLock() ? 1 : cell.getCandy()->getXRank();
}

std::optional<LogicPos> findPosByLevel() {
    // A candy whose rank is outside 1 to 3 is not chosen.
    for (const int rank : {1, 2, 3})
        if (const auto found = cells::anyOf(cells::where([rank](const CtlGrid& cell) { return rankOf(cell) == rank; })))
            return found;
    return {};
}

}   // namespace

std::optional<LogicPos> findXTarget(LogicPos from) {
    std::vector<WIN_CANDY> goals = CtlWinCondition::getInstance()->getNeedColWinType();
    // The list is a copy that shrinks by one goal a turn, which ends the loop.
    while (!goals.empty())
        if (const auto found = findPosByWinType(cells::takeAny(goals), from)) return found;
    return findPosByLevel();
}
