/*
 * Rates the possible swaps by trying each movable neighbour in the place of each movable piece;
 * the lower the number, the better the swap. startTip keeps the best one and sets its pieces
 * hopping, and stopTip puts them back. The two calcPos methods ask the same Surroundings the
 * opposite question, where a piece would complete nothing, for use while a board is being dealt.
 */
#include "game/match3/Classes/rules/CtlCandyIdel.h"

#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/tables/PieceLists.h"

#include <utility>

using cells::board;

namespace {

constexpr TIP_FROM_DIR kOrigins[] = {kFromAbove, kFromBelow, kFromLeft, kFromRight};
constexpr int kHintZ = 30;   // and the row: a hopping piece covers the one above it

int pairPriority(CANDY_TYPE standing, CANDY_TYPE coming) {
    // Only the standing piece is tested for a rainbow. The same pair comes up again with the roles
    // exchanged, since each cell takes its turn as target.
    if (standing == kCandyRainbow)
        return m3::isListed(CANDY_RAINBOW_MATH_ARRAY, coming) ? m3::calcRainbowMergePriority(coming) : m3::kNoTip;
    const bool combine =
        m3::isListed(CANDY_SPE_MERGE_TYPE_ARRAY, standing) && m3::isListed(CANDY_SPE_MERGE_TYPE_ARRAY, coming);
    return combine ? m3::calcHVXBMergePriority(standing, coming) : m3::kNoTip;
}

// Tries each neighbour in the target's place.
void improveTip(const CtlGrid& target, s_tip_info& best) {
    const LogicPos to = target.getLogicPos();
    const m3::Surroundings surroundings(to);
    for (const TIP_FROM_DIR dir : kOrigins) {
        const CtlGrid* cell = board().getCtlGrid(m3::neighbour(to, m3::kDirections[dir]));
        // This also has to rule out empty cells, as the piece is used unchecked below.
        if (!cell || !cell->canTouchMove()) continue;
        const GameCandy& candy = *cell->getCandy();
        int priority = pairPriority(target.getCandy()->getType(), candy.getType());
        // A neighbour that can't merge may still count as a pair; one that can takes the better of
        // both numbers.
        if (cell->canMerge())
            priority = std::min(priority, surroundings.calcMergePriority(dir, candy.getColor(), candy.getMergeType()));
        // Strictly less, so the first of equal swaps stays.
        if (priority < best.priority) best = {priority, dir, cell->getLogicPos(), to, {}};
    }
}

void put(GameCandy* piece, LogicPos cell) {
    board().setCandy(cell, piece);
    piece->setPosition(board().getGridPosition(cell));
}

}   // namespace

void CtlCandyIdel::init() {
    // Forgets the hint without touching the pieces; stopTip is the one that calms them.
    _tip = {};
    _hinting.clear();
}

s_tip_info CtlCandyIdel::getShowTipInfo() const {
    s_tip_info best;
    board().eachCell([&](const CtlGrid& cell) {
        if (cell.canTouchMove()) improveTip(cell, best);
    });
    return best;
}

void CtlCandyIdel::startTip() {
    stopTip();
    _tip = getShowTipInfo();
    if (_tip.priority == m3::kNoTip) return;
    // The numbers are ordered by kind: pairs come first, then lines and squares. The colour is
    // that of the piece that would move in.
    if (_tip.priority <= m3::kTipRainbowNormal)
        _tip.cells = {_tip.from, _tip.to};
    else if (_tip.priority <= m3::kTipThree)
        _tip.cells =
            m3::Surroundings(_tip.to).calcTipBorder(_tip.priority, _tip.dir, board().getCandy(_tip.from)->getColor());
    startAnimation();
}

void CtlCandyIdel::stopTip() {
    _tip = {};
    for (GameCandy* candy : std::exchange(_hinting, {})) {
        // A hinted piece may have vanished in the meantime.
        if (!candy) continue;
        candy->stopIdelAni();
        candy->setLocalZ(candy->kind().z);
    }
}

int CtlCandyIdel::calcPosMathCandy(const std::vector<GameCandy*>& pieces, LogicPos cell) const {
    const m3::Surroundings surroundings(cell);
    for (size_t i = 0; i < pieces.size(); ++i)
        if (!surroundings.completes(*pieces[i])) return int(i);
    return -1;
}

void CtlCandyIdel::calcPosToExchange(GameCandy* piece, LogicPos cell, const std::vector<LogicPos>& others) const {
    const m3::Surroundings here(cell);
    for (const LogicPos there : others) {
        GameCandy* other = board().getCandy(there);
        // Two pieces of one colour would change nothing.
        if (!other || other->getColor() == piece->getColor()) continue;
        // Both tests are made while the two pieces still stand in their old places.
        if (here.completes(*other) || m3::Surroundings(there).completes(*piece)) continue;
        put(piece, there);
        return put(other, cell);
    }
}

// The piece that is to move, and those that it would join; of a pair, both.
void CtlCandyIdel::startAnimation() {
    std::vector<LogicPos> cells{_tip.from};
    // The target's piece would be swapped out of a line, so it stays still: in a line of three,
    // the mover and two others hop.
    for (const LogicPos cell : _tip.cells)
        if (cell != _tip.from && (cell != _tip.to || _tip.cells.size() == 2)) cells.push_back(cell);
    for (const LogicPos cell : cells) {
        GameCandy* candy = board().getCandy(cell);
        candy->playIdelAni();
        candy->setLocalZ(kHintZ + int(cell.y));
        _hinting.emplace_back(candy);
    }
}
