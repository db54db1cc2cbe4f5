#pragma once

#include "engine/base/Json.h"
#include "engine/math/Vec.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace engine {
class Sprite;
}

// Where a level is played from.
enum GameType { kHomeLevel = 0, kMiniGameLevel = 1, kStoryRound1Level = 2, kStoryRound2Level = 3 };

// What shelves look like; the level files name them by these numbers.
namespace shelfType {
inline constexpr int kOrdinary = 1;
inline constexpr int kConveyorLeft = 2, kConveyorRight = 3;   // five sub-shelves that glide across the screen
inline constexpr int kSingleSlot = 4;                         // gives goods, never takes any
inline constexpr int kFourSlots = 5, kFiveSlots = 6;
inline constexpr int kExtra = 101;   // the two slots of the add-shelf item

inline constexpr bool isConveyor(int type) {
    return type == kConveyorLeft || type == kConveyorRight;
}
}   // namespace shelfType

// Everything about the goods-sorting game that can be tuned, in one place: constants, tables, switches, the level's
// clock, and what is remembered about the player's play.
//
// The entries of the game and the player's group (GroupSettings.h) write some members before a level is dealt. Nobody
// sets them back: a value stays until another rule writes it.
class merge6Config {
public:
    enum merge6ContainerFeature {
        kContainerFeatureNone = 0,
        kContainerFeatureCountDown = 1,
        kContainerFeatureGlass = 2,
        kContainerFeatureLocked = 3
    };
    enum merge6TileFeature {
        kTileFeatureNone = 0,
        kTileFeatureUnknowGoods = 1,
        kTileFeatureLockedGoods = 2,
        kTileFeatureContainerKey = 3
    };

    static merge6Config* getInstance();
    merge6Config();
    ~merge6Config();

    // --- Goal levels (story round 1) ---
    std::map<int, std::string> goalIconFiles;   // by story step
    std::map<int, int> firstGoalCounts{{1, 5}, {2, 13}, {3, 15}, {4, 20}, {5, 22}};
    int gameType = kHomeLevel;   // GameType of the level being played

    // --- Names ---
    std::string reliveTimeVideo = "ReliveTime";
    std::string reliveRefreshVideo = "ReliveRefresh";
    std::string giftVideo = "Gift";
    std::string itemVideo = "Item";
    std::string levelIdKey = "merge6_gamelevelid_savekey";
    std::string cgLevelIdKey = "merge6_cg_gamelevelid_savekey";
    std::string removeTimeRecordKey = "merge6_removeTimeRecord_Savekey";
    std::string maxComboRecordKey = "merge6_maxComboRecord_Savekey";
    std::string levelTimeKey = "merge6_allLevelTimeRecord_Savekey";
    std::string levelTime2Key = "merge6_allLevelTimeRecord_2_Savekey";
    std::string moveSound = "MergeRemoveRes_移动音效.mp3";
    std::string comboSoundPrefix = "MergeRemoveRes_combo_";

    // --- The board ---
    int maxLevelId = 346;   // the last level with a file of its own
    int layoutUnitX = 10, layoutUnitY = 10;
    int clearCount = 3;   // equal goods that clear together
    int subShelfSlots = 3, subShelfCount = 5;
    int shelfWidth = 200, shelfHeight = 130;   // the width is also how far from a slot goods can be dropped
    int goodsWidth = 60, goodsHeight = 110;    // the width is also the step from slot to slot
    int fullShelvesReliveLimit = 2;
    int stepRecordLimit = 3;
    int countdownSeconds = 30;
    int countdownThreshold = 60;   // with fewer seconds left in the level, countdown shelves open for good
    int glassHits = 3;

    // --- How levels are dealt ---
    int stackLimit = 8;                          // layers
    int deepStackLow = 10, deepStackHigh = 15;   // empty front slots: up to low help the player, above high don't
    int blankCountMin = 3, blankCountMax = 5;    // tenths of a hidden layer's slots that stay empty
    int holdBackMin = 0, holdBackMax = 2;        // goods of started groups that a layer leaves to those behind
    int goodsIncreaseMin = 10;                   // groups
    int timeIncreaseMin = 10;                    // seconds
    int stackMode = 1;                           // 1: layer by layer; 2: one shuffled deck
    int exchangeMode = 3;                        // 2: shuffle each layer; 3: some pairs in it; else as many as fit
    int exchangePairsFirst = 99;                 // pairs in the front layer
    int exchangePairsPerStack = 1;               // pairs in the others; easing steps are added
    int lastStacksExchangeLimit = 6;             // pairs in the last two layers together
    int lockKeyMode = 2;   // keys of locked shelves: 1 any group, 2 the lowest, else lockKeyParam apart
    int lockKeyParam = 1;
    int easingLevel = 0;      // the level that the next two belong to
    int easingFailures = 0;   // since the last easing step
    int easingSteps = 0;
    int refreshMode = 2;    // 2: the refresh item completes each group that is left; else it deals just what is left
    int goalTypeMode = 2;   // goal goods take the place of the first types (1), the last (2) or any

    int userGroup = 0;   // the group of players whose settings are in force

    // --- What the player did ---
    int maxRecordedCombo = 5;   // the last level whose best combo is remembered
    int comboCount = 0;         // clears since the board last counted them
    int levelTimeTotal = 0;     // seconds in mini-game and round-1 levels 1 to 5
    int levelTimeTotal2 = 0;    // seconds in mini-game and round-1 levels 10 to 25

    float conveyorStep = 0.4f;   // points a frame
    float goodsCountFactor = 1;
    float levelTimeFactor = 1;
    float sameGoodsRatio = 0.25f;   // share of the groups that take the picture of another

    // --- Switches ---
    bool lastStacksExchangeOn = false;
    bool altLevelFilesOn = false;     // levels of altFileLevels come from files with "4" in front
    bool firstLevelFilesOn = false;   // levels of firstFileLevels come from files with "6" in front
    bool threeStacksOn = false;       // the first story level has three layers in place of two
    bool sameGoodsPassOn = false;
    bool typeListOn = false;           // unknown goods take their pictures from typePickList
    bool typeOrderOn = false;          // groups take their pictures in the order of goodsTypeOrder
    bool goodsIncreaseOn = false;      // the group count grows by goodsIncreaseMin or more …
    bool goodsIncreaseFixed = false;   // … or by just that
    bool timeIncreaseOn = false;
    bool easingOn = true;
    bool levelSourceFlag = false;   // levels 6 to 101 come from files with "easy_" in front
    bool miniGameFlag = false;      // set by the entries: a mini-game level
    bool sideGameFlag = false;      // set by the entries: a mini-game or round-1 level
    bool goalLevelFlag = false;     // set by the entries: a round-1 level; off again when the level has no goal
    bool miniLevelFlag = false;     // play time counts as long in a mini-game level

    engine::Vec2 slotOrigin{10, 10};   // of the first slot, in its shelf

    // --- Lists and tables ---
    std::vector<int> groupLevelPattern;   // how hard the levels from 6 on are, 1 to 4, again and again
    std::vector<int> typePickList;
    std::vector<int> goodsTypeOrder;                 // by group; entry 0 isn't used
    std::vector<std::vector<int>> guideSteps;        // {source shelf, goods, target shelf}
    std::vector<std::vector<int>> shelvesSnapshot;   // {shelf, its layer, the next layer, group or 0 for each slot}
    std::vector<int> altFileLevels, firstFileLevels;
    std::map<int, std::vector<int>> goalTypesByLevel;
    std::map<std::string, int> removeTimeRecord, maxComboRecord;
    std::map<int, int> slotsByShelfType;
    std::map<int, float> goodsCentreY;   // middle of each goods picture as a part of its height

    // --- Settings that hold JSON ---
    engine::Json _loadJsonData(const std::string& key);
    void _saveJsonData(const std::string& key, const engine::Json& json);
    void _deleteJsonData(const std::string& key);

    engine::Sprite* getSpriteInFrameOrPic(const std::string& name);   // null when there is neither

    // --- Texts ---
    std::string convertTimeIntToTimeString(int seconds);   // "01:05"
    // The first searches again from the start after each replacement, so `to` must not hold `from`.
    std::string replace_all(std::string& text, const std::string& from, const std::string& to);
    std::string replace_all_distinct(std::string& text, const std::string& from, const std::string& to);
    int replace_all_2(std::string& text, const std::string& from, const std::string& to);   // how many
    std::vector<std::string> stringSplit(const std::string& text, char separator);          // without empty pieces

    // --- The level's clock: frames since the board started it. It runs on until it is started anew ---
    void startTimeNow();
    int getNowTimeToLast();        // seconds since the last call
    int getNowTimeToStart();       // seconds
    int getOperationTimeToNow();   // milliseconds since the last call: the pause before a recorded operation
    void startTimeNowBySystem();   // the same by the device's clock
    int getNowTimeToLastBySystem();
    int getNowTimeToStartBySystem();
    int getOperationTimeToNowBySystem();

    // --- What stays between launches ---
    void loadPreSaveData();
    void saveLevelFinishRecord();
    void setMaxComboForRecord(int level, int combo);   // levels 2 to maxRecordedCombo
    void countMaxComboAndUpload(int level);
    // The level as reports name it: mini-game and round-1 levels are below 0.
    void countAllLevelTimeAndUpload(int level, int seconds);
    int getAllLevelTimeCount(bool asLong);   // 999999 if asked so, and in mini-game levels

    // --- Story round 1 ---
    static int getSceneStep(int level);   // 1 to 5 one level each, then two levels a step up to 17
    int getGoal(int level) const;         // clears that the level's bar counts up to
    int getMiniSceneLevelCounts(int level);
    void addMiniSceneLevelCounts(int level);   // by three
    void setMiniSceneLevel(int level);
    int getMiniSceneLevel();   // at most 29

private:
    int64_t _systemStartSeconds = 0, _systemLastSeconds = 0, _systemLastMillis = 0;
    float _clockTotal = 0, _clockStart = 0, _clockLast = 0, _clockOperationLast = 0;
};
