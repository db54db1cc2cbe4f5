#include "game/base_story/Classes/Module/world/StorySpeed.h"

#include "engine/schedule/Scheduler.h"

#include <cmath>

using engine::scheduler;

namespace base_story {

void StorySpeed::set(float speed) {
    if (!std::isfinite(speed) || speed <= 0) return;
    _change = Change{_change ? _change->from : scheduler().getTimeScale(), speed};
    scheduler().setTimeScale(speed);
}

// Levels and ads set the same scale; theirs stays.
void StorySpeed::takeBack() {
    if (_change && scheduler().getTimeScale() == _change->to) scheduler().setTimeScale(_change->from);
    _change.reset();
}

}   // namespace base_story
