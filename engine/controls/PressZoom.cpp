#include "engine/controls/PressZoom.h"

#include "engine/nodes/Node.h"
#include "engine/time/Clock.h"

#include <utility>

namespace engine {

namespace {

constexpr const char* kTimer = "press zoom";
constexpr double kZoomSeconds = 0.05;

}   // namespace

// By a timer: these come after the timelines of a frame, and a timeline that begins anew ends all actions.
void PressZoom::set(bool big, float ratio) {
    if (std::exchange(_big, big) == big) return;
    _goal = big ? ratio : 1;
    _left = kZoomSeconds;
    _button.every(kTimer, 0, [this](float seconds) { step(seconds); });
}

void PressZoom::step(float seconds) {
    const bool isThere = seconds >= _left - kSlack;
    _factor = isThere ? _goal : _factor + (_goal - _factor) * float(seconds / _left);
    _left = isThere ? 0 : _left - seconds;
    show();
    if (isThere && !_big) _button.cancel(kTimer);
}

void PressZoom::reset() {
    _button.cancel(kTimer);
    _big = false;
    if (std::exchange(_factor, 1) != 1) show();
}

void PressZoom::show() {
    const Vec2 scale(_button.getScaleX(), _button.getScaleY());
    if (scale != _shown) _rest = scale;
    _shown = _rest * _factor;
    _button.setScale(_shown.x, _shown.y);
}

}   // namespace engine
