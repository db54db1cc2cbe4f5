#include "game/merge6/Classes/merge6/state/LevelState.h"

#include "engine/app/Services.h"
#include "engine/base/Single.h"
#include "engine/schedule/Scheduler.h"

#include <utility>

namespace merge6 {

namespace {

constexpr char kTimer[] = "merge6Config::startTimeNow-2dxschedule";

}   // namespace

LevelClock::~LevelClock() {
    if (engine::services()) engine::scheduler().cancelAll(this);
}

void LevelClock::startTimeNow() {
    _seconds = _lastOperation = 0;
    engine::scheduler().cancel(this, kTimer);
    engine::scheduler().every(this, kTimer, 0, [this](float seconds) { _seconds += seconds; });
}

int LevelClock::getOperationTimeToNow() {
    return int((_seconds - std::exchange(_lastOperation, _seconds)) * 1000);
}

LevelState& levelState() {
    return *engine::Single<LevelState>::get();
}

}   // namespace merge6
