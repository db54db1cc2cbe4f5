/*
 * Runs a story whose scene asks for levels by number and is told when one is won. A single saved
 * number, the next level, carries all progress: it is raised by each new win, read when the story
 * starts, and means that the story is over once it exceeds the level count.
 */
#include "game/minigames/rounds/MiniGameSystem2.h"

#include "engine/base/Value.h"
#include "engine/files/Settings.h"

#include <algorithm>

using engine::settings;

namespace ministory2 {

namespace {

constexpr char kNextLevelKey[] = "userdefault_savekey_nextStartLevelID_ministory2_1";
constexpr int kToldToTheEnd = 99;

namespace notify {
constexpr std::string_view kLevelWanted = "进入游戏";
constexpr std::string_view kTold = "剧情结束";
}   // namespace notify

namespace function {
constexpr char kStart[] = "剧情开始点";
constexpr char kLevelWon[] = "游戏结束";
constexpr char kTellOfFigure[] = "getSpine";
}   // namespace function

constexpr char kLevelId[] = "关卡id";

constexpr std::string_view kIcons[MiniGameSystem2::kLevelCount] = {
    "剧情资源1_医药箱任务图标.png",  "剧情资源2_钥匙任务图标.png",    "剧情资源3_凳子任务图标.png",
    "剧情资源4_汉堡任务图标.png",    "剧情资源5_游泳圈任务图标.png",  "剧情资源6_网兜任务图标.png",
    "剧情资源7_新桥任务图标.png",    "剧情资源8_电灯任务图标.png",    "剧情资源9_扫把任务图标.png",
    "剧情资源10_老鼠药任务图标.png", "剧情资源11_换鞋任务图标.png",   "剧情资源12_新衣服任务图标.png",
    "剧情资源13_剪刀任务图标.png",   "剧情资源14_化妆品任务图标.png", "剧情资源15_出租车任务图标.png",
};

}   // namespace

MiniGameSystem2::MiniGameSystem2() :
    StoryRound({.sceneFile = "剧情_通用_剧情总控.zyream",
                .startTimer = "minigameStart",
                .endTimer = "minigameScheduleRemove",
                .endDelay = 0.1f}) {}

bool MiniGameSystem2::isStoryOver() const {
    return settings().getInt(kNextLevelKey) > kLevelCount;
}

int MiniGameSystem2::getStorySaveLevelID() const {
    // Nothing saved reads as 0 and becomes level 1; 16 or 99, saved when the story is over, become
    // 15.
    return std::clamp(settings().getInt(kNextLevelKey), 1, kLevelCount);
}

void MiniGameSystem2::subGameLevelOver(int levelId) {
    // Winning level 3 gives 4, which replaces a saved 3 but not a saved 7. Level 15 gives 16, and
    // that alone makes isStoryOver() true, before the scene has told its ending.
    const int next = std::min(levelId, kLevelCount) + 1;
    if (next > settings().getInt(kNextLevelKey)) settings().setInt(kNextLevelKey, next);
    goOnAfterLevel(function::kLevelWon, {{kLevelId, std::to_string(levelId)}});
}

void MiniGameSystem2::getStorySpineEventListener() {
    showIn(0.1f, "minigameInitstorySpineNode", function::kTellOfFigure);
}

void MiniGameSystem2::start() {
    goOn(function::kStart, {{kLevelId, std::to_string(getStorySaveLevelID())}});
}

void MiniGameSystem2::hear(const Notification& data) {
    static constexpr zyrutils::Answer<MiniGameSystem2> kAnswers[] = {
        {notify::kLevelWanted, &MiniGameSystem2::onLevelWanted},
        {notify::kTold, &MiniGameSystem2::onTold},
    };
    zyrutils::answer(*this, kAnswers, data);
}

void MiniGameSystem2::markOver() {
    settings().setInt(kNextLevelKey, kToldToTheEnd);
}

void MiniGameSystem2::onLevelWanted(const Notification& data) {
    const int level = engine::Value(data.notifyParam).toInt();
    // A number outside 1 to 15 still starts a level, but with an empty icon name instead of a read
    // outside the table.
    startLevel(data, level, level >= 1 && level <= kLevelCount ? kIcons[level - 1] : "");
}

void MiniGameSystem2::onTold() {
    // Marked now, not only in end(): that runs from a timer, which close() would cancel.
    markOver();
    endSoon();
}

}   // namespace ministory2
