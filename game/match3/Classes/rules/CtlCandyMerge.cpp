/*
 * Finds groups of one colour, clears them and puts specials in their place. startCheckMerge works
 * in passes: it describes each group while the board is untouched by hits, then clears them all,
 * then creates the specials. A group with a falling piece is queued for another check instead. The
 * usage counts go to the statistics on the way. canMerge stands apart: it compares colours only
 * and changes nothing.
 */
#include "game/match3/Classes/rules/CtlCandyMerge.h"

#include "game/match3/Classes/effects/EfxCandyMerge.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/rules/MatchGroups.h"
#include "game/match3/Classes/statistics/M3LevelEventStatisticalCenter.h"

#include <algorithm>

using cells::board;

namespace {

// A group that is about to vanish. All of them are looked at before the first is hit.
struct Match {
    std::vector<LogicPos> cells;
    s_merge_result result;
    kFbBeatType beatType;
    bool hasHoney;
};

// The flags are gathered over the whole group, so the piece that the player moved and the special
// may be different ones. A group without a moved piece is a plain match, even with a special in
// it.
kFbBeatType beatTypeOf(const MatchGroup& group) {
    bool byPlayer = false, hasSpecial = false, hasOwnSpecial = false;
    for (const LogicPos cell : group.cells) {
        const GameCandy& candy = *board().getCandy(cell);
        byPlayer |= candy.isUserOp();
        hasSpecial |= m3::isSpecial(candy.getType());
        hasOwnSpecial |= m3::isSpecial(candy.getType()) && candy.isOpCreate();
    }
    if (!byPlayer) return kBeatByMatch;
    if (!hasSpecial) return kBeatByMove;
    return hasOwnSpecial ? kBeatByOwnSpecial : kBeatByFreeSpecial;
}

bool sweeps(CANDY_TYPE special, LogicPos way) {
    if (special == kCandyHor) return way.y == 0;
    if (special == kCandyVer) return way.x == 0;
    // A bomb reaches two cells along its row and column: (2, 0) is covered, (1, 1) is not.
    return special == kCandyBomb && (way.x == 0 || way.y == 0) && way.length() <= 2;
}

// Plain pieces in the way of a special of their own group are left to it.
void cover(const MatchGroup& group) {
    for (const LogicPos special : group.cells) {
        // A special under a lock covers nothing, so its neighbours are hit by the match itself.
        if (board().getCtlGrid(special)->isTileLock()) continue;
        for (const LogicPos cell : group.cells)
            if (board().getCandy(cell)->getType() == kCandyNormal &&
                sweeps(board().getCandy(special)->getType(), cell - special))
                board().setState(cell, kGridCovered);
    }
}

void clear(const Match& match) {
    const bool makesSpecial = match.result.type != kCandyNone;
    for (const LogicPos at : match.cells) {
        CtlGrid& cell = *board().getCtlGrid(at);
        GameCandy* candy = cell.getCandy();
        if (!candy) continue;   // a special of this frame has taken it already
        // The cell where the new special will stand is hit even if it is covered.
        const bool isTarget = makesSpecial && at == match.result.pos;
        // Set before covered cells are skipped, so that they too pass the match on to their
        // neighbours.
        cell.setNeedBeatNaber();
        // Unlocked pieces are told to gather at the new special's cell; a locked one keeps its
        // place.
        if (makesSpecial && !cell.isTileLock()) {
            candy->setIsMerge(true);
            candy->setMoveTarPos(match.result.pos);
        }
        if (!isTarget && cell.getState() == kGridCovered) continue;

        // Honey under one cell counts for each cell of the group that is hit here. The flag was
        // read beforehand, so earlier hits can't change it.
        if (match.hasHoney) board().honeyEffect(at, match.beatType);
        if (m3::isSpecial(candy->getType())) CtlCandyMerge::reportUse(*candy);
        board().beat(at, match.beatType, isTarget);
    }
}

}   // namespace

void CtlCandyMerge::startCheckMerge(const CtlGridMap::CellSet& cells) {
    if (cells.none()) return;
    CtlGridMap::CellSet starts;
    board().eachCell([&](const CtlGrid& cell) {
        const int index = m3::indexOf(cell.getLogicPos());
        // Only cells that were asked for and can merge now may start a group.
        starts[index] = cells[index] && cell.canMerge();
    });

    // A piece that falls through a cell can't be hit there either.
    const auto falls = [](LogicPos cell) {
        return board().getCtlGrid(cell)->canStopMerge() || board().getState(cell) == kGridPassing;
    };
    const auto hasHoney = [](LogicPos cell) { return board().getTile(cell)->hasHoney(); };
    std::vector<Match> matches;
    for (const MatchGroup& group : MatchGroup::find(starts)) {
        // One falling piece holds back the whole group. All its cells are queued, so that the
        // match is found again later.
        if (std::ranges::any_of(group.cells, falls)) {
            for (const LogicPos cell : group.cells) board().addCheckMergeGrid(board().getCtlGrid(cell));
            continue;
        }
        // Covering changes only the states of cells. The result, the beat type and the honey are
        // all read before any piece is hit.
        cover(group);
        matches.push_back({group.cells, group.calcMergeResult(starts), beatTypeOf(group),
                           std::ranges::any_of(group.cells, hasHoney)});
    }

    for (const Match& match : matches) clear(match);
    // Specials appear only after the last group has been cleared, so no hit of that loop can
    // strike a new one.
    for (const Match& match : matches) {
        const s_merge_result& result = match.result;
        if (result.type == kCandyNone) continue;
        startCandyMerge(result.pos, result.type, result.color, result.isUserOp);
        if (result.isUserOp)
            m3::specialStatistics().appendOpCreateSpecialCandyInfo(result.type);
        else
            m3::specialStatistics().appendAutoCreateSpecialCandyInfo(result.type);
    }
    // Groups that were merely queued don't count.
    if (!matches.empty()) _autoMerge = true;
}

void CtlCandyMerge::reportUse(const GameCandy& special) {
    if (special.isOpCreate())
        m3::specialStatistics().appendUseOpSpecialCandyInfo(special.getType());
    else
        m3::specialStatistics().appendUseAutoSpecialCandyInfo(special.getType());
}

bool CtlCandyMerge::canMerge(LogicPos cell) const {
    const GameCandy* candy = board().getCandy(cell);
    if (!candy) return false;
    const auto same = [&](float x, float y) {
        const GameCandy* other = board().getCandy(cell + LogicPos(x, y));
        return other && other->getColor() == candy->getColor();
    };
    // The piece is in the middle of a line.
    if ((same(-1, 0) && same(1, 0)) || (same(0, -1) && same(0, 1))) return true;
    for (const float x : {-1.f, 1.f}) {
        // The piece is at the end of a line; x serves as the step along either axis. With the
        // piece in column 3, these are columns 4 and 5, or 2 and 1.
        if ((same(x, 0) && same(2 * x, 0)) || (same(0, x) && same(0, 2 * x))) return true;
        for (const float y : {-1.f, 1.f})
            if (same(x, 0) && same(0, y) && same(x, y)) return true;
    }
    return false;
}
