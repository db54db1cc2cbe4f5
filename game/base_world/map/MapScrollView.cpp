#include "game/base_world/map/MapScrollView.h"

#include "engine/app/Device.h"
#include "engine/app/Stage.h"
#include "engine/events/Touch.h"
#include "engine/time/Clock.h"
#include "game/base_world/BaseWorldSys.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace bworld {

using engine::Touch;
using engine::TouchEvent;
using engine::Vec2;

namespace {

constexpr float kDragInches = 0.04375f;   // a finger that moves less only presses
constexpr float kPinchOvershoot = 0.1f;
constexpr size_t kMostFingers = 3;
constexpr size_t kMovesKept = 5;
constexpr float kGlideSeconds = 0.35f;   // a glide goes as far as the finger would have in this time
constexpr float kBraking = 0.05f;
constexpr float kBounceBackSeconds = 1;

bool fltEqualZero(Vec2 v) {
    return std::fabs(v.x) <= 0.0001f && std::fabs(v.y) <= 0.0001f;
}

int64_t milliseconds() {
    return std::llround(engine::clock().steadySeconds() * 1000);
}

float calculateAutoScrollTimeByInitialSpeed(float speed) {
    return std::sqrt(std::sqrt(speed / 5));
}

float quinticEaseOut(float time) {
    return std::pow(time - 1, 5.f) + 1;
}

}   // namespace

MapScrollView* MapScrollView::create() {
    return engine::createRef<MapScrollView>();
}

MapScrollView* MapScrollView::create(engine::Size viewSize, Node* container) {
    return engine::createRef<MapScrollView>(viewSize, container);
}

Vec2 MapScrollView::minContainerOffset() const {
    return _focusArea ? offsetToLookAt({_focusArea->right(), _focusArea->top()}) : leastOffsetWithinRim();
}

Vec2 MapScrollView::maxContainerOffset() const {
    return _focusArea ? offsetToLookAt(_focusArea->origin) : greatestOffsetWithinRim();
}

Vec2 MapScrollView::leastOffsetWithinRim() const {
    return ScrollView::minContainerOffset() + Vec2(1, 1) * (float(_mapBoundaryOffset) * getZoom());
}

Vec2 MapScrollView::greatestOffsetWithinRim() const {
    return ScrollView::maxContainerOffset() - Vec2(1, 1) * (float(_mapBoundaryOffset) * getZoom());
}

Vec2 MapScrollView::offsetToLookAt(Vec2 place) const {
    const Vec2 offset = getViewSize().toVec() / 2 - place * getZoom();
    const Vec2 least = leastOffsetWithinRim(), greatest = greatestOffsetWithinRim();
    return {std::max(std::min(offset.x, greatest.x), least.x), std::max(std::min(offset.y, greatest.y), least.y)};
}

float MapScrollView::limitedZoom(float zoom, float overshoot) {
    BaseWorldDelegate* delegate = BaseWorldSys::getInstance()->getBaseWorldDelegate();
    if (!delegate) return zoom;
    return std::max(std::min(zoom, delegate->getMapMaxScale() + overshoot), delegate->getMapMinScale());
}

void MapScrollView::onEnter() {
    ScrollView::onEnter();
    updateEachFrame();
}

void MapScrollView::onExit() {
    stopUpdates();
    stopAutoScroll();
    ScrollView::onExit();
}

void MapScrollView::update(float seconds) {
    if (_glide.isOn) processAutoScrolling(seconds);
}

// --- Fingers ---

bool MapScrollView::onTouchBegan(Touch* touch, TouchEvent*) {
    if (!isShown() || _touches.size() >= kMostFingers || _moved) return false;
    if (!viewRectInWorld().contains(touch->getLocation())) return false;
    if (std::ranges::find(_touches, touch, &engine::RefPtr<Touch>::get) == _touches.end()) _touches.emplace_back(touch);

    if (_touches.size() == 1) {
        _touchPoint = toLocal(touch);
        _touchDistance = 0;
        _dragging = true;
        handlePressLogic(touch);
    } else if (_touches.size() == 2) {
        beginPinch();
    }
    return true;
}

void MapScrollView::onTouchMoved(Touch* touch, TouchEvent*) {
    if (!isShown() || std::ranges::find(_touches, touch, &engine::RefPtr<Touch>::get) == _touches.end()) return;
    if (_touches.size() == 2 && !_dragging)
        pinchAlong();
    else if (_touches.size() == 1 && _dragging)
        dragWith(touch);
}

void MapScrollView::onTouchEnded(Touch* touch, TouchEvent* event) {
    onTouchCancelled(touch, event);
}

// Also while the map is unseen: a finger that stayed on the list would spoil all later ones.
void MapScrollView::onTouchCancelled(Touch* touch, TouchEvent*) {
    const auto found = std::ranges::find(_touches, touch, &engine::RefPtr<Touch>::get);
    if (found == _touches.end()) return;
    const engine::RefPtr<Touch> held = touch;
    _touches.erase(found);
    if (isShown()) handleReleaseLogic(touch);
    if (_touches.empty()) _dragging = _moved = false;
    if (_touches.size() == 2) beginPinch();                            // with the fingers that stay
    if (_touches.size() == 1) setZoom(limitedZoom(getZoom()), true);   // the end of a pinch
}

void MapScrollView::dragWith(Touch* touch) {
    const Vec2 point = toLocal(touch);
    if (!_moved) {
        const Vec2 way = point - _touchPoint;
        const float length = Vec2(_direction == vertical ? 0 : way.x, _direction == horizontal ? 0 : way.y).length();
        const Vec2 pixels = engine::stage().getPixelsPerPoint();
        if (length * (pixels.x + pixels.y) / 2 / float(engine::device().getDotsPerInch()) < kDragInches) return;
    }
    _touchPoint = point;
    _moved = true;
    handleMoveLogic(touch);
}

void MapScrollView::beginPinch() {
    stopScrolling();   // it may be on its way back from the pinch before
    _touchPoint = (toLocal(_touches[0]) + toLocal(_touches[1])) / 2;
    _touchDistance = fingerDistance();
    _dragging = false;
}

// The fingers hold on to their two places of the map.
void MapScrollView::pinchAlong() {
    if (_touchDistance > 0) setZoom(limitedZoom(getZoom() * fingerDistance() / _touchDistance, kPinchOvershoot));
}

float MapScrollView::fingerDistance() const {
    return _container->toLocal(_touches[0]).distance(_container->toLocal(_touches[1]));
}

Vec2 MapScrollView::lastWayOf(const Touch* touch) const {
    return toLocal(touch->getLocation()) - toLocal(touch->getPreviousLocation());
}

void MapScrollView::handlePressLogic(Touch*) {
    stopAutoScroll();
    stopScrolling();
    if (getZoom() > limitedZoom(getZoom())) setZoom(limitedZoom(getZoom()));   // it was on its way back from a pinch
    _previousMoveTime = milliseconds();
    _moves.clear();
}

void MapScrollView::handleMoveLogic(Touch* touch) {
    const Vec2 way = lastWayOf(touch);
    scrollChildren(way);
    gatherTouchMove(way);
}

// Only a drag throws the map: a glide after a pinch would pull at a map that is on its way back to its greatest zoom.
void MapScrollView::handleReleaseLogic(Touch* touch) {
    gatherTouchMove(lastWayOf(touch));
    if (startBounceBackIfNeeded() || !_dragging) return;
    const Vec2 velocity = calculateTouchMoveVelocity();
    if (velocity != Vec2()) startInertiaScroll(velocity);
}

void MapScrollView::gatherTouchMove(Vec2 delta) {
    if (_moves.size() == kMovesKept) _moves.pop_front();
    const int64_t now = milliseconds();
    _moves.push_back({delta, float(now - std::exchange(_previousMoveTime, now)) / 1000});
}

Vec2 MapScrollView::calculateTouchMoveVelocity() const {
    Vec2 way;
    float seconds = 0;
    for (const Move& move : _moves) {
        way += move.way;
        seconds += move.seconds;
    }
    if (seconds == 0) return {};
    // Moves that arrive in one burst tell nothing of the finger's speed: they give a slow glide.
    return way / (seconds < 0.01f ? 0.2f : std::clamp(seconds, 0.02f, 0.5f));
}

// --- Moving the map ---

void MapScrollView::scrollChildren(Vec2 delta) {
    if (_bounce) {
        const Vec2 outside = getHowMuchOutOfBoundary();
        if (outside.x != 0) delta.x /= 2;
        if (outside.y != 0) delta.y /= 2;
    } else {
        delta += getHowMuchOutOfBoundary(delta);
    }
    moveInnerContainer(delta, false);
}

void MapScrollView::moveInnerContainer(Vec2 delta, bool reachedEnd) {
    setContentOffset(getContentOffset() + delta, false);
    if (reachedEnd) startBounceBackIfNeeded();
}

// Without bounce every offset is clamped anyway, and only the map's far edge ends a glide: along the others a slanting
// throw slides on.
Vec2 MapScrollView::getHowMuchOutOfBoundary(Vec2 addition) const {
    const Vec2 offset = getContentOffset() + addition;
    if (_bounce) return clamped(offset) - offset;
    return {0, std::max(minContainerOffset().y - offset.y, 0.f)};
}

// --- Gliding ---

void MapScrollView::startInertiaScroll(Vec2 velocity) {
    startAttenuatingAutoScroll(velocity * kGlideSeconds, velocity);
}

void MapScrollView::startAttenuatingAutoScroll(Vec2 delta, Vec2 initialVelocity) {
    startAutoScroll(delta, calculateAutoScrollTimeByInitialSpeed(initialVelocity.length()));
}

void MapScrollView::startAutoScroll(Vec2 delta, float duration) {
    _glide = {.isOn = true, .start = getContentOffset(), .way = delta, .seconds = duration};
    const Vec2 now = getHowMuchOutOfBoundary(), then = getHowMuchOutOfBoundary(delta);
    if (fltEqualZero(now)) return;
    _isOutOfBoundary = true;
    _glide.isBraking = now.x * then.x > 0 || now.y * then.y > 0;
    if (_glide.isBraking) _glide.brakingStart = _glide.start;
}

bool MapScrollView::startBounceBackIfNeeded() {
    const Vec2 back = getHowMuchOutOfBoundary();
    if (!_bounce || fltEqualZero(back)) return false;
    startAutoScroll(back, kBounceBackSeconds);
    return true;
}

// A glide brakes from the moment in which it leaves the map.
bool MapScrollView::isNecessaryAutoScrollBrake() {
    if (_glide.isBraking) return true;
    const bool wasOutside = std::exchange(_isOutOfBoundary, !fltEqualZero(getHowMuchOutOfBoundary()));
    if (wasOutside || !_isOutOfBoundary) return false;
    _glide.isBraking = true;
    _glide.brakingStart = getContentOffset();
    return true;
}

void MapScrollView::processAutoScrolling(float seconds) {
    const float braking = isNecessaryAutoScrollBrake() ? kBraking : 1;
    _glide.elapsed += seconds / braking;
    const float progress = _glide.elapsed < _glide.seconds ? quinticEaseOut(_glide.elapsed / _glide.seconds) : 1;
    bool ends = 1 - progress <= std::numeric_limits<float>::epsilon();
    Vec2 goal = _glide.start + _glide.way * (ends ? 1 : progress);
    if (_bounce) {
        goal = _glide.brakingStart.lerp(goal, braking);
    } else if (const Vec2 back = getHowMuchOutOfBoundary(goal - getContentOffset()); !fltEqualZero(back)) {
        goal += back;
        ends = true;
    }
    _glide.isOn = !ends;
    moveInnerContainer(goal - getContentOffset(), ends);
}

}   // namespace bworld
