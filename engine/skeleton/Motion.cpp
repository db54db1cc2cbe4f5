// How a skeleton moves: its tracks run, pose the bones, and tell what they passed.
#include "engine/skeleton/SkeletonNode.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {
// The first key after `time`.
template <class Keys> auto after(const Keys& keys, float time) {
    // A key exactly at `time` counts as reached. The keys must be sorted by time.
    return std::upper_bound(keys.begin(), keys.end(), time, [](float t, const auto& key) { return t < key.time; });
}
}   // namespace

// Before the first key its values hold, after the last key the last ones. With 10 at second 1 and
// 20 at second 3, second 1.5 gives a share of 0.25 and so 12.5. Callers test for an empty list
// first, since there would be no key to read.
template <int N> std::array<float, N> SkeletonData::Curve<N>::at(float time) const {
    const auto next = after(keys, time);
    if (next == keys.begin()) return next->values;
    const Key& from = *(next - 1);
    if (next == keys.end()) return from.values;
    const float share = (time - from.time) / (next->time - from.time);
    std::array<float, N> values;
    for (size_t i = 0; i < N; ++i) values[i] = from.values[i] + (next->values[i] - from.values[i]) * share;
    return values;
}

template <class T> const T* SkeletonData::Steps<T>::at(float time) const {
    const auto next = after(keys, time);
    return next == keys.begin() ? nullptr : &(next - 1)->value;
}

void SkeletonNode::update(float seconds) {
    if (!_data) return;
    if (_tracks.empty()) {
        if (_restIn >= 0) goToRest(seconds);
        return;
    }
    // Each step starts anew from the rest pose, because a track writes only what it has keys for;
    // otherwise parts of a stopped animation would stick. Tracks run by rising number, so a higher
    // one overrides a lower one.
    rest();
    for (const auto& track : _tracks) {
        advance(*track, seconds * _timeScale);
        apply(*track->_animation, track->_time);
    }
    placeBones();
    // Comes last, because listeners may change the tracks, which would upset the loop above.
    tell();
}

void SkeletonNode::rest() {
    const auto& bones = _data->getBones();
    for (size_t i = 0; i < bones.size(); ++i) _bones[i] = {bones[i].at, bones[i].scale, bones[i].turn};
    const auto& slots = _data->getSlots();
    _order.resize(slots.size());
    for (size_t i = 0; i < slots.size(); ++i) {
        _slots[i] = {slots[i].show, {1, 1, 1, 1}};
        _order[i] = int(i);
    }
}

// Straight from the present pose, so that each step covers its share of what is left.
void SkeletonNode::goToRest(float seconds) {
    // Also catches a wait of 0, which would divide by zero below. Attachments and draw order jump
    // to rest only here.
    if (seconds >= _restIn) {
        _restIn = -1;
        resetPose();
        return;
    }
    // With 0.4 seconds left, a step of 0.1 covers a quarter; the next covers a third of the
    // remaining three quarters, again a quarter of the whole.
    const float share = seconds / _restIn;
    _restIn -= seconds;
    const auto& bones = _data->getBones();
    for (size_t i = 0; i < bones.size(); ++i) {
        BonePose& pose = _bones[i];
        pose.at = pose.at.lerp(bones[i].at, share);
        pose.scale = pose.scale.lerp(bones[i].scale, share);
        pose.turn += (bones[i].turn - pose.turn) * share;
    }
    for (SlotPose& slot : _slots)
        for (float& channel : slot.color) channel += (1 - channel) * share;
    placeBones();
}

// Time runs through the animation from one side to the other; each time it arrives, that is an end.
void SkeletonNode::advance(Track& track, float seconds) {
    const float duration = track._animation->seconds;
    track._time = track._time > 0 ? std::min(track._time, duration) : 0;
    // A fresh track stands still for its first step, so its first picture is shown and events
    // right at its start are noted.
    bool withStart = track._fresh;
    if (track._fresh) seconds = 0;
    track._fresh = false;
    if (track._ended) return;

    const bool back = seconds < 0;
    float left = std::abs(seconds), gone = 0;
    // Whole rounds are dropped but the final position stays the same: with a duration of 2, a step
    // of 25 becomes 1 + 18 = 19.
    if (duration > 0 && left > duration * 10)
        left = std::fmod(left, duration) + duration * 9;   // ten rounds a step are enough
    for (;;) {
        const float end = back ? 0 : duration, toEnd = std::abs(end - track._time);
        const float from = track._time;
        // A step of 0 must stop here: for a track that stands on the end `toEnd` is 0 too, and it
        // would count as another arrival.
        if (left < toEnd || left == 0) {
            track._time += back ? -left : left;
            notePassed(track, from, track._time, withStart, gone);
            return;
        }
        notePassed(track, from, end, withStart, gone);
        gone += toEnd;
        left -= toEnd;
        _happenings.push_back({&track, nullptr, gone});
        track._ended = !track._loop;
        track._time = track._loop && duration > 0 ? duration - end : end;
        // An animation without length would never use up `left`, so it gets one end a step.
        if (track._ended || duration <= 0) return;
        withStart = true;
    }
}

// An event exactly at `from` was noted by the step that arrived there, so it counts only with
// `withFrom`: steps from 0.4 to 0.5 and on to 0.6 note an event at 0.5 once. `already` is the part
// of the step used up before this stretch.
void SkeletonNode::notePassed(Track& track, float from, float to, bool withFrom, float already) {
    const auto& events = track._animation->events;
    const auto note = [&](const SkeletonData::Event& event) {
        const bool passed = event.time == from ? withFrom
                            : from < to        ? event.time > from && event.time <= to
                                               : event.time < from && event.time >= to;
        if (passed) _happenings.push_back({&track, &event, already + std::abs(event.time - from)});
    };
    for (const auto& event : events) note(event);
}

void SkeletonNode::apply(const SkeletonData::Animation& animation, float time) {
    // Values replace those of the rest pose or of a lower track; they don't add up.
    for (const auto& track : animation.bones) {
        BonePose& pose = _bones[size_t(track.bone)];
        if (!track.turn.keys.empty()) pose.turn = track.turn.at(time)[0];
        if (!track.at.keys.empty()) {
            const auto [x, y] = track.at.at(time);
            pose.at = {x, y};
        }
        if (!track.scale.keys.empty()) {
            const auto [x, y] = track.scale.at(time);
            pose.scale = {x, y};
        }
    }
    for (const auto& track : animation.slots) {
        SlotPose& pose = _slots[size_t(track.slot)];
        if (const int* show = track.show.at(time)) pose.show = *show;
        if (!track.color.keys.empty()) pose.color = track.color.at(time);
    }
    if (const auto* order = animation.order.at(time)) _order = *order;
}

void SkeletonNode::placeBones() {
    const auto& bones = _data->getBones();
    for (size_t i = 0; i < bones.size(); ++i) {
        const BonePose& pose = _bones[i];
        // The data turns clockwise, sine and cosine the other way: 90 degrees makes the x axis (0,
        // -1).
        const float turn = toRadians(-pose.turn);
        const float c = std::cos(turn), s = std::sin(turn);
        // The figure's scale enters only at a root and reaches the other bones through their
        // parents, which are placed before them.
        const Place parent =
            bones[i].parent < 0 ? Place{{_scale, 0}, {0, _scale}, {}} : _places[size_t(bones[i].parent)];
        _places[i] = {parent.turn(Vec2(c, s) * pose.scale.x), parent.turn(Vec2(-s, c) * pose.scale.y),
                      parent.apply(pose.at)};
    }
}

void SkeletonNode::tell() {
    if (_happenings.empty()) return;
    const RefPtr<SkeletonNode> alive(this);
    std::vector<Happening> happenings;
    // Listeners may call `update`, which fills `_happenings` again, so the loop below walks a list
    // of its own.
    happenings.swap(_happenings);
    const auto isEarlier = [](const Happening& a, const Happening& b) { return a.after < b.after; };
    // Several tracks, or one running backwards, can leave the list unsorted. The sort is stable,
    // so an event at the very end of an animation is told before that end.
    if (!std::is_sorted(happenings.begin(), happenings.end(), isEarlier))
        std::stable_sort(happenings.begin(), happenings.end(), isEarlier);

    // Functions are copied, for they may be replaced while they run.
    for (const auto& [playing, event, after] : happenings) {
        if (track(playing->_number) != playing) continue;   // stopped or replaced meanwhile
        if (event) {
            if (const Happened f = _event) f(playing, event->name, event->audioPath);
            continue;
        }
        if (const Completed f = _completed) f(playing);
        if (const Completed f = playing->_completed) f(playing);
    }
    happenings.clear();
    if (_happenings.empty()) _happenings.swap(happenings);   // keeps its memory
}

}   // namespace engine
