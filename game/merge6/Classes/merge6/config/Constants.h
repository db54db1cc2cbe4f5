#pragma once

#include "engine/math/Vec.h"

// Where a level is played from.
enum GameType { kHomeLevel = 0, kMiniGameLevel = 1, kStoryRound1Level = 2, kStoryRound2Level = 3 };

// What never changes in the goods-sorting game.
namespace merge6 {

// --- The board ---
inline constexpr int kClearCount = 3;   // equal goods that clear together
inline constexpr int kSubShelfSlots = 3, kSubShelfCount = 5;
inline constexpr int kLayoutUnit = 10;    // points for each step of a level file
inline constexpr int kShelfWidth = 200;   // also how far from a slot goods can be dropped
inline constexpr int kShelfHeight = 130;
inline constexpr int kGoodsWidth = 60, kGoodsHeight = 110;   // the width is also the step from slot to slot
inline constexpr engine::Vec2 kSlotOrigin{10, 10};           // of the first slot, in its shelf
inline constexpr float kConveyorStep = 0.4f;                 // points a frame

// --- Special shelves and goods ---
enum merge6ContainerFeature {
    kContainerFeatureNone = 0,
    kContainerFeatureCountDown = 1,
    kContainerFeatureGlass = 2,
    kContainerFeatureLocked = 3
};
enum merge6TileFeature {
    kTileFeatureNone = 0,
    kTileFeatureUnknownGoods = 1,
    kTileFeatureLockedGoods = 2,
    kTileFeatureContainerKey = 3
};
inline constexpr int kCountdownSeconds = 30;
inline constexpr int kCountdownThreshold = 60;   // with fewer seconds left, countdown shelves open for good
inline constexpr int kGlassHits = 3;

// --- Ways back into a lost level ---
enum class Relive { takeMovesBack, addTime, dealAgain };
inline constexpr int kFullShelvesReliveLimit = 2;
inline constexpr int kStepRecordLimit = 3;   // moves that can be taken back

// --- Items ---
inline constexpr int kGroupWithItems = 13;   // of players
inline constexpr int kWandFrom = 271;        // seconds of play; before, the extra shelf has the wand's place

// --- Names ---
inline constexpr char kReliveTimeVideo[] = "ReliveTime", kReliveRefreshVideo[] = "ReliveRefresh";
inline constexpr char kGiftVideo[] = "Gift", kItemVideo[] = "Item";
inline constexpr char kHomeLevelKey[] = "merge6_gamelevelid_savekey";
inline constexpr char kRound2LevelKey[] = "merge6_cg_gamelevelid_savekey";
inline constexpr char kGroupKey[] = "UserDefault_abtest_usergroup_savekey";
inline constexpr char kFirstLevelsTimeKey[] = "merge6_allLevelTimeRecord_Savekey";
inline constexpr char kMoveSound[] = "MergeRemoveRes_移动音效.mp3";
inline constexpr char kComboSoundPrefix[] = "MergeRemoveRes_combo_";

}   // namespace merge6

// What shelves look like; the level files name them by these numbers.
namespace shelfType {

inline constexpr int kOrdinary = 1;
inline constexpr int kConveyorLeft = 2, kConveyorRight = 3;   // five sub-shelves that glide across the screen
inline constexpr int kSingleSlot = 4;                         // gives goods, never takes any
inline constexpr int kFourSlots = 5, kFiveSlots = 6;
inline constexpr int kExtra = 101;   // the two slots of the add-shelf item

constexpr bool isConveyor(int type) {
    return type == kConveyorLeft || type == kConveyorRight;
}

// 0 for a type that doesn't exist.
constexpr int slotsOf(int type) {
    switch (type) {
    case kOrdinary: return 3;
    case kConveyorLeft:
    case kConveyorRight: return merge6::kSubShelfSlots * merge6::kSubShelfCount;
    case kSingleSlot: return 1;
    case kFourSlots: return 4;
    case kFiveSlots: return 5;
    case kExtra: return 2;
    default: return 0;
    }
}

}   // namespace shelfType
