#include "engine/app/WheelPinch.h"

#include "engine/app/Runner.h"
#include "engine/controls/ScrollView.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

constexpr int kFinger = -1, kThumb = -2;   // real fingers count from 0
constexpr float kReach = 4;                // points; so near that both touch the same thing
constexpr float kZoomOfNotch = 1.12f;
constexpr float kMostNotches = 30;   // in one go
constexpr float kHaste = 12;         // so many times the rest of the way in a second
constexpr float kArrived = 0.02f;    // notches
constexpr float kSamePlace = 30;     // points

}   // namespace

void WheelPinch::turn(float notches, Vec2 pointer) {
    // What was turned too far, beyond the view's limits, needn't be turned back.
    if (notches * _goal < 0 || pointer.distance(_middle) > kSamePlace) end();
    if (!_isDown) begin(pointer);
    if (_isDown) _goal = std::clamp(_goal + notches, -kMostNotches, kMostNotches);
}

void WheelPinch::begin(Vec2 pointer) {
    if (!canZoomAt(pointer)) return;
    _isDown = true;
    _middle = pointer;
    _goal = _reached = 0;
    _runner.touchDown(kFinger, _middle + reach());
    _runner.touchDown(kThumb, _middle - reach());
}

void WheelPinch::step(float seconds) {
    if (!_isDown) return;
    _reached += (_goal - _reached) * std::min(seconds * kHaste, 1.f);
    _runner.touchMove(kFinger, _middle + reach());
    _runner.touchMove(kThumb, _middle - reach());
    if (std::fabs(_goal - _reached) < kArrived) end();
}

void WheelPinch::end() {
    if (!std::exchange(_isDown, false)) return;
    _runner.touchCancel(kFinger);
    _runner.touchCancel(kThumb);
}

Vec2 WheelPinch::reach() const {
    return {0, kReach * std::pow(kZoomOfNotch, _reached)};
}

}   // namespace engine
