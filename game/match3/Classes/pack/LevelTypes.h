#pragma once

#include <cstdint>
#include <string>

// The words that levels are written in. Their numbers stand in files.

namespace m3 {

inline constexpr int kColumns = 9, kRows = 10, kCells = kColumns * kRows;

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
    kCandyPenguinBox,
    kCandyCoconut,
    kCandyFilbert,
    kCandyBottle,
    kCandyIceBox,
    kCandyMuncher = 15,
    kCandyClam,
    kCandyIceBlock,
    kCandyBox,
    kCandyLinked,
    kCandyTurkey,
    kCandyHorse = 23,
    kCandyHorseshoe,
    kCandyChest,
    kCandyLoose,
    kCandyReleaser,
    kCandyIced,
    kCandyFire,
    kCandyBird,
    kCandyMiniGame,
};

enum CANDY_COLOR : int32_t { kNoColor, kColorRed, kColorYellow, kColorGreen, kColorBlue, kColorPurple, kColorOrange };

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
    kGoalMuncher = 26,
    kGoalBird = 27,
    kGoalReleaser = 30,
    kGoalFire = 31,
    kGoalPet = 32,
    kGoalFirstMiniGame = 33,   // + the piece's data - 1
    kGoalTypes = 58,
};

// A piece that may drop in, and how likely it is.
struct s_drop_candy_mes {
    CANDY_TYPE type = kCandyNone;
    CANDY_COLOR color = kNoColor;
    int data = 0, weight = 0;
    bool operator==(const s_drop_candy_mes&) const = default;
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
    bool operator==(const s_portal&) const = default;
};

// A cell where pieces enter, drawn by the named rule.
struct s_spawn_tile {
    int row = 0, column = 0;
    std::string rule;
    bool operator==(const s_spawn_tile&) const = default;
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
