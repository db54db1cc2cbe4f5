/*
 * Keeps the view on a walking node, frame by frame, in up to three phases. Each step first works
 * out the reachable end and the walker's position, then moves the view as the phase says, and last
 * checks whether the view has come to the end. Pursuing leads to following, and only a loose
 * follow goes on to gliding. When the action stops, the callback runs once.
 */
#include "game/base_story/Classes/Module/camera/CameraFollow.h"

#include "game/base_story/Classes/Module/camera/CameraView.h"

#include <algorithm>
#include <cmath>
#include <utility>

using namespace engine;

namespace base_story {

namespace {

constexpr float kPursueSeconds = 1, kGlideSeconds = 1;
constexpr float kPatience = 10;      // seconds that a walker may stand still, before the way or on it
constexpr Vec2 kDeadZone{100, 50};   // the ellipse's half axes, in the map's points
constexpr float kNearEnough = 3;

// In whole points, along each axis.
bool isWithin(Vec2 a, Vec2 b, float distance) {
    // Fractions are cut off first: 10.1 and 10.9 count as the same point, while 9.9 and 10.1 are 1
    // apart.
    return std::abs(std::trunc(a.x) - std::trunc(b.x)) <= distance &&
           std::abs(std::trunc(a.y) - std::trunc(b.y)) <= distance;
}

}   // namespace

bool CameraFollow::init(Vec2 endPos, Node* walker, bool isFollow, std::function<void()> onFinish) {
    _endPos = endPos;
    _walker = walker;
    _isFollow = isFollow;
    _onFinish = std::move(onFinish);
    // Without a walker init fails, since each step reads its position.
    return walker;
}

void CameraFollow::startWithTarget(Node* target) {
    Action::startWithTarget(target);
    // Must be known before the first step, where watchWalker compares with it.
    _walkerPos = findWalker();
    beginPhase(Phase::pursuing);
}

void CameraFollow::step(float seconds) {
    _realEndPos = CameraView(_target).keptInside(_endPos);   // the zoom may change meanwhile
    watchWalker(seconds);
    // Comes before the switch, so that the glide begins in this same frame.
    if (_phase == Phase::following && !_isFollow && hasWalkerArrived()) beginPhase(Phase::gliding);
    switch (_phase) {
    case Phase::pursuing: pursue(seconds); break;
    case Phase::following: _isFollow ? follow() : followLoosely(); break;
    case Phase::gliding: glide(seconds); break;
    }
    // Checked in each phase, so the action can end while the walker is still on the way. It only
    // ever sets the flag, so an end found by follow or glide stays.
    if (hasViewArrived()) _isDone = true;
}

void CameraFollow::stop() {
    Action::stop();
    if (const auto finished = std::exchange(_onFinish, {})) finished();
}

// Someone who hasn't appeared is in the map's empty corner, where the view must not be left.
Vec2 CameraFollow::findWalker() const {
    return _walker->getPosition() == Vec2() ? _endPos : _walker->getPosition();
}

void CameraFollow::watchWalker(float seconds) {
    const Vec2 before = std::exchange(_walkerPos, findWalker());
    // The smallest movement starts the count again, but a new phase doesn't: time spent standing
    // during the pursuit counts for the patience as well.
    _stillTime = before == _walkerPos ? _stillTime + seconds : 0;
}

void CameraFollow::pursue(float seconds) {
    const CameraView view(_target);
    _phaseTime += seconds;
    // The goal is where the walker is now, so the view's path bends with the walker's and still
    // meets it when the share reaches 1.
    view.lookBetween(_phaseStart, _walkerPos, std::min(_phaseTime / kPursueSeconds, 1.0f));
    if (_phaseTime >= kPursueSeconds || isWithin(view.getCenter(), _walkerPos, 0)) beginPhase(Phase::following);
}

void CameraFollow::follow() {
    CameraView(_target).lookAt(_walkerPos);
    // The walker's arrival is enough here, even where the map's edge keeps the view away from the
    // end.
    _isDone = hasWalkerArrived();
}

void CameraFollow::followLoosely() {
    const CameraView view(_target);
    const Vec2 away = _walkerPos - view.getCenter();
    const float reach = Vec2(away.x / kDeadZone.x, away.y / kDeadZone.y).length();   // 1 on the ellipse
    // Moves the view just so far that the walker is on the ellipse again. With the walker 200 to
    // the right, reach is 2 and the view looks at a point 100 to the left of the walker.
    if (reach > 1) view.lookAt(_walkerPos - away / reach);
}

void CameraFollow::glide(float seconds) {
    _phaseTime += seconds;
    CameraView(_target).lookBetween(_phaseStart, _realEndPos, std::min(_phaseTime / kGlideSeconds, 1.0f));
    _isDone = _phaseTime >= kGlideSeconds;
}

void CameraFollow::beginPhase(Phase phase) {
    _phase = phase;
    // Read from the view itself, so the new phase goes on from what is seen and nothing jumps.
    _phaseStart = CameraView(_target).getCenter();
    _phaseTime = 0;
}

bool CameraFollow::hasWalkerArrived() const {
    return isWithin(_walkerPos, _endPos, 0) || _stillTime >= kPatience;
}

bool CameraFollow::hasViewArrived() const {
    // Compared with the reachable point, because near an edge of the map the view may not get to
    // _endPos.
    return isWithin(CameraView(_target).getCenter(), _realEndPos, kNearEnough);
}

}   // namespace base_story
