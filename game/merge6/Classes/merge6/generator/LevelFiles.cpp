/*
 * Fills the generator's level fields from a JSON file, which is either a map of the board or the
 * list of all levels. readLevelFile picks the file name, and readLevel clears the fields, reads
 * one of the two forms and accepts the result only if it can be played. If no file will do, a
 * built-in layout takes its place. Scaling and goals come after that, because they work on
 * whatever numbers the reading left behind.
 */
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/files/Files.h"
#include "engine/time/Random.h"
#include "game/merge6/Classes/merge6/config/GoodsTables.h"
#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"
#include "game/merge6/Classes/merge6/state/Round1.h"

#include <algorithm>
#include <cstdlib>

using engine::Json;

namespace {

// A list is accepted only from the file with this name; others must hold a map.
constexpr const char* kListOfLevels = "merge6levelData.json";
constexpr int kFirstRepeatedLevel = 6;   // levels without a file take one from here on

// A level map is a picture of the board: columns from the left, rows from the top.
constexpr int kColumns = 60, kTopRow = 129;

// More than any level needs; a damaged file could ask for anything.
constexpr size_t kMostShelves = 200;
constexpr int kMostGroups = 1000, kMostSeconds = 24 * 3600;

constexpr int kBuiltInSeconds = 360, kBuiltInBlanks = 14, kBuiltInGroups = 32;

// Ties a name in the files to a field. The one table serves to clear the numbers and to read them
// from both forms, so a new number needs only a line here. The names must match the files letter
// for letter.
struct NumberOfLevel {
    const char* name;
    int merge6TilesGen::*field;
};
constexpr NumberOfLevel kNumbers[] = {
    {"limitTimeSec", &merge6TilesGen::levelOverTime},
    {"emptyCount", &merge6TilesGen::levelFirstStackBlankNum},
    {"goodsCount", &merge6TilesGen::levelMaxTilesType},
    {"chainCount", &merge6TilesGen::level_lockedCount},
    {"coinsCount", &merge6TilesGen::level_coinsCount},
    {"glassCount", &merge6TilesGen::level_glassCount},
    {"countDownShelfCount", &merge6TilesGen::level_countDownShelfCount},
    {"lockShelfCount", &merge6TilesGen::level_lockShelfCount},
    {"unknowGoodsCount", &merge6TilesGen::level_unknowGoodsCount},
    {"tntTime", &merge6TilesGen::level_tntTime},
};

std::vector<int> readColors(const std::string& text) {
    // The leading 0 makes the first colour entry 1: "2,5" becomes 0 2 5, and an empty text just 0.
    std::vector<int> colors{0};
    for (const std::string& piece : engine::split(text, ",", engine::EmptyPieces::drop))
        colors.push_back(std::atoi(piece.c_str()));
    return colors;
}

// Must stay in ascending order for the binary search.
constexpr int kAltFileLevels[] = {39, 45, 49, 109, 115, 119, 149, 199, 204, 209, 219, 229, 235, 239, 249};

// The first setting that applies decides alone. With levelSourceFlag on, a level outside 6 to 101
// gets no prefix, whatever the later settings say.
std::string prefixOf(int level) {
    const merge6Config& config = *merge6Config::getInstance();
    if (config.levelSourceFlag) return level >= 6 && level <= 101 ? "easy_" : "";
    if (merge6::levelState().type == kMiniGameLevel) return level >= 1 && level <= 25 ? "mini_" : "";
    if (config.altLevelFilesOn) return std::ranges::binary_search(kAltFileLevels, level) ? "4" : "";
    if (config.firstLevelFilesOn) return level >= 1 && level <= 5 ? "6" : "";
    return "";
}

// What a value becomes by a factor; `least` is what it grows by at least.
int scaled(int value, float factor, bool grows, bool byLeast, int least) {
    // The product is cut to a whole number. With 10, a least of 3 and growth on, a factor of 1.5
    // gives 15, but 1.25 gives 12, which is too little, so the result is 13. byLeast ignores the
    // factor while growth is on.
    const int result = int(factor * float(value));
    return grows && (byLeast || result - value < least) ? value + least : result;
}

}   // namespace

void merge6TilesGen::readLevelFile(const std::string& fileName, int level) {
    const merge6Config& config = *merge6Config::getInstance();
    if (level > config.maxLevelId) {
        engine::Random byNumber;
        byNumber.seed(uint32_t(level));   // the same file at each attempt
        level = byNumber.uniform(kFirstRepeatedLevel, config.maxLevelId);
    }

    const std::string numbered = "level" + intToStringWith0(level, 4) + ".json";
    // Taken from the replaced number, so a repeated level also gets the prefix of the level it
    // borrows.
    const std::string prefix = prefixOf(level);
    // A prefixed file that is absent or unplayable falls back to the plain one. A name given by
    // the caller has no such second try.
    const bool found = fileName.empty()
                           ? readLevel(prefix + numbered, level) || (!prefix.empty() && readLevel(numbered, level))
                           : readLevel(fileName, level);
    if (!found) useBuiltInLayout(false);
    scaleLevel();
    setUpGoals();
}

bool merge6TilesGen::readLevel(const std::string& fileName, int level) {
    // Cleared at each attempt, or a second file would inherit numbers and shelves from the first.
    for (const NumberOfLevel& number : kNumbers) this->*number.field = 0;
    level_colorsCount.clear();
    levelSlotPosType.clear();

    const Json json = Json::parse(engine::files().text(fileName));
    bool read = false;
    if (json.isObject()) read = readLevelMap(json);
    if (json.isList() && fileName == kListOfLevels) {
        // The list is kept after the first read, and later levels are looked up in the kept copy.
        if (levelDataJsonArr.empty()) levelDataJsonArr = json.toList();
        read = getLevelDataByID(level);
    }
    if (read && isPlayable()) return true;
    engine::log("%s holds no level that can be played", fileName.c_str());
    // The numbers of a rejected level must not reach the built-in layout, which sets only three of
    // them.
    for (const NumberOfLevel& number : kNumbers) this->*number.field = 0;
    return false;
}

bool merge6TilesGen::readLevelMap(const Json& map) {
    // Only the first layer of the map is read. Properties with other names are passed over.
    const Json& layer = map["layers"][0];
    for (const Json& property : layer["properties"].toList()) {
        const std::string& name = property["name"].toText();
        const Json& value = property["value"];
        const auto* number = std::ranges::find(kNumbers, name, &NumberOfLevel::name);
        if (number != std::end(kNumbers)) this->*number->field = value.toInt();
        if (name == "colorsCount") level_colorsCount = readColors(value.toText());
    }
    const Json::List& cells = layer["data"].toList();
    for (size_t i = 0; i < cells.size() && levelSlotPosType.size() < kMostShelves; ++i) {
        const int cell = cells[i].toInt();
        // Cells below 2 hold no shelf, and the type is the cell less 1. Cell 125 with a value of 4
        // becomes column 5, row 127, type 3. The order of the cells also decides the place numbers
        // that addLayer gives.
        if (cell >= 2) levelSlotPosType.push_back({int(i) % kColumns, kTopRow - int(i) / kColumns, cell - 1});
    }
    return true;
}

// Answers true on each path, since a built-in layout stands in for an empty list, an unknown level
// or an entry without shelves.
bool merge6TilesGen::getLevelDataByID(int level) {
    if (levelDataJsonArr.empty()) {
        useBuiltInLayout(true);
        return true;
    }
    const auto found = std::ranges::find_if(levelDataJsonArr,
                                            [level](const Json& entry) { return entry["levelid"].toInt() == level; });
    if (found == levelDataJsonArr.end()) {
        useBuiltInLayout(false);
        return true;
    }
    for (const Json& shelf : (*found)["levelPosData"].toList()) {
        if (shelf.size() >= 3 && levelSlotPosType.size() < kMostShelves)
            levelSlotPosType.push_back({shelf[0].toInt(), shelf[1].toInt(), shelf[2].toInt()});
    }
    for (const NumberOfLevel& number : kNumbers) this->*number.field = (*found)[number.name].toInt();
    level_colorsCount = readColors((*found)["colorsCount"].toText());
    // Comes after the numbers are read, so that the time, blanks and groups of the built-in layout
    // replace those of the entry.
    if (levelSlotPosType.empty()) useBuiltInLayout(false);
    return true;
}

// There are goods, and at least one shelf on which three of them can meet.
bool merge6TilesGen::isPlayable() const {
    const auto hasRoom = [](const merge6::ShelfPlace& shelf) {
        return shelfType::slotsOf(shelf.type) >= merge6::kClearCount;
    };
    return levelMaxTilesType > 0 && std::ranges::any_of(levelSlotPosType, hasRoom);
}

// The other numbers stay as they are: 0 after a failed read, or those of the entry when only its
// shelves were absent.
void merge6TilesGen::useBuiltInLayout(bool first) {
    if (first) {
        levelSlotPosType = {{0, 20, 1}, {20, 46, 1}, {40, 46, 1}, {0, 33, 2}, {0, 46, 3},
                            {0, 59, 4}, {20, 59, 4}, {40, 59, 4}, {0, 72, 5}, {0, 85, 6}};
    } else {
        levelSlotPosType = {{0, 20, 1},  {20, 26, 4}, {40, 20, 1}, {0, 37, 1},  {20, 43, 4},
                            {40, 37, 1}, {0, 54, 1},  {20, 60, 4}, {40, 54, 1}, {0, 75, 3}};
    }
    levelOverTime = kBuiltInSeconds;
    levelFirstStackBlankNum = kBuiltInBlanks;
    levelMaxTilesType = kBuiltInGroups;
}

void merge6TilesGen::scaleLevel() {
    const merge6Config& config = *merge6Config::getInstance();
    if (levelOverTime <= 0) levelOverTime = kBuiltInSeconds;
    // The limits apply before scaling, so a factor above 1 can still lead beyond them. The lower
    // bound of 1 applies afterwards, because a small factor can cut a number down to 0.
    levelOverTime = std::min(levelOverTime, kMostSeconds);
    levelMaxTilesType = std::min(levelMaxTilesType, kMostGroups);
    levelMaxTilesType = std::max(1, scaled(levelMaxTilesType, config.goodsCountFactor, config.goodsIncreaseOn,
                                           config.goodsIncreaseFixed, config.goodsIncreaseMin));
    levelOverTime = std::max(
        1, scaled(levelOverTime, config.levelTimeFactor, config.timeIncreaseOn, false, config.timeIncreaseMin));
}

void merge6TilesGen::setUpGoals() {
    namespace round1 = merge6::round1;
    if (merge6::levelState().type != kStoryRound1Level) return;
    levelCollectGoodsCountMap.clear();
    levelCollectGoodsTargetMap.clear();
    levelCollectCount = 0;
    // In clears. A goal that is reached already would end the level at the first move.
    const int clearsOfPair = round1::kGoalOfPairs / merge6::kClearCount;
    // Later levels share one goal, so the clears made before are taken off it. If 9 are wanted and
    // 4 were made, 5 remain; with 9 made the goal is still 1.
    const int goal = levelid <= round1::kLastSingleLevel
                         ? round1::getGoal(levelid)
                         : std::max(1, clearsOfPair - round1::getMiniSceneLevelCounts(levelid) / merge6::kClearCount);
    for (const int type : merge6::goalTypesOf(levelid)) {
        // Each type gets the full goal, not a share of it.
        levelCollectGoodsTargetMap[type] = goal;
        levelCollectGoodsCountMap[type] = 0;
    }
}

bool merge6TilesGen::hasGoals() const {
    // The type is tested as well, because setUpGoals leaves the maps untouched for other types and
    // they may still hold the goals of an earlier level.
    return merge6::levelState().type == kStoryRound1Level && !levelCollectGoodsTargetMap.empty();
}
