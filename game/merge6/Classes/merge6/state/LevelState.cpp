#include "game/merge6/Classes/merge6/state/LevelState.h"

#include "engine/app/Services.h"
#include "engine/base/Single.h"
#include "engine/schedule/Scheduler.h"
#include "engine/time/Clock.h"

#include <utility>

namespace merge6 {

namespace {

constexpr char kTimer[] = "merge6Config::startTimeNow-2dxschedule";

}   // namespace

LevelClock::~LevelClock() {
    if (engine::services()) engine::scheduler().cancelAll(this);
}

void LevelClock::startTimeNow() {
    _seconds = _last = _lastOperation = 0;
    engine::scheduler().cancel(this, kTimer);
    engine::scheduler().every(this, kTimer, 0, [this](float seconds) { _seconds += seconds; });
}

int LevelClock::getNowTimeToLast() {
    return int(_seconds - std::exchange(_last, _seconds));
}

int LevelClock::getOperationTimeToNow() {
    return int((_seconds - std::exchange(_lastOperation, _seconds)) * 1000);
}

void LevelClock::startTimeNowBySystem() {
    _systemStart = _systemLast = engine::clock().seconds();
    _systemLastOperation = engine::clock().milliseconds();
}

int LevelClock::getNowTimeToStartBySystem() const {
    return int(engine::clock().seconds() - _systemStart);
}

int LevelClock::getNowTimeToLastBySystem() {
    const int64_t now = engine::clock().seconds();
    return int(now - std::exchange(_systemLast, now));
}

int LevelClock::getOperationTimeToNowBySystem() {
    const int64_t now = engine::clock().milliseconds();
    return int(now - std::exchange(_systemLastOperation, now));
}

LevelState& levelState() {
    return *engine::Single<LevelState>::get();
}

}   // namespace merge6
