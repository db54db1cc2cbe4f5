/*
 * Makes a level from start to end: initData reads the level file, has the goods dealt and writes
 * the result to the OperationRecord, but leaves everything alone in a replay. startGenerateMap
 * sets the order of the steps, which hand on their results through the level's maps and lists. The
 * first story level is laid out by hand instead. cleanData returns the object to its starting
 * values except for a few members.
 */
#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"

#include "engine/base/Log.h"
#include "engine/time/Random.h"
#include "game/merge6/Classes/merge6/generator/Slots.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"
#include "game/merge6/Classes/merge6/state/PlayRecords.h"

#include <algorithm>

namespace {

constexpr int kFirstStoryShelves = 3;
constexpr int kFirstGoalGoods = 2001;

}   // namespace

void merge6TilesGen::cleanData() {
    // Whatever is not carried over here falls back to its default, so a new member that must
    // survive needs a line of its own.
    merge6TilesGen clean;
    clean.levelUsingKeyTileID = levelUsingKeyTileID;
    clean.levelCountDownShelfKeepCount = levelCountDownShelfKeepCount;
    clean.levelCollectGoodsTargetMap.swap(levelCollectGoodsTargetMap);
    clean.levelCollectGoodsCountMap.swap(levelCollectGoodsCountMap);
    clean.levelCollectCount = levelCollectCount;
    clean.levelFileName.swap(levelFileName);
    clean.levelDataJsonArr.swap(levelDataJsonArr);
    *this = std::move(clean);
}

void merge6TilesGen::initData(int level, const std::string& fileName) {
    if (merge6::isReplay()) return;
    levelid = level;
    levelFileName = fileName;
    merge6::playRecords().easing.prepare(level);
    readLevelFile(fileName, level);
    engine::logDebug("merge6 Tiles Gen start cal group-level : %d-%d", merge6Config::getInstance()->userGroup, levelid);
    startGenerateMap();
    OperationRecord::getInstance()->startLevelInitData();
    setsDataForPlayScreen(0);
}

void merge6TilesGen::startGenerateMap() {
    const merge6Config& config = *merge6Config::getInstance();
    if (levelid == 1 && merge6::levelState().type == kStoryRound1Level) return dealFirstStoryLevel();

    std::vector<int> shelves;
    initStackContainer(shelves);
    levelFirstStackBlankNum = std::max(1, getStackMaxBlank(levelFirstStackBlankNum));   // a full board is a lost one
    randomPutBlankInContainer(shelves, true);
    if (config.stackMode == 1) {
        calculateMaxStackAndTiles({}, true);
        exchangeTilesPosInStack();
        removeBlankAndPutTiles();
    } else {
        randomTilesPositionAndStack();
    }
    // Look-alikes must be known before full shelves are sought, as they count together there.
    // Special goods are stored by place, so they are chosen after goods have moved. Pictures come
    // last, because they depend on the hidden goods and on groups that changed numbers for a key.
    if (config.sameGoodsPassOn) changeSameTilesByCount();
    checkFullRemoveTiles();
    closeGaps();
    choiceSpecialContainerOrTile();
    createNewMapOfGroupAndType();
}

// The player learns the game here, guided step by step, so nothing is left to chance.
void merge6TilesGen::dealFirstStoryLevel() {
    using merge6::Layer;
    const merge6Config& config = *merge6Config::getInstance();
    const Layer none{{1, {-1, -1, -1}}, {2, {-1, -1, -1}}, {3, {-1, -1, -1}}};
    // Each group appears three times over all layers, with or without the third one added below. A
    // change by hand should keep that.
    std::vector<Layer> layers{{{1, {1, 1, 0}}, {2, {2, 2, 0}}, {3, {0, 1, 0}}},
                              {{1, {0, 3, 2}}, {2, {-1, -1, -1}}, {3, {0, 3, 3}}}};
    levelMaxTilesType = 3;
    if (config.threeStacksOn) {
        layers[1][2] = {-1, 4, 4};
        layers.push_back({{1, {5, 5, -1}}, {2, {5, 4, -1}}, {3, {-1, -1, -1}}});
        levelMaxTilesType = 5;
    }
    // The depth is taken before the list is filled up to 8, so the free layers do not count as
    // dealt.
    levelMaxStack = int(layers.size());
    layers.resize(8, none);

    levelStackTilesMap.clear();
    levelStackTilesLockMap.clear();
    levelStackContainerIndexMap.clear();
    for (const Layer& layer : layers) levelStackTilesMap.emplace(int(levelStackTilesMap.size()) + 1, layer);
    // Two layers give shelves 1 to 6, and shelf 5 has index (5 - 1) % 3 + 1 = 2.
    for (int shelf = 1; shelf <= kFirstStoryShelves * levelMaxStack; ++shelf)
        levelStackContainerIndexMap[shelf] = (shelf - 1) % kFirstStoryShelves + 1;
    levelTilesGroupAndTypeMap.clear();
    for (int group = 1; group <= levelMaxTilesType; ++group) levelTilesGroupAndTypeMap[group] = group;
    if (merge6::levelState().isSideGame()) levelTilesGroupAndTypeMap[1] = kFirstGoalGoods;

    const auto isOrdinary = [](const merge6::ShelfPlace& shelf) { return shelf.type == shelfType::kOrdinary; };
    // Three ordinary shelves from the level file are kept where they are; anything else is
    // replaced.
    if (levelSlotPosType.size() == kFirstStoryShelves && std::ranges::all_of(levelSlotPosType, isOrdinary)) return;
    engine::log("the first story level needs three ordinary shelves");
    levelSlotPosType = {{0, 33, 1}, {20, 33, 1}, {40, 33, 1}};
}

std::string merge6TilesGen::intToStringWith0(int value, int width) {
    // 7 with width 3 gives "007", while 1234 stays whole.
    std::string text = std::to_string(value);
    if (int(text.size()) < width) text.insert(0, size_t(width) - text.size(), '0');
    return text;
}

std::mt19937 merge6TilesGen::getMerge6_URBG() {
    // Each call starts from fresh entropy, so a deal can't be repeated from a seed.
    return std::mt19937(engine::entropy32());
}
