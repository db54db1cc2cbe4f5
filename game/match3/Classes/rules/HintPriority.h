#pragma once

#include "game/match3/Classes/M3Types.h"

#include <array>
#include <vector>

class GameCandy;

// Where a piece comes from, seen from the cell that it is swapped into.
enum TIP_FROM_DIR : int32_t { kFromAbove, kFromBelow, kFromLeft, kFromRight };

// Two cells near a third one: the next two in a direction, or one on each side.
enum MERGE_CHECK_DIR : int32_t { kPairUp, kPairDown, kPairLeft, kPairRight, kPairAcross, kPairAlong };

// Pieces of one kind that lack only one more.
struct s_forbidden_info {
    bool isValid = false;
    CANDY_COLOR color = kNoColor;
    int mergeType = 0;

    bool operator==(const s_forbidden_info&) const = default;
};

namespace m3 {

// What a swap is worth as a hint: the lower, the better.
enum TipPriority : int {
    kTipTwoRainbows,
    kTipRainbowSpecial,
    kTipTwoBombs,
    kTipBombStriped,
    kTipXSpecial,
    kTipTwoStriped,
    kTipRainbowNormal,
    kTipFive,
    kTipCross,
    kTipCorner,
    kTipFourDown,
    kTipFourAcross,
    kTipSquare,   // to 15: up left, up right, down left, down right
    kTipThree = 16,
    kTipOtherPair = 999,
    kNoTip = 1000,
};

int calcRainbowMergePriority(CANDY_TYPE partner);
int calcHVXBMergePriority(CANDY_TYPE a, CANDY_TYPE b);

// What lies round a cell at the moment, and so what a piece would complete there.
class Surroundings {
public:
    explicit Surroundings(LogicPos cell);

    bool completes(const GameCandy& piece) const;   // a line of three, or a square
    bool completes(CANDY_COLOR color) const;

    int calcMergePriority(TIP_FROM_DIR from, CANDY_COLOR color, int mergeType) const;
    // The cells of the line, corner or square that such a swap makes, this one first.
    std::vector<LogicPos> calcTipBorder(int priority, TIP_FROM_DIR from, CANDY_COLOR color) const;

private:
    bool hasPair(MERGE_CHECK_DIR pair, CANDY_COLOR color) const;
    int bombPriority(TIP_FROM_DIR from, CANDY_COLOR color) const;

    LogicPos _cell;
    std::array<s_forbidden_info, 6> _pairs;     // by MERGE_CHECK_DIR
    std::array<s_forbidden_info, 4> _corners;   // three of a square, in the order of their priorities
};

}   // namespace m3
