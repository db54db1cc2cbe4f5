#include "game/match3/Classes/effects/ColBezierTo.h"

#include "engine/nodes/Node.h"

using namespace engine;

ColBezierTo* ColBezierTo::create(float seconds, Vec2 end, const Bend& bend, float nose) {
    auto* move = createRef<ColBezierTo>(seconds, end, bend.first, bend.second);
    move->_nose = nose;
    return move;
}

void ColBezierTo::update(float progress) {
    const Vec2 before = _previous;
    BezierMove::update(progress);
    const Vec2 way = _previous - before;
    if (way != Vec2()) _target->setRotation(_nose - toDegrees(way.angle()));
}
