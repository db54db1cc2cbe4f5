/*
 * Tells a story with two special levels, and saves which of them it has reached. A wish from the
 * scene saves the level's type and starts it; a win moves the record on or, after the last one,
 * marks the story as over. The next start() picks the function to resume with from that record.
 * The types serve as table places and as saved values, so their numbers must stay as they are.
 */
#include "game/minigames/rounds/SystemVorbelStoryCtrl.h"

#include "engine/files/Settings.h"
#include "game/minigames/rounds/MiniGameSystem2.h"

using engine::settings;

namespace ministory2 {

namespace {

constexpr char kOverKey[] = "userdefault_savekey_vorbelStoryIsOverTessel";
constexpr char kRecordKey[] = "userdefault_savekey_vorbelStoryIsHaveRecordTessel";

namespace notify {
constexpr std::string_view kSausageWanted = "进入香肠Tessel";
constexpr std::string_view kBallWanted = "进入球Tessel";
constexpr std::string_view kTold = "剧情游戏完成";
}   // namespace notify

constexpr char kStart[] = "剧情开始", kLevelOver[] = "游戏完成";

// Counted from 1 without gaps, in the order of the table in specialLevel(), which is read at type
// - 1.
enum Type { kSausage = 1, kBall = 2 };

struct SpecialLevel {
    const char* icon;
    const char* resume;   // the functions that go on before it …
    const char* won;      // … and after it
};

// Null for another type.
const SpecialLevel* specialLevel(int type) {
    static constexpr SpecialLevel kLevels[] = {
        {"剧情资源16_火腿肠任务图标.png", "断点进入1", "游戏完成1"},
        {"剧情资源17_球任务图标.png", "断点进入2", "游戏完成2"},
    };
    return type == kSausage || type == kBall ? &kLevels[type - 1] : nullptr;
}

}   // namespace

SystemVorbelStoryCtrl::SystemVorbelStoryCtrl() :
    StoryRound({.sceneFile = "香肠剧情_总控.zyream",
                .startTimer = "enterVorbelStoryNode",
                .endTimer = "tmpSystem->tmpSystem->vorbelStoryDidExit",
                .endDelay = 1}) {}

bool SystemVorbelStoryCtrl::isStoryOver() const {
    return settings().getBool(kOverKey);
}

int SystemVorbelStoryCtrl::getStorySegmentNumber() const {
    // The default of -1 matches no level, so start() begins from the beginning.
    return settings().getInt(kRecordKey, -1);
}

void SystemVorbelStoryCtrl::mainSystemSetStoryGameOverByType(int type) {
    const SpecialLevel* level = specialLevel(type);
    if (!level) return;
    // After type 1 there is a type 2, which becomes the record; after type 2 there is none, and
    // the story is over.
    if (specialLevel(type + 1))
        settings().setInt(kRecordKey, type + 1);
    else
        markOver();
    goOnAfterLevel(level->won);
}

void SystemVorbelStoryCtrl::vorbelStoryGameExit() {
    // Both reports of a level's end use up the same wish, so whichever comes first is answered and
    // the other does nothing.
    goOnAfterLevel(kLevelOver);
}

void SystemVorbelStoryCtrl::start() {
    const SpecialLevel* begun = specialLevel(getStorySegmentNumber());
    goOn(begun ? begun->resume : kStart);
}

void SystemVorbelStoryCtrl::hear(const Notification& data) {
    static constexpr zyrutils::Answer<SystemVorbelStoryCtrl> kAnswers[] = {
        {notify::kSausageWanted, &SystemVorbelStoryCtrl::onSausageWanted},
        {notify::kBallWanted, &SystemVorbelStoryCtrl::onBallWanted},
        {notify::kTold, &SystemVorbelStoryCtrl::endSoon},
    };
    zyrutils::answer(*this, kAnswers, data);
}

void SystemVorbelStoryCtrl::markOver() {
    settings().setBool(kOverKey, true);
}

void SystemVorbelStoryCtrl::onSausageWanted(const Notification& data) {
    startSpecialLevel(data, kSausage);
}

void SystemVorbelStoryCtrl::onBallWanted(const Notification& data) {
    startSpecialLevel(data, kBall);
}

void SystemVorbelStoryCtrl::startSpecialLevel(const Notification& wish, int type) {
    // Saved before the level opens, so that leaving it unfinished resumes the story just before
    // it.
    settings().setInt(kRecordKey, type);
    // Numbered on from the levels of the first story: the sausage is 16 and the ball 17.
    startLevel(wish, MiniGameSystem2::kLevelCount + type, specialLevel(type)->icon);
}

}   // namespace ministory2
