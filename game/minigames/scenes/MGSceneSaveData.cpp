#include "game/minigames/scenes/MGSceneSaveData.h"

#include "engine/base/Log.h"
#include "engine/files/Settings.h"
#include "engine/time/Clock.h"

#include <algorithm>

using engine::LocalTime;
using engine::settings;

namespace minigame {

namespace {

constexpr std::string_view kLastUnlockKey = "KEY_MINIGAME_LAST_UNLOCK_SCENE_ID";
constexpr std::string_view kFinishedKey = "KEY_MINIGAME_IS_LAST_UNLOCK_SCENE_FINISHED";
constexpr std::string_view kTimestampKey = "KEY_MINIGAME_NEXT_UNLOCK_SCENE_TIMESTAMP";
constexpr int kNeverLaunched = -2;

constexpr int64_t kSecondsPerHour = 3600, kDebugSeconds = 10;

int64_t nextOClock(int hour) {
    const engine::Clock& clock = engine::clock();
    LocalTime time = clock.local();
    time.hour = hour % 24;
    time.minute = time.second = 0;
    if (clock.fromLocal(time) < clock.seconds()) ++time.day;
    return clock.fromLocal(time);
}

int64_t unlockTimeOf(const MGScene& scene) {
    const int64_t now = engine::clock().seconds();
    if (isDebugUnlock) return now + kDebugSeconds;
    const int hour = std::max(scene.hour, 0);
    return scene.isClock ? nextOClock(hour) : now + hour * kSecondsPerHour;
}

}   // namespace

MGSceneSaveData::MGSceneSaveData(const MGConfManager& conf) : _conf(conf) {
    if (conf.getSceneNum() == 0 || settings().getInt(kLastUnlockKey, kNeverLaunched) > kNeverLaunched) return;
    const MGScene& first = conf.getScene(0);
    if (!first.isClock && first.hour == 0) {
        open(0);
        return;
    }
    setLastUnlockSceneId(kNoScene);
    calNextSceneUnlockTimestamp();
    settings().setBool(kFinishedKey, false);
}

int MGSceneSaveData::getLastUnlockSceneId() const {
    return std::max(settings().getInt(kLastUnlockKey, kNoScene), kNoScene);
}

void MGSceneSaveData::setLastUnlockSceneId(int id) {
    settings().setInt(kLastUnlockKey, id);
}

bool MGSceneSaveData::isLastUnlockSceneFinished() const {
    return settings().getBool(kFinishedKey);
}

bool MGSceneSaveData::isWaiting() const {
    return hasNextScene() && settings().getInt64(kTimestampKey, kNoWait) != kNoWait;
}

void MGSceneSaveData::calNextSceneUnlockTimestamp() {
    const int64_t time = hasNextScene() ? unlockTimeOf(_conf.getScene(getLastUnlockSceneId() + 1)) : kNoWait;
    settings().setBool(kFinishedKey, true);
    settings().setInt64(kTimestampKey, time);
    settings().flush();
    if (time == kNoWait) return;
    const LocalTime date = engine::clock().local(time);
    engine::log(
        "[MiniGame] 通关当前场景，启动下一张场景的解锁进程。下一张场景的解锁时间点是：%d年%d月%d日%02d:%02d:%02d",
        date.year, date.month, date.day, date.hour, date.minute, date.second);
}

int64_t MGSceneSaveData::getUnlockingSceneRemainingSeconds() {
    if (!isWaiting()) return kNoWait;
    const int next = getLastUnlockSceneId() + 1;
    // A wait that began on a wrong date is no longer than one that begins now.
    const int64_t stored = settings().getInt64(kTimestampKey);
    const int64_t time = std::min(stored, unlockTimeOf(_conf.getScene(next))), now = engine::clock().seconds();
    if (time != stored) settings().setInt64(kTimestampKey, time);
    if (time > now) return time - now;
    engine::log("[MiniGame] 下一张场景(id:%d)解锁成功！", next);
    open(next);
    return 0;
}

void MGSceneSaveData::open(int id) {
    setLastUnlockSceneId(id);
    settings().setBool(kFinishedKey, false);
    settings().setInt64(kTimestampKey, kNoWait);
    settings().flush();
}

}   // namespace minigame
