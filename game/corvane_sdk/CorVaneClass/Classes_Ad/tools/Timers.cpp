/*
 * Passes an object's timers on to the engine's scheduler, with the address of this Timers as owner
 * and the key as name, so two objects may use the same key. Only the pause flag is kept here.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/Timers.h"

#include "engine/schedule/Scheduler.h"

using engine::scheduler;

namespace ad {

Timers::~Timers() {
    scheduler().cancelAll(this);
}

void Timers::once(std::string_view key, float delay, Function f) {
    cancel(key);
    const auto run = [f = std::move(f)](float) { f(); };
    // A timer set during a pause has to start paused, hence the flag.
    scheduler().once(this, key, delay, run, _isPaused);
}

void Timers::every(std::string_view key, float interval, Function f) {
    cancel(key);
    scheduler().every(this, key, interval, [f = std::move(f)](float) { f(); }, {.paused = _isPaused});
}

void Timers::cancel(std::string_view key) {
    scheduler().cancel(this, key);
}

bool Timers::isSet(std::string_view key) const {
    return scheduler().isSet(this, key);
}

void Timers::setPaused(bool paused) {
    _isPaused = paused;
    if (paused)
        scheduler().pause(this);
    else
        scheduler().resume(this);
}

}   // namespace ad
