/*
 * Turns the seconds of each frame into the progress that `update` gets. An instant action updates
 * once with 1; an interval action adds up its time until the duration is reached.
 */
#include "engine/actions/Action.h"

#include "engine/time/Clock.h"

#include <algorithm>
#include <utility>

namespace engine {

void InstantAction::startWithTarget(Node* target) {
    Action::startWithTarget(target);
    _done = false;
}

void InstantAction::step(float) {
    if (std::exchange(_done, true)) return;
    update(1);
}

bool IntervalAction::initWithDuration(float seconds) {
    setDuration(std::max(seconds, 0.0f));
    return true;
}

void IntervalAction::startWithTarget(Node* target) {
    Action::startWithTarget(target);
    _elapsed = _rest = 0;
    _first = true;
    _done = false;
}

// The last word is `update`: it may start this action anew.
void IntervalAction::step(float seconds) {
    // The first step adds no time, however long the frame was. A negative rest from a repetition
    // may take the sum below 0, but by no more than the slack.
    if (!std::exchange(_first, false)) _elapsed = std::max(_elapsed + seconds, -kSlack);
    const double duration = getDuration();
    _done = duration <= 0 || (_elapsed > 0 && _elapsed >= duration - kSlack);
    // With a duration of 1 and 1.02 elapsed, 0.02 is left over.
    _rest = _done ? _elapsed - duration : 0;
    update(_done ? 1 : std::max(float(_elapsed / duration), 0.0f));
}

}   // namespace engine
