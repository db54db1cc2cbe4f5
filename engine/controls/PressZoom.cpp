/*
 * Moves a drawing factor towards its goal by a timer on the button and works it into the transform
 * the button is drawn with, leaving the node's own scale alone.
 */
#include "engine/controls/PressZoom.h"

#include "engine/nodes/Node.h"
#include "engine/time/Clock.h"

#include <utility>

namespace engine {

namespace {

constexpr const char* kTimer = "press zoom";
constexpr double kZoomSeconds = 0.05;

}   // namespace

// By a timer: a timeline that begins anew ends all actions.
void PressZoom::set(bool big, float ratio) {
    if (std::exchange(_big, big) == big) return;
    _goal = big ? ratio : 1;
    _left = kZoomSeconds;
    _button.every(kTimer, 0, [this](float seconds) { step(seconds); });
}

void PressZoom::step(float seconds) {
    const bool isThere = seconds >= _left - kSlack;
    // Covers the share of the way that the step has of the time left: from 1 to 1.2 with 0.05 s
    // left, a step of 0.02 s gives 1.08.
    _factor = isThere ? _goal : _factor + (_goal - _factor) * float(seconds / _left);
    _left -= seconds;
    _changed = true;
    if (isThere) _button.cancel(kTimer);
}

void PressZoom::reset() {
    _button.cancel(kTimer);
    _big = false;
    if (std::exchange(_factor, 1) != 1) _changed = true;
}

void PressZoom::apply(Mat4& parentTransform, uint32_t& flags) {
    if (std::exchange(_changed, false)) flags |= kTransformChanged;
    if (_factor == 1) return;
    const Vec2 middle = _button.nodeToParent().transformPoint(_button.getAnchorPointInPoints());
    // Keeps the anchor in place: at 100 with factor 1.2 the shift is -20, and 100 * 1.2 - 20 is
    // 100 again.
    parentTransform =
        parentTransform.affineTimes(Mat4::fromParts(Vec3(middle * (1 - _factor)), Quat(), Vec3(_factor, _factor, 1)));
}

}   // namespace engine
