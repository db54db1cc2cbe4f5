/*
 * Changes the zoom or the offset of the map's scroll view over time. Each camera action reads the
 * view's state when it starts, not when it is made, and works out each frame from that state and
 * the progress. When it stops, showEnd sets the final view and then the callback runs.
 * CameraEaseOut only bends the progress that another action gets.
 */
#include "game/base_story/Classes/Module/camera/CameraActions.h"

#include "engine/time/Random.h"
#include "game/base_story/Classes/Module/camera/CameraView.h"

#include <algorithm>
#include <cmath>
#include <utility>

using namespace engine;

namespace base_story {

bool CameraAction::begin(float duration, Finished onFinish) {
    _onFinish = std::move(onFinish);
    // An infinite duration or NaN becomes 0.
    return initWithDuration(std::isfinite(duration) ? duration : 0);
}

void CameraAction::stop() {
    // The end is shown first, since the callback may start another action from there. The callback
    // is taken out before it is called, so a second stop can't call it again.
    showEnd();
    IntervalAction::stop();
    if (const Finished finished = std::exchange(_onFinish, {})) finished();
}

// --- Zoom ---

bool CameraFocus::init(float duration, float zoomScale, Finished onFinish) {
    _zoomScale = zoomScale;
    return begin(duration, std::move(onFinish));
}

void CameraFocus::startWithTarget(Node* target) {
    CameraAction::startWithTarget(target);
    _startZoomScale = CameraView(target)->getZoom();
    // Written this way the test catches NaN too. With both scales equal, the height stays 1 and
    // the zoom doesn't change.
    if (!(_zoomScale > 0)) _zoomScale = _startZoomScale;
}

// The zoom goes with the inverse square of the camera's height, which is 1 at the start.
void CameraFocus::update(float progress) {
    // From zoom 1 to 4 the height falls from 1 to 0.5. Halfway it is 0.75, which gives a zoom of
    // about 1.78.
    const float height = 1 + progress * (std::sqrt(_startZoomScale / _zoomScale) - 1);
    CameraView(_target)->setZoom(_startZoomScale / (height * height));
}

void CameraFocus::showEnd() {
    CameraView(_target)->setZoom(_zoomScale);
}

// --- Move ---

bool CameraMove::init(float duration, Vec2 endPos, Finished onFinish) {
    _endPos = endPos;
    return begin(duration, std::move(onFinish));
}

void CameraMove::startWithTarget(Node* target) {
    CameraAction::startWithTarget(target);
    _startCenterPos = CameraView(target).getCenter();
}

void CameraMove::update(float progress) {
    CameraView(_target).lookBetween(_startCenterPos, _endPos, progress);
}

// --- Shake ---

bool CameraShake::init(float duration, float amplitude, Finished onFinish) {
    _amplitude = std::abs(amplitude);
    return begin(duration, std::move(onFinish));
}

void CameraShake::startWithTarget(Node* target) {
    CameraAction::startWithTarget(target);
    _originPos = _shownPos = CameraView(target)->getContentOffset();
    update(0);
}

void CameraShake::update(float) {
    const float x = engine::random().uniform(-_amplitude, _amplitude);
    const float y = engine::random().uniform(-_amplitude, _amplitude);
    displace({x, y});
}

void CameraShake::displace(Vec2 way) {
    Node* map = CameraView(_target)->getContainer();
    // Suppose the origin is 10 and the map was shown at 12. If it is now found at 17, something
    // else moved it by 5, so the origin becomes 15, and the shake will end there.
    _originPos += map->getPosition() - _shownPos;   // a zoom may have moved it meanwhile
    _shownPos = _originPos + way;
    map->setPosition(_shownPos);
}

// --- Ease ---

bool CameraEaseOut::init(FiniteAction* inner, float rate) {
    _rate = std::min(rate, 1.0f);
    return initWithAction(inner);
}

void CameraEaseOut::update(float progress) {
    // At half the time the inner action is at 0.75 of its way, times the rate.
    _inner->update((1 - (progress - 1) * (progress - 1)) * _rate);
}

}   // namespace base_story
