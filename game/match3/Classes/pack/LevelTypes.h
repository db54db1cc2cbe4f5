#pragma once

#include <cstdint>
#include <string>

// The words that levels are written in. Their numbers stand in files.

namespace m3 {

inline constexpr int kColumns = 9, kRows = 10, kCells = kColumns * kRows;

// A cell's attribute word: what lies there.
enum Attribute : uint32_t {
    kIsCell = 1,
    kPaper = 1 << 1,
    kLock = 1 << 2,
    kSpawnPoint = 1 << 3,
    kFilbertEntry = 1 << 4,
    kFilbertExit = 1 << 5,
    kIceBoxed = 1 << 6,
    kHoney = 1 << 7,
    kHorseRoad = 1 << 8,
    kIced = 1 << 9,
    kPetMask = 1 << 10,
    kPet = 1 << 11,
    kPuzzle = 1 << 12,
    kCurtain = 1 << 13,
    kNoGround = 1 << 22,
};

// And a number that belongs to one of these. Those that share their bits are never on one cell.
struct AttributeData {
    int shift = 0, bits = 0;

    constexpr int of(uint32_t word) const { return int(word >> shift & ((1u << bits) - 1)); }
    constexpr uint32_t word(int data) const { return uint32_t(data) << shift; }
};
inline constexpr AttributeData kMorePaper{23, 1}, kMoreIce{24, 1};   // a second layer
inline constexpr AttributeData kIsCurtainTop{25, 1}, kIceBoxCorner{25, 2}, kMaskLook{27, 2}, kPetLook{29, 3},
    kRoadDirection{29, 3};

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
