#pragma once

#include "engine/math/Vec.h"
#include "game/match3/Classes/pack/LevelTypes.h"

#include <cstdint>
#include <vector>

// The words of a match-3 level that is being played. Their numbers stand in records and reports.

// A place on the board: (column 0..8, row 0..9 from the top). Cut toward zero where it is read.
using LogicPos = engine::Vec2;

namespace m3 {

inline constexpr float kCellSize = 90;

constexpr bool onBoard(LogicPos cell) {
    return cell.x >= 0 && cell.x < kColumns && cell.y >= 0 && cell.y < kRows;
}
// Row by row, as in level files.
constexpr int indexOf(LogicPos cell) {
    return int(cell.y) * kColumns + int(cell.x);
}
constexpr LogicPos cellAt(int index) {
    return {float(index % kColumns), float(index / kColumns)};
}

constexpr LogicPos entranceOf(const s_portal& portal) {
    return {float(portal.fromColumn), float(portal.fromRow)};
}
constexpr LogicPos exitOf(const s_portal& portal) {
    return {float(portal.toColumn), float(portal.toRow)};
}
inline LogicPos cellOf(const s_spawn_tile& tile) {
    return {float(tile.column), float(tile.row)};
}

}   // namespace m3

enum kLevelType : int32_t { kMainLevel, kMiniLevel };

// What may happen to a cell at the moment.
enum GRID_STATE : int32_t {
    kGridEmpty,       // needs a piece
    kGridIdle,        // its piece rests
    kGridLent,        // its piece has only just left for the next cell
    kGridReceiving,   // a piece falls into it
    kGridPassing,     // the falling piece goes on
    kGridLanded,      // the piece bounces
    kGridWaiting,     // empty, and a piece will come from above
    kGridBeaten,      // something in it is being destroyed
    kGridSwapping,
    kGridSwapped,   // waits for the match test
    kGridCovered,   // matched, but left to a special of its group
    kGridPreHit,    // an effect is on its way
    kGridHorsePath,
};

// What a hit goes back to, for the reports. "Own" specials were made by a move of the player, "free" ones by a cascade
// or by the level.
enum kFbBeatType : int32_t {
    kBeatByMatch = 1,   // of a cascade
    kBeatByMove,
    kBeatByOwnSpecial,
    kBeatByFreeSpecial,
    kBeatByOwnPair,
    kBeatByFreePair,
    kBeatByMixedPair,
    kBeatByOwnRainbowPair,
    kBeatByFreeRainbowPair,
    kBeatByMixedRainbowPair,
};

// What a special does alone, and with another one.
enum EFX_TYPE : int32_t {
    kNoEfx,
    kEfxHor,
    kEfxVer,
    kEfxX,
    kEfxBomb,
    kEfxXHor,
    kEfxXVer,
    kEfxXBomb,
    kEfxXX,
    kEfxSmallCross,
    kEfxBigCrossHor,
    kEfxBigCrossVer,
    kEfxBigBomb,
    kEfxRainbow,   // with a plain piece
    kEfxRainbowBomb,
    kEfxRainbowX,
    kEfxRainbowStriped,
    kEfxKillAll,
};

enum EFX_LEVEL : int32_t { kEfxFew, kEfxSome, kEfxAll };

enum SHAKE_TYPE : int32_t {
    kShakeHor,
    kShakeSmallCross,
    kShakeVer,
    kShakeXX,
    kShakeXStriped,
    kShakeXBomb,
    kShakeBomb,
    kShakeBigBomb,
    kShakeBigCrossHor,
    kShakeBigCrossVer,
    kShakeKillAll,
};

enum BOOST_TYPE : int32_t { kNoBoost, kBoostHor, kBoostVer, kBoostX, kBoostBomb };
enum LOSE_TYPE : int32_t { kOutOfMoves = 1, kOutOfTime = 2, kNoMoveLeft = 3 };
enum ZYR_DIR : int32_t { kNoDir, kUp, kDown, kLeft, kRight };
using REV_OVI = ZYR_DIR;

struct s_candy_mes {
    LogicPos pos;
    CANDY_TYPE type = kCandyNone;
    CANDY_COLOR color = kNoColor;
    int data = 0;
};

struct s_boost_mes {
    BOOST_TYPE kind = kNoBoost;
    CANDY_COLOR color = kNoColor;
};

// The pieces that a lesson needs, in the order in which they drop into a cell.
struct s_guide_spawn {
    int row = 0, column = 0;
    std::vector<s_drop_candy_mes> pieces;

    LogicPos cell() const { return {float(column), float(row)}; }
};

// A swap of the player, from the cell where the swipe began.
struct s_grid_exchange {
    LogicPos from, to;
};

namespace m3 {

// A piece as one number: its type + 64 x its colour + 512 x its data. 0 is none.
constexpr int32_t candyWord(CANDY_TYPE type, CANDY_COLOR color, int data) {
    return int32_t((uint32_t(type) & 63) | (uint32_t(color) & 7) << 6 | uint32_t(data) << 9);
}
constexpr s_candy_mes candyOfWord(LogicPos cell, int32_t word) {
    return {cell, CANDY_TYPE(word & 63), CANDY_COLOR(word >> 6 & 7), word >> 9};
}

constexpr bool isSpecial(CANDY_TYPE type) {
    return type >= kCandyHor && type <= kCandyRainbow;
}
constexpr bool isStriped(CANDY_TYPE type) {
    return type == kCandyHor || type == kCandyVer;
}
// The special that a booster puts on the board.
constexpr CANDY_TYPE pieceOf(BOOST_TYPE boost) {
    return boost >= kBoostHor && boost <= kBoostBomb ? CANDY_TYPE(boost - kBoostHor + kCandyHor) : kCandyNone;
}

// From one cell to its neighbour.
constexpr ZYR_DIR direction(LogicPos from, LogicPos to) {
    if (from.x != to.x) return from.x > to.x ? kLeft : kRight;
    return from.y > to.y ? kUp : kDown;
}
constexpr LogicPos neighbour(LogicPos cell, ZYR_DIR dir) {
    constexpr LogicPos kSteps[] = {{0, 0}, {0, -1}, {0, 1}, {-1, 0}, {1, 0}};
    return cell + kSteps[dir];
}
inline constexpr ZYR_DIR kDirections[] = {kUp, kDown, kLeft, kRight};

}   // namespace m3
