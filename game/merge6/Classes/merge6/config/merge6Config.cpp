#include "game/merge6/Classes/merge6/config/merge6Config.h"

#include "engine/app/Services.h"
#include "engine/base/Single.h"
#include "engine/files/Settings.h"
#include "engine/schedule/Scheduler.h"
#include "engine/sprites/Sprite.h"
#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/GTUser.h"

#include <algorithm>
#include <cstdio>
#include <utility>

using engine::Json;
using engine::settings;

namespace {

constexpr const char* kClockTimer = "merge6Config::startTimeNow-2dxschedule";
constexpr const char* kStoryLevelKey = "cg_levelId";
constexpr const char* kStoryCountKey = "cg_goals";
constexpr int kLastStoryLevel = 29;
constexpr int kGoalOfPairs = 12;   // levels above 5 collect so many, two levels together
constexpr int kLongPlayTime = 999999;

constexpr const char* kGoalIcons[] = {
    "通用任务_目标图标_医药箱.png",     "通用任务_目标图标_钥匙任务.png",   "通用任务_目标图标_凳子任务.png",
    "通用任务_目标图标_汉堡任务.png",   "通用任务_目标图标_游泳圈任务.png", "通用任务_目标图标_网兜任务.png",
    "通用任务_目标图标_新桥任务.png",   "通用任务_目标图标_电灯任务.png",   "通用任务_目标图标_扫把任务.png",
    "通用任务_目标图标_老鼠药任务.png", "通用任务_目标图标_换鞋任务.png",   "通用任务_目标图标_新衣服任务.png",
    "通用任务_目标图标_剪刀任务.png",   "通用任务_目标图标_化妆品任务.png", "通用任务_目标图标_出租车任务.png",
    "通用任务_目标图标_香肠任务.png",   "通用任务_目标图标_玩具球任务.png"};

struct GoalType {
    int level, type;
};
constexpr GoalType kMiniGameGoals[] = {{1001, 1001}, {1002, 1002}, {1003, 1003}, {2001, 1004}, {2002, 1005},
                                       {2003, 1006}, {2004, 1007}, {3001, 1004}, {3002, 1008}, {3003, 1009},
                                       {4001, 1010}, {4002, 1005}, {4003, 1011}, {4004, 1012}, {5001, 1010},
                                       {5002, 1005}, {5003, 1011}, {5004, 1012}, {6001, 1013}, {6002, 1014},
                                       {6003, 1015}, {6004, 1016}, {7001, 1010}, {7002, 1005}, {7003, 1004}};

constexpr int kGoodsTypes = 93;
constexpr int kCentreAtHalf[] = {2,  5,  6,  7,  10, 14, 15, 17, 18, 21, 23, 24, 27, 32, 45, 46, 47,
                                 49, 50, 51, 55, 56, 57, 60, 61, 63, 64, 65, 68, 70, 75, 77, 79, 80};
constexpr int kCentreLow[] = {11, 12, 19, 25, 29, 33, 43, 58, 74, 76};

std::map<std::string, int> countsOf(const Json& json, std::map<std::string, int> counts) {
    for (const auto& [name, value] : json.toObject()) counts[name] = value.toInt();
    return counts;
}

}   // namespace

merge6Config* merge6Config::getInstance() {
    return engine::Single<merge6Config>::get();
}

merge6Config::merge6Config() {
    for (const char* icon : kGoalIcons) goalIconFiles[int(goalIconFiles.size()) + 1] = icon;

    groupLevelPattern = {1, 1, 2, 1, 1, 3, 1, 1, 2, 1, 1, 3, 1, 1, 2, 1, 1, 3, 1, 1, 2, 1, 1, 4};
    typePickList = {3, 5, 6, 8, 10, 11, 12, 14, 16, 18, 19, 26, 28, 29, 35, 37, 38, 39, 40};
    goodsTypeOrder = {0,  1,  6,  7,  8,  11, 9,  68, 10, 5,  4,  14, 17, 46, 22, 47, 56, 76, 28, 39, 71, 79, 70, 69,
                      3,  84, 38, 37, 18, 89, 33, 53, 73, 58, 35, 45, 66, 86, 90, 23, 49, 41, 77, 20, 36, 13, 81, 30,
                      78, 27, 42, 74, 65, 21, 26, 19, 25, 44, 59, 63, 52, 29, 64, 82, 54, 60, 61, 48, 67, 62, 34, 72,
                      55, 91, 93, 87, 88, 40, 57, 43, 15, 16, 12, 75, 80, 51, 24, 85, 50, 2,  31, 32, 83, 92};
    guideSteps = {{3, 8, 1}, {1, 12, 2}};
    altFileLevels = {39, 45, 49, 109, 115, 119, 149, 199, 204, 209, 219, 229, 235, 239, 249};
    firstFileLevels = {1, 2, 3, 4, 5};

    for (const GoalType& goal : kMiniGameGoals) goalTypesByLevel[goal.level] = {goal.type};
    for (int level = 1; level <= 5; ++level) goalTypesByLevel[level] = {2000 + level};
    for (int level = 6; level <= kLastStoryLevel; ++level)
        goalTypesByLevel[level] = {2000 + getSceneStep(level), 2000 + getSceneStep(level)};

    const int conveyorSlots = subShelfSlots * subShelfCount;
    slotsByShelfType = {{0, 0}, {1, 3}, {2, conveyorSlots}, {3, conveyorSlots}, {4, 1}, {5, 4}, {6, 5}, {101, 2}};

    for (int type = 1; type <= kGoodsTypes; ++type) goodsCentreY[type] = 0.39f;
    for (const int type : kCentreAtHalf) goodsCentreY[type] = 0.5f;
    for (const int type : kCentreLow) goodsCentreY[type] = 0.31f;
}

merge6Config::~merge6Config() {
    if (engine::services()) engine::scheduler().cancelAll(this);
}

Json merge6Config::_loadJsonData(const std::string& key) {
    return Json::parse(settings().getText(key));
}

void merge6Config::_saveJsonData(const std::string& key, const Json& json) {
    settings().setText(key, json.write());
    settings().flush();
}

void merge6Config::_deleteJsonData(const std::string& key) {
    settings().setText(key, "");
}

engine::Sprite* merge6Config::getSpriteInFrameOrPic(const std::string& name) {
    return engine::Sprite::fromName(name);
}

std::string merge6Config::convertTimeIntToTimeString(int seconds) {
    char text[32];
    std::snprintf(text, sizeof text, "%02d:%02d", seconds / 60, seconds % 60);
    return text;
}

std::string merge6Config::replace_all(std::string& text, const std::string& from, const std::string& to) {
    for (size_t at; (at = text.find(from)) != text.npos;) text.replace(at, from.size(), to);
    return text;
}

std::string merge6Config::replace_all_distinct(std::string& text, const std::string& from, const std::string& to) {
    replace_all_2(text, from, to);
    return text;
}

int merge6Config::replace_all_2(std::string& text, const std::string& from, const std::string& to) {
    int count = 0;
    for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size(), ++count)
        text.replace(at, from.size(), to);
    return count;
}

std::vector<std::string> merge6Config::stringSplit(const std::string& text, char separator) {
    std::vector<std::string> pieces;
    for (size_t start = 0; start < text.size();) {
        const size_t end = std::min(text.find(separator, start), text.size());
        if (end > start) pieces.push_back(text.substr(start, end - start));
        start = end + 1;
    }
    return pieces;
}

void merge6Config::startTimeNow() {
    _clockTotal = _clockStart = _clockLast = _clockOperationLast = 0;
    engine::scheduler().cancel(this, kClockTimer);
    engine::scheduler().every(this, kClockTimer, 0, [this](float seconds) { _clockTotal += seconds; });
}

int merge6Config::getNowTimeToLast() {
    const int seconds = int(_clockTotal - _clockLast);
    _clockLast = _clockTotal;
    return seconds;
}

int merge6Config::getNowTimeToStart() {
    return int(_clockTotal - _clockStart);
}

int merge6Config::getOperationTimeToNow() {
    const int milliseconds = int((_clockTotal - _clockOperationLast) * 1000);
    _clockOperationLast = _clockTotal;
    return milliseconds;
}

void merge6Config::startTimeNowBySystem() {
    _systemStartSeconds = _systemLastSeconds = engine::clock().seconds();
    _systemLastMillis = engine::clock().milliseconds();
}

int merge6Config::getNowTimeToLastBySystem() {
    const int64_t now = engine::clock().seconds();
    return int(now - std::exchange(_systemLastSeconds, now));
}

int merge6Config::getNowTimeToStartBySystem() {
    return int(engine::clock().seconds() - _systemStartSeconds);
}

int merge6Config::getOperationTimeToNowBySystem() {
    const int64_t now = engine::clock().milliseconds();
    return int(now - std::exchange(_systemLastMillis, now));
}

void merge6Config::loadPreSaveData() {
    removeTimeRecord = countsOf(_loadJsonData(removeTimeRecordKey), std::move(removeTimeRecord));
    maxComboRecord = countsOf(_loadJsonData(maxComboRecordKey), std::move(maxComboRecord));
    levelTimeTotal = settings().getInt(levelTimeKey);
    levelTimeTotal2 = settings().getInt(levelTime2Key);
}

void merge6Config::saveLevelFinishRecord() {
    _saveJsonData(removeTimeRecordKey, removeTimeRecord);
    _saveJsonData(maxComboRecordKey, maxComboRecord);
    settings().setInt(levelTimeKey, levelTimeTotal);
    settings().setInt(levelTime2Key, levelTimeTotal2);
}

void merge6Config::setMaxComboForRecord(int level, int combo) {
    if (level < 2 || level > maxRecordedCombo) return;
    int& best = maxComboRecord.try_emplace(std::to_string(level), combo).first->second;
    best = std::max(best, combo);
}

void merge6Config::countMaxComboAndUpload(int level) {
    if (level >= 2 && level <= maxRecordedCombo) comboCount = 0;
}

void merge6Config::countAllLevelTimeAndUpload(int level, int seconds) {
    auto* user = gtuser2::GTUser::getInstance();
    if (level >= -5 && level <= -1) {
        levelTimeTotal += seconds;
        user->setCustomInt4(levelTimeTotal);
        if (level >= -2) user->setCustomInt3(levelTimeTotal);
    } else if (level >= -25 && level <= -10) {
        levelTimeTotal2 += seconds;
        user->setCustomInt5(levelTimeTotal2);
    }
}

int merge6Config::getAllLevelTimeCount(bool asLong) {
    return asLong || miniLevelFlag ? kLongPlayTime : levelTimeTotal;
}

int merge6Config::getSceneStep(int level) {
    if (level >= 1 && level <= 5) return level;
    return level >= 6 && level <= kLastStoryLevel ? 6 + (level - 6) / 2 : 1;
}

int merge6Config::getGoal(int level) const {
    if (level > 5) return kGoalOfPairs;
    const auto goal = firstGoalCounts.find(level);
    return goal == firstGoalCounts.end() ? 0 : goal->second;
}

int merge6Config::getMiniSceneLevelCounts(int level) {
    return settings().getInt(kStoryCountKey + std::to_string(getSceneStep(level)));
}

void merge6Config::addMiniSceneLevelCounts(int level) {
    settings().setInt(kStoryCountKey + std::to_string(getSceneStep(level)), getMiniSceneLevelCounts(level) + 3);
}

void merge6Config::setMiniSceneLevel(int level) {
    settings().setInt(kStoryLevelKey, level);
}

int merge6Config::getMiniSceneLevel() {
    return std::min(settings().getInt(kStoryLevelKey, 1), kLastStoryLevel);
}
