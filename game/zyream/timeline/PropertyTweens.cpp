/*
 * Moves a node through whole frame indices or along a chain of points. Both actions keep their
 * ends from creation and work out the present state from progress alone.
 */
#include "game/zyream/timeline/PropertyTweens.h"

#include "game/zyream/nodes/ZGFrameActionSprite.h"

#include <algorithm>

using namespace engine;

namespace zyream {

// --- ZYRFrameIndexTo ---

ZYRFrameIndexTo* ZYRFrameIndexTo::create(float seconds, int from, int to) {
    return createRef<ZYRFrameIndexTo>(seconds, from, to);
}

bool ZYRFrameIndexTo::init(float seconds, int from, int to) {
    _from = from;
    _to = to;
    return initWithDuration(seconds);
}

// Clears the index last shown, so that a new run isn't compared with the end of the one before.
void ZYRFrameIndexTo::startWithTarget(Node* target) {
    IntervalAction::startWithTarget(target);
    _shown = {};
}

void ZYRFrameIndexTo::update(float progress) {
    // The cast drops the fraction: from 0 to 3, progress 0.5 gives 1.5 and shows 1, while 3
    // appears only at progress 1.
    const int index = int(float(_to - _from) * progress + float(_from));
    if (index == _shown) return;
    _shown = index;
    if (auto* sprite = dynamic_cast<ZGFrameActionSprite*>(_target)) sprite->setFrameIndex(index);
}

// --- BezierEqualPointsAction ---

BezierEqualPointsAction* BezierEqualPointsAction::create(float seconds, const std::vector<Vec2>& points) {
    auto* action = new BezierEqualPointsAction;
    action->autorelease();
    return action->initWithDuration(seconds, points) ? action : nullptr;
}

bool BezierEqualPointsAction::initWithDuration(float seconds, const std::vector<Vec2>& points) {
    _points = points;
    // At least one point is required, as update reads the first without asking.
    return !points.empty() && IntervalAction::initWithDuration(seconds);
}

void BezierEqualPointsAction::update(float progress) {
    if (_points.size() == 1) return _target->setPosition(_points.front());
    const int lastPiece = int(_points.size()) - 2;
    const float way = float(lastPiece + 1) * progress;
    // Each piece takes equal time, whatever its length. With four points, progress 0.5 gives way
    // 1.5: halfway along piece 1. At progress 1 the clamp keeps piece 2, whose remainder of 1
    // lands on the last point.
    const int piece = std::clamp(int(way), 0, lastPiece);
    const Vec2 begin = _points[piece], end = _points[piece + 1];
    _target->setPosition(begin + (end - begin) * (way - float(piece)));
}

}   // namespace zyream
