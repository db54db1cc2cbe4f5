/*
 * Keeps one table row for each type of piece that can be made, and makes pieces from it.
 * createCandy looks up the row, calls its maker, sets the drawing order and then passes cell,
 * type, colour and data to candyInit. Makers take no arguments, so several types can share one, as
 * the striped pieces, the X and the bomb share make::special; they learn their type in candyInit.
 * A new type needs a row here, or it can't be created.
 */
#include "game/match3/Classes/pieces/CandyKinds.h"

#include "engine/base/Log.h"
#include "game/match3/Classes/pieces/GameCandy.h"
#include "game/match3/Classes/pieces/Makers.h"

#include <algorithm>

namespace {

// Can't be swapped and doesn't fall, though a match beside it may still hit it, as the `beside`
// column tells.
constexpr uint8_t kFixed = 0;
constexpr uint8_t kLoose = CandyKind::move | CandyKind::fall | CandyKind::slide;
// All six abilities, 63 as a number. The row of kCandyMiniGame takes away the colour, 16, and
// keeps 47.
constexpr uint8_t kCandy = kLoose | CandyKind::match | CandyKind::colour | CandyKind::tile;

// clang-format off
constexpr CandyKind kKinds[] = {
    // type            can                                  z   beside  X   score  goal
    {kCandyNormal,     kCandy,                              30, false,  3,  50,    kNoGoal,       make::normal},
    {kCandyHor,        kCandy,                              30, false,  2,  50,    kGoalStriped,  make::special},
    {kCandyVer,        kCandy,                              30, false,  2,  50,    kGoalStriped,  make::special},
    {kCandyX,          kCandy,                              30, false,  2,  50,    kGoalX,        make::special},
    {kCandyBomb,       kCandy,                              30, false,  2,  100,   kGoalBomb,     make::special},
    {kCandyRainbow,    kLoose | CandyKind::tile,            30, false,  0,  100,   kGoalRainbow,  make::rainbow},
    {kCandyDoughnut,   kLoose,                              30, true,   0,  100,   kGoalDoughnut, make::doughnut},
    {kCandyHoneypot,   kLoose,                              30, true,   0,  100,   kNoGoal,       make::honeypot},
    {kCandyPenguinBox, kFixed,                              80, true,   0,  1000,  kNoGoal,       make::penguinBox},
    {kCandyCoconut,    kFixed,                              80, true,   1,  100,   kNoGoal,       make::coconut},
    {kCandyFilbert,    CandyKind::move | CandyKind::fall,   80, false,  0,  1000,  kGoalFilbert,  make::filbert},
    {kCandyBottle,     kFixed,                              30, true,   1,  100,   kGoalBottle,   make::bottle},
    {kCandyIceBox,     kFixed,                              30, true,   1,  100,   kNoGoal,       make::iceBox},
    {kCandyMuncher,    kFixed,                              80, true,   0,  0,     kGoalMuncher,  make::muncher},
    {kCandyClam,       kLoose,                              30, true,   0,  100,   kGoalClam,     make::clam},
    {kCandyIceBlock,   kLoose,                              30, true,   0,  100,   kGoalIce,      make::iceBlock},
    {kCandyBox,        kFixed,                              30, true,   0,  0,     kGoalIce,      make::box},
    {kCandyLinked,     kFixed,                              30, true,   1,  100,   kNoGoal,       make::linked},
    {kCandyTurkey,     kFixed,                              80, true,   0,  100,   kNoGoal,       make::turkey},
    {kCandyHorse,      kFixed,                              80, false,  0,  100,   kNoGoal,       make::horse},
    {kCandyHorseshoe,  kCandy,                              30, false,  0,  50,    kNoGoal,       make::horseshoe},
    {kCandyChest,      kFixed,                              80, true,   1,  0,     kNoGoal,       make::chest},
    {kCandyLoose,      kLoose,                              30, true,   1,  100,   kNoGoal,       make::loose},
    {kCandyReleaser,   kLoose,                              30, true,   1,  100,   kGoalReleaser, make::releaser},
    {kCandyIced,       kFixed,                              40, true,   1,  100,   kNoGoal,       make::iced},
    {kCandyFire,       kFixed,                              80, true,   0,  0,     kGoalFire,     make::fire},
    {kCandyBird,       kFixed,                              80, true,   0,  100,   kGoalBird,     make::birdBlock},
    {kCandyMiniGame,   kCandy & ~CandyKind::colour,         30, false,  0,  0,     kNoGoal,       make::miniGameObject},
};
// clang-format on

}   // namespace

// Searches the rows by type and not by position, since the numbers have gaps and kCandyNone has no
// row. The pointer leads into the constant table: it stays valid for the whole run and isn't to be
// deleted.
const CandyKind* CandyKind::of(CANDY_TYPE type) {
    const CandyKind* found = std::ranges::find(kKinds, type, &CandyKind::type);
    return found == std::end(kKinds) ? nullptr : found;
}

GameCandy* GameCandyFactory::createCandy(LogicPos cell, CANDY_TYPE type, CANDY_COLOR color, int data,
                                         bool displayOnly) {
    const CandyKind* kind = CandyKind::of(type);
    // A type can come from a packed level, where the reader casts the byte without testing it, so
    // a number without a row has to be expected here. Callers must be ready for null.
    if (!kind) {
        engine::log("There is no match-3 piece of type %d", int(type));
        return nullptr;
    }
    // A maker has to return a piece, as the result is used at once.
    GameCandy* piece = kind->make();
    piece->setLocalZ(kind->z);
    // The piece has its z by now, but its type, colour and data arrive only with this call.
    piece->candyInit(cell, type, color, data, displayOnly);
    return piece;
}
