#include "game/merge6/Classes/merge6/state/Round1.h"

#include "engine/files/Settings.h"
#include "game/merge6/Classes/merge6/config/Constants.h"

#include <algorithm>
#include <string>

using engine::settings;

namespace merge6::round1 {

namespace {

constexpr char kLevelKey[] = "cg_levelId";

constexpr const char* kGoalIcons[] = {
    "通用任务_目标图标_医药箱.png",     "通用任务_目标图标_钥匙任务.png",   "通用任务_目标图标_凳子任务.png",
    "通用任务_目标图标_汉堡任务.png",   "通用任务_目标图标_游泳圈任务.png", "通用任务_目标图标_网兜任务.png",
    "通用任务_目标图标_新桥任务.png",   "通用任务_目标图标_电灯任务.png",   "通用任务_目标图标_扫把任务.png",
    "通用任务_目标图标_老鼠药任务.png", "通用任务_目标图标_换鞋任务.png",   "通用任务_目标图标_新衣服任务.png",
    "通用任务_目标图标_剪刀任务.png",   "通用任务_目标图标_化妆品任务.png", "通用任务_目标图标_出租车任务.png",
    "通用任务_目标图标_香肠任务.png",   "通用任务_目标图标_玩具球任务.png"};

std::string countKey(int level) {
    return "cg_goals" + std::to_string(getSceneStep(level));
}

}   // namespace

int getSceneStep(int level) {
    if (level < 1 || level > kLastLevel) return 1;
    constexpr int kFirstPair = kLastSingleLevel + 1;
    return level < kFirstPair ? level : kFirstPair + (level - kFirstPair) / 2;
}

int getGoal(int level) {
    if (level > kLastSingleLevel) return kGoalOfPairs;
    return level >= 1 ? kFirstGoals[level - 1] : 0;
}

const char* getGoalIcon(int level) {
    return kGoalIcons[getSceneStep(level) - 1];
}

int getMiniSceneLevel(int step) {
    int level = std::clamp(settings().getInt(kLevelKey, 1), 1, kLastLevel);
    while (getSceneStep(level) < step && level < kLastLevel) ++level;
    return level;
}

void setMiniSceneLevel(int level) {
    settings().setInt(kLevelKey, level);
}

int getMiniSceneLevelCounts(int level) {
    return settings().getInt(countKey(level));
}

void addMiniSceneLevelCounts(int level) {
    settings().setInt(countKey(level), getMiniSceneLevelCounts(level) + kClearCount);
}

}   // namespace merge6::round1
