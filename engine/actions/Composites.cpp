/*
 * Builds actions out of others by passing time or progress on to them. Sequence and Spawn turn the
 * progress of the whole into seconds, and those into the progress of each part; RepeatForever and
 * SpeedAction hand seconds to the inner `step`. A part may take the whole off its node, so the
 * first three keep the target in a local and ask `isTakenOff` before they go on. Durations are
 * read in `create`, so parts need their final length by then.
 */
#include "engine/actions/Composites.h"

#include "engine/actions/ActionLoop.h"
#include "engine/time/Clock.h"

#include <algorithm>

namespace engine {

namespace {

// Keeps a very short inner action from holding up the frame.
constexpr int kMostRepetitions = 10;   // in one step

// Null unless all parts have one.
template <class Parts, class F> std::vector<FiniteAction*> mapParts(const Parts& parts, F f) {
    // Callers compare sizes: an empty result for a list that has parts means failure, while an
    // empty composite still copies well.
    std::vector<FiniteAction*> mapped;
    for (const auto& part : parts) {
        auto* action = dynamic_cast<FiniteAction*>(f(part.action.get()));
        if (!action) return {};
        mapped.push_back(action);
    }
    return mapped;
}

Action* cloned(const Action* action) {
    return action->clone();
}

Action* reversed(const Action* action) {
    return action->reverse();
}

// The progress of a part that lasts from `begin` to `end` seconds. A part without length is complete at once.
float progressAt(double time, double begin, double end) {
    // At 3 s, a part from 2 to 4 s is at 0.5. Times outside give values below 0 or above 1.
    return end > begin ? float((time - begin) / (end - begin)) : 1;
}

}   // namespace

// --- Sequence ---

Sequence* Sequence::create(const std::vector<FiniteAction*>& parts) {
    auto* sequence = new Sequence;
    sequence->autorelease();
    double end = 0;
    for (FiniteAction* part : parts) {
        if (!part) continue;
        // Parts of 1, 0 and 2 s get 0 to 1, 1 to 1 and 1 to 3, and the whole lasts 3 s.
        const double begin = end;
        end += part->getDuration();
        sequence->_parts.push_back({part, begin, end});
    }
    sequence->FiniteAction::setDuration(float(end));
    return sequence;
}

void Sequence::startWithTarget(Node* target) {
    IntervalAction::startWithTarget(target);
    _current = 0;
    _started = false;
}

void Sequence::update(float progress) {
    const double time = double(progress) * getDuration();
    // `stop` clears `_target`, and a part may bring that about.
    Node* const target = _target;
    while (_current < _parts.size()) {
        const size_t index = _current;
        const Part& part = _parts[index];
        // A part starts when its time comes, so it reads its start values after the parts before
        // it have ended.
        if (!std::exchange(_started, true)) part.action->startWithTarget(target);
        // The last part ends with the whole, since an easing may come back from beyond the end.
        const bool isLast = index + 1 == _parts.size() && part.end > part.begin;
        const bool isDone = progress >= 1 || time >= part.end - kSlack;
        if (isLast || !isDone) {
            // The plain 1 avoids a rounding error at the end. An easing that dips below 0 reaches
            // the first part only; later ones are held at 0.
            const float share = progress == 1 ? 1 : progressAt(time, part.begin, part.end);
            part.action->update(index == 0 ? share : std::max(share, 0.0f));
            return;
        }
        // The part may take this sequence off its node, or run it anew.
        ++_current;
        _started = false;
        // The loop goes on after this, so a long frame can finish several parts and give the next
        // one the time that is left.
        part.action->update(1);
        if (actionLoop().isTakenOff(target)) return;
        part.action->stop();
        if (actionLoop().isTakenOff(target)) return;
    }
}

void Sequence::stop() {
    // `update` leaves a last part that has length unfinished, so it is stopped here. It is picked
    // before `_current` moves to the end, which makes a second `stop` harmless to the parts.
    FiniteAction* last = _started && _current < _parts.size() ? _parts[_current].action.get() : nullptr;
    _current = _parts.size();
    IntervalAction::stop();
    if (last) last->stop();
}

void Sequence::setDuration(float seconds) {
    const float before = getDuration();
    IntervalAction::setDuration(seconds);
    // A length of 0 has no ratio to stretch by; the parts stay as they are.
    if (before <= 0) return;
    const float factor = seconds / before;
    for (Part& part : _parts) {
        // From 3 to 6 s the factor is 2: a part from 1 to 3 s now runs from 2 to 6.
        part.action->setDuration(part.action->getDuration() * factor);
        part.begin *= factor;
        part.end *= factor;
    }
}

Sequence* Sequence::clone() const {
    const auto parts = mapParts(_parts, cloned);
    return parts.size() == _parts.size() ? create(parts) : nullptr;
}

Action* Sequence::reverse() const {
    auto parts = mapParts(_parts, reversed);
    // Each part is turned round and so is their order, so the last movement is undone first.
    std::reverse(parts.begin(), parts.end());
    return parts.size() == _parts.size() ? create(parts) : nullptr;
}

// --- Spawn ---

Spawn* Spawn::create(const std::vector<FiniteAction*>& parts) {
    auto* spawn = new Spawn;
    spawn->autorelease();
    float longest = 0;
    for (FiniteAction* part : parts) {
        if (!part) continue;
        spawn->_parts.push_back({part, false});
        longest = std::max(longest, part->getDuration());
    }
    spawn->FiniteAction::setDuration(longest);
    return spawn;
}

void Spawn::startWithTarget(Node* target) {
    IntervalAction::startWithTarget(target);
    for (Part& part : _parts) {
        part.done = false;
        // Unlike in a sequence, every part reads its start values now.
        part.action->startWithTarget(target);
    }
}

void Spawn::update(float progress) {
    const double time = double(progress) * getDuration();
    Node* const target = _target;
    for (size_t i = 0; i < _parts.size(); ++i) {
        Part& part = _parts[i];
        if (part.done) continue;
        const double length = part.action->getDuration();
        // The longest parts end with the whole, since an easing may come back from beyond the end.
        const bool isLongest = length > 0 && length >= getDuration();
        const bool isDone = !isLongest && (progress >= 1 || time >= length - kSlack);
        // With parts of 1 and 2 s, progress 0.5 is 1 s: the first gets 1 and is stopped, the
        // second gets 0.5. The mark is set before the calls, so a `stop` from inside them doesn't
        // stop the part twice.
        part.done = isDone;
        part.action->update(isDone ? 1 : isLongest ? progress : progressAt(time, 0, length));
        if (actionLoop().isTakenOff(target)) return;
        if (isDone) part.action->stop();
        if (actionLoop().isTakenOff(target)) return;
    }
}

void Spawn::stop() {
    IntervalAction::stop();
    for (size_t i = 0; i < _parts.size(); ++i)
        if (!std::exchange(_parts[i].done, true)) _parts[i].action->stop();
}

void Spawn::setDuration(float seconds) {
    const float before = getDuration();
    IntervalAction::setDuration(seconds);
    if (before <= 0) return;
    // In this order the longest parts stay exactly as long as the whole.
    for (Part& part : _parts) part.action->setDuration(part.action->getDuration() / before * seconds);
}

Spawn* Spawn::clone() const {
    const auto parts = mapParts(_parts, cloned);
    return parts.size() == _parts.size() ? create(parts) : nullptr;
}

Action* Spawn::reverse() const {
    const auto parts = mapParts(_parts, reversed);
    return parts.size() == _parts.size() ? create(parts) : nullptr;
}

// --- RepeatForever ---

RepeatForever* RepeatForever::create(FiniteAction* inner) {
    if (!inner) return nullptr;
    auto* action = new RepeatForever;
    action->autorelease();
    action->_inner = inner;
    return action;
}

void RepeatForever::startWithTarget(Node* target) {
    Action::startWithTarget(target);
    _inner->startWithTarget(target);
}

void RepeatForever::step(float seconds) {
    Node* const target = _target;
    _inner->step(seconds);
    // If a 0.1 s action is at 0 and gets 0.35 s, it ends with 0.25 left, runs twice more, and
    // stands at 0.05 in the next round. When the limit is reached, the inner action keeps its
    // remaining time for the next frame.
    for (int round = 0; round < kMostRepetitions && !actionLoop().isTakenOff(target) && _inner->isDone(); ++round) {
        const auto* interval = dynamic_cast<const IntervalAction*>(_inner.get());
        const float rest = interval ? interval->getRest() : 0;
        _inner->stop();
        if (actionLoop().isTakenOff(target)) return;
        _inner->startWithTarget(target);
        if (_inner->getDuration() <= 0) return;   // once a frame
        // The first step after a start counts no time; without this one the rest would be lost.
        _inner->step(0);
        if (rest != 0 && !actionLoop().isTakenOff(target)) _inner->step(rest);
    }
}

RepeatForever* RepeatForever::clone() const {
    // An inner action that can't be copied gives null, which the cast and `create` pass on.
    return create(dynamic_cast<FiniteAction*>(_inner->clone()));
}

RepeatForever* RepeatForever::reverse() const {
    return create(dynamic_cast<FiniteAction*>(_inner->reverse()));
}

// --- SpeedAction ---

SpeedAction* SpeedAction::create(Action* inner, float factor) {
    if (!inner) return nullptr;
    auto* action = new SpeedAction;
    action->autorelease();
    action->_inner = inner;
    action->_factor = factor;
    return action;
}

void SpeedAction::startWithTarget(Node* target) {
    Action::startWithTarget(target);
    _inner->startWithTarget(target);
}

void SpeedAction::step(float seconds) {
    // With a factor of 2, a frame of 0.5 s counts as 1 s.
    _inner->step(seconds * _factor);
}

bool SpeedAction::isDone() const {
    return _inner->isDone();
}

void SpeedAction::stop() {
    Action::stop();
    // Comes last, as the inner action's end may start this one anew.
    _inner->stop();
}

SpeedAction* SpeedAction::clone() const {
    return create(_inner->clone(), _factor);
}

// --- EaseAction ---

bool EaseAction::initWithAction(FiniteAction* inner) {
    if (!inner) return false;
    _inner = inner;
    // The base version just stores the value; this class's own would also write it back to the
    // inner action.
    FiniteAction::setDuration(inner->getDuration());
    return true;
}

void EaseAction::startWithTarget(Node* target) {
    IntervalAction::startWithTarget(target);
    // The inner action is started and stopped here but not stepped: a subclass drives it through
    // `update`.
    _inner->startWithTarget(target);
}

void EaseAction::stop() {
    IntervalAction::stop();
    _inner->stop();
}

void EaseAction::setDuration(float seconds) {
    IntervalAction::setDuration(seconds);
    // Both lengths stay equal, as `initWithAction` set them.
    _inner->setDuration(seconds);
}

}   // namespace engine
