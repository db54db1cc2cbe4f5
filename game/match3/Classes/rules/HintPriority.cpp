/*
 * Works out what a piece would complete in a cell, and ranks swaps as hints by it. The constructor
 * of Surroundings does the reading of the board and condenses it into pairs and corners; the other
 * methods look only at these, so an object goes stale once the board changes. A caller gets a
 * priority first and then passes it to calcTipBorder, with the same direction and colour, to learn
 * the cells. Swaps of two specials are ranked by their types alone.
 */
#include "game/match3/Classes/rules/HintPriority.h"

#include "game/match3/Classes/board/CtlGridMap.h"
#include "game/match3/Classes/pieces/GameCandy.h"

#include <algorithm>

namespace m3 {

namespace {

// From a cell to the two of each MERGE_CHECK_DIR, the nearer first.
constexpr LogicPos kPairs[6][2] = {
    {{0, -1}, {0, -2}}, {{0, 1}, {0, 2}}, {{-1, 0}, {-2, 0}}, {{1, 0}, {2, 0}}, {{-1, 0}, {1, 0}}, {{0, -1}, {0, 1}},
};
// And to the far corner of each square.
constexpr LogicPos kCorners[4] = {{-1, -1}, {1, -1}, {-1, 1}, {1, 1}};

constexpr MERGE_CHECK_DIR kSides[] = {kPairUp, kPairDown, kPairLeft, kPairRight};

constexpr MERGE_CHECK_DIR sideOf(TIP_FROM_DIR from) {
    return kSides[from];
}
// Flips the lowest bit, which turns up into down and left into right, 2 into 3. It relies on the
// order of the enum and holds for the four sides only.
constexpr MERGE_CHECK_DIR opposite(MERGE_CHECK_DIR side) {
    return MERGE_CHECK_DIR(side ^ 1);
}
constexpr bool isUpright(TIP_FROM_DIR from) {
    return from == kFromAbove || from == kFromBelow;
}

// The line that a piece crosses when it comes from there: the pair round the cell, and the two beyond.
struct Crossing {
    MERGE_CHECK_DIR middle, before, after;
};
// A piece from above crosses the row: `middle` is its neighbours left and right, `before` the two
// cells to the left, `after` the two to the right.
constexpr Crossing crossingOf(TIP_FROM_DIR from) {
    return isUpright(from) ? Crossing{kPairAcross, kPairLeft, kPairRight} : Crossing{kPairAlong, kPairUp, kPairDown};
}

s_forbidden_info pieceAt(LogicPos at) {
    const CtlGrid* cell = CtlGridMap::getInstance()->getCtlGrid(at);
    if (!cell || !cell->canMerge() || !cell->getCandy()->getMergeType()) return {};
    return {true, cell->getCandy()->getColor(), cell->getCandy()->getMergeType()};
}

// Two invalid ones are equal as well, and the result is then invalid too.
s_forbidden_info common(const s_forbidden_info& a, const s_forbidden_info& b) {
    return a == b ? a : s_forbidden_info{};
}

}   // namespace

int calcRainbowMergePriority(CANDY_TYPE partner) {
    if (partner == kCandyRainbow) return kTipTwoRainbows;
    if (partner == kCandyNormal) return kTipRainbowNormal;
    return isSpecial(partner) ? kTipRainbowSpecial : kTipOtherPair;
}

// X is tested before the bomb, so X with a bomb ranks as kTipXSpecial and not as kTipBombStriped.
int calcHVXBMergePriority(CANDY_TYPE a, CANDY_TYPE b) {
    if (!isSpecial(a) || !isSpecial(b) || a == kCandyRainbow || b == kCandyRainbow) return kTipOtherPair;
    if (a == kCandyX || b == kCandyX) return kTipXSpecial;
    if (a == kCandyBomb && b == kCandyBomb) return kTipTwoBombs;
    return a == kCandyBomb || b == kCandyBomb ? kTipBombStriped : kTipTwoStriped;
}

Surroundings::Surroundings(LogicPos cell) : _cell(cell) {
    std::array<s_forbidden_info, 4> near;
    for (const MERGE_CHECK_DIR side : kSides) {
        near[side] = pieceAt(cell + kPairs[side][0]);
        _pairs[side] = common(near[side], pieceAt(cell + kPairs[side][1]));
    }
    _pairs[kPairAcross] = common(near[kPairLeft], near[kPairRight]);
    _pairs[kPairAlong] = common(near[kPairUp], near[kPairDown]);
    for (size_t i = 0; i < _corners.size(); ++i) {
        const LogicPos corner = kCorners[i];
        const s_forbidden_info sides =
            common(near[corner.x < 0 ? kPairLeft : kPairRight], near[corner.y < 0 ? kPairUp : kPairDown]);
        if (sides.isValid) _corners[i] = common(sides, pieceAt(cell + corner));
    }
}

bool Surroundings::completes(const GameCandy& piece) const {
    const s_forbidden_info own{true, piece.getColor(), piece.getMergeType()};
    return std::ranges::count(_pairs, own) || std::ranges::count(_corners, own);
}

// Goes by colour alone, without the merge type, since the piece need not exist yet.
bool Surroundings::completes(CANDY_COLOR color) const {
    const auto has = [&](const s_forbidden_info& info) { return info.isValid && info.color == color; };
    return std::ranges::any_of(_pairs, has) || std::ranges::any_of(_corners, has);
}

// Tries the shapes from best to worst, so the first hit is the answer. For a piece from above, one
// match on each side fills the gap; if the cell beyond on one side matches too, that makes four,
// on both sides five.
int Surroundings::calcMergePriority(TIP_FROM_DIR from, CANDY_COLOR color, int mergeType) const {
    const Crossing line = crossingOf(from);
    const bool fillsGap = hasPair(line.middle, color);
    const int beyond = hasPair(line.before, color) + hasPair(line.after, color);

    if (fillsGap && beyond == 2) return kTipFive;
    if (const int bomb = bombPriority(from, color); bomb != kNoTip) return bomb;
    if (fillsGap && beyond == 1) return isUpright(from) ? kTipFourAcross : kTipFourDown;

    // The dot product drops the squares that would need the cell the piece has just left. From
    // above, the origin is (0, -1): the upper corners give 1 and are skipped, the lower ones give
    // -1 and yield 14 or 15.
    const LogicPos origin = kPairs[sideOf(from)][0];
    for (size_t i = 0; i < _corners.size(); ++i)
        if (_corners[i].isValid && _corners[i].color == color && kCorners[i].dot(origin) < 0)
            return kTipSquare + int(i);

    const s_forbidden_info own{true, color, mergeType};
    // The side that the piece comes from is left out, because the nearer cell of that pair is the
    // one it leaves.
    for (const MERGE_CHECK_DIR pair : {opposite(sideOf(from)), line.before, line.after, line.middle})
        if (_pairs[pair] == own) return kTipThree;
    return kNoTip;
}

// The piece ends a run straight ahead, and at the same time one that it crosses.
int Surroundings::bombPriority(TIP_FROM_DIR from, CANDY_COLOR color) const {
    if (!hasPair(opposite(sideOf(from)), color) || _pairs[sideOf(from)].isValid) return kNoTip;
    const Crossing line = crossingOf(from);
    // From above, with two matches below: one more on each side makes a cross, two more on one
    // side a corner.
    if (hasPair(line.middle, color)) return kTipCross;
    const bool oneSide = _pairs[line.before].isValid != _pairs[line.after].isValid;
    return oneSide && (hasPair(line.before, color) || hasPair(line.after, color)) ? kTipCorner : kNoTip;
}

std::vector<LogicPos> Surroundings::calcTipBorder(int priority, TIP_FROM_DIR from, CANDY_COLOR color) const {
    std::vector<LogicPos> cells{_cell};
    if (priority >= kTipSquare && priority < kTipThree) {
        const LogicPos corner = kCorners[priority - kTipSquare];
        cells.insert(cells.end(), {_cell + LogicPos(0, corner.y), _cell + LogicPos(corner.x, 0), _cell + corner});
        return cells;
    }

    const Crossing line = crossingOf(from);
    const bool isStraight = priority == kTipFive || priority == kTipFourDown || priority == kTipFourAcross;
    // The pair round the cell comes last and may share cells with those before it, hence the test
    // for duplicates. For four across with two matches on the left and one on the right, the left
    // pair adds two cells and the middle one just the right neighbour. A straight shape leaves out
    // the pair ahead, which lies off its line, and a three stops at the first pair found.
    for (const MERGE_CHECK_DIR pair : {kPairUp, kPairDown, kPairLeft, kPairRight, line.middle}) {
        if (pair == sideOf(from) || !hasPair(pair, color) || (isStraight && pair == opposite(sideOf(from)))) continue;
        for (const LogicPos way : kPairs[pair])
            if (!std::ranges::count(cells, _cell + way)) cells.push_back(_cell + way);
        if (priority == kTipThree) break;
    }
    return cells;
}

bool Surroundings::hasPair(MERGE_CHECK_DIR pair, CANDY_COLOR color) const {
    return _pairs[pair].isValid && _pairs[pair].color == color;
}

}   // namespace m3
