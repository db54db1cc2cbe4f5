#include "engine/controls/PressZoom.h"

#include "engine/actions/act.h"
#include "engine/nodes/Node.h"

#include <utility>

namespace engine {

namespace {

constexpr int kZoomTag = int(0xCCCB0001);
constexpr float kZoomSeconds = 0.05f;

}   // namespace

void PressZoom::set(bool big, float ratio) {
    if (std::exchange(_big, big) == big) return;
    if (!_restScale) _restScale = Vec2(_button.getScaleX(), _button.getScaleY());
    _button.haltTagged(kZoomTag);
    const Vec2 goal = *_restScale * (big ? ratio : 1);
    FiniteAction* way = act::scaleTo(kZoomSeconds, goal.x, goal.y);
    if (!big) way = act::sequence(way, act::call([this] { _restScale.reset(); }));
    way->setTag(kZoomTag);
    _button.run(way);
}

void PressZoom::reset() {
    _button.haltTagged(kZoomTag);
    if (_restScale) _button.setScale(_restScale->x, _restScale->y);
    _restScale.reset();
    _big = false;
}

}   // namespace engine
