#pragma once

#include "engine/math/Vec.h"

#include <cstdint>
#include <string>
#include <vector>

// The words of match-3. Their numbers stand in level files, records and reports.

// A place on the board: (column 0..8, row 0..9 from the top). Cut toward zero where it is read.
using LogicPos = engine::Vec2;

namespace m3 {

inline constexpr int kColumns = 9, kRows = 10, kCells = kColumns * kRows;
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

// What the board itself reads of a cell's attribute word; the other bits are its tile's.
enum Attribute : uint32_t {
    kIsCell = 1,
    kSpawnPoint = 8,
    kFilbertEntry = 16,
    kFilbertExit = 32,
    kIceBoxed = 1 << 6,
    kIced = 1 << 9,
};

}   // namespace m3

enum kLevelType : int32_t { kMainLevel, kMiniLevel };

enum CANDY_TYPE : int32_t {
    kCandyNone,
    kCandyNormal,
    kCandyHor,   // clears its row
    kCandyVer,   // clears its column
    kCandyX,     // flies to where it helps
    kCandyBomb,
    kCandyRainbow,
    kCandyDoughnut = 7,
    kCandyHoneypot,
    kCandyPenguin,
    kCandyCoconut,
    kCandyFilbert,
    kCandyBottle,
    kCandyIceBox,
    kCandyEater = 15,
    kCandyClam,
    kCandyIceBlock,
    kCandyBox,
    kCandyLinked,
    kCandyTurkey,
    kCandyHorse = 23,
    kCandyStep,
    kCandyChest,
    kCandyLoose,
    kCandyReleaser,
    kCandyIced,
    kCandyFire,
    kCandyBird,
    kCandyMiniGame,
};

enum CANDY_COLOR : int32_t { kNoColor, kColorRed, kColorYellow, kColorGreen, kColorBlue, kColorPurple, kColorOrange };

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

// What a level can ask for.
enum WIN_CANDY : int32_t {
    kNoGoal = -1,
    kGoalFirstColor = 0,   // + colour - 1
    kGoalBottle = 6,
    kGoalPaper = 7,
    kGoalFilbert = 8,
    kGoalDoughnut = 13,
    kGoalChest = 14,
    kGoalStriped = 15,
    kGoalLock = 16,
    kGoalRainbow = 17,
    kGoalClam = 18,
    kGoalBomb = 19,
    kGoalX = 20,
    kGoalIce = 21,
    kGoalTurkey = 23,
    kGoalHoney = 24,
    kGoalHorse = 25,
    kGoalEater = 26,
    kGoalBird = 27,
    kGoalReleaser = 30,
    kGoalFire = 31,
    kGoalPet = 32,
    kGoalFirstMiniGame = 33,   // + the piece's data - 1
    kGoalTypes = 58,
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

// A piece that may drop in, and how likely it is.
struct s_drop_candy_mes {
    CANDY_TYPE type = kCandyNone;
    CANDY_COLOR color = kNoColor;
    int data = 0, weight = 0;
    bool operator==(const s_drop_candy_mes&) const = default;
};

struct s_boost_mes {
    BOOST_TYPE kind = kNoBoost;
    CANDY_COLOR color = kNoColor;
};

struct s_win_condition {
    WIN_CANDY type = kNoGoal;
    int count = 0;
    bool operator==(const s_win_condition&) const = default;
};

// What falls into one cell comes out of another; an animated portal is seen, and pieces fade through it.
struct s_portal {
    int fromRow = 0, fromColumn = 0, toRow = 0, toColumn = 0;
    bool animated = false;

    LogicPos entrance() const { return {float(fromColumn), float(fromRow)}; }
    LogicPos exit() const { return {float(toColumn), float(toRow)}; }
    bool operator==(const s_portal&) const = default;
};

// A cell where pieces enter, drawn by the named rule.
struct s_spawn_tile {
    int row = 0, column = 0;
    std::string rule;

    LogicPos cell() const { return {float(column), float(row)}; }
    bool operator==(const s_spawn_tile&) const = default;
};

// The pieces that a lesson needs, in the order in which they drop into a cell.
struct s_guide_spawn {
    int row = 0, column = 0;
    std::vector<s_drop_candy_mes> pieces;

    LogicPos cell() const { return {float(column), float(row)}; }
};

struct s_filbert_mes {
    int minExist = 0, maxExist = 0, minStep = 0;
    bool operator==(const s_filbert_mes&) const = default;
};

struct s_ginger_mes {
    int maxExist = 0;
    float bornRate = 0;
    bool operator==(const s_ginger_mes&) const = default;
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
