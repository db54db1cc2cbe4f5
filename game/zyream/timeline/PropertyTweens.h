#pragma once

#include "engine/actions/act.h"
#include "engine/nodes/Node.h"

#include <optional>
#include <vector>

// Changes over time that timelines know beyond the engine's. They have no reverse.
namespace zyream {

// Turns by the plain difference, however large: from 350 to 10 degrees it passes 180.
template <auto get, auto set> class TurnTo : public engine::IntervalAction {
public:
    static TurnTo* create(float seconds, float degrees) { return engine::createRef<TurnTo>(seconds, degrees); }
    bool init(float seconds, float degrees) {
        _end = degrees;
        return initWithDuration(seconds);
    }

    void startWithTarget(engine::Node* target) override {
        IntervalAction::startWithTarget(target);
        _start = (target->*get)();
    }
    void update(float progress) override { (_target->*set)(_start + (_end - _start) * progress); }
    TurnTo* clone() const override { return create(getDuration(), _end); }

private:
    float _start = 0, _end = 0;
};

using ZYRRotateTo = TurnTo<&engine::Node::getRotation, &engine::Node::setRotation>;
using ZYRRotateXTo = TurnTo<&engine::Node::getRotationSkewX, &engine::Node::setRotationSkewX>;
using ZYRRotateYTo = TurnTo<&engine::Node::getRotationSkewY, &engine::Node::setRotationSkewY>;

// Counts through the numbered frames of a ZGFrameActionSprite.
class ZYRFrameIndexTo : public engine::IntervalAction {
public:
    static ZYRFrameIndexTo* create(float seconds, int from, int to);
    bool init(float seconds, int from, int to);

    void startWithTarget(engine::Node* target) override;
    void update(float progress) override;
    ZYRFrameIndexTo* clone() const override { return create(getDuration(), _from, _to); }

private:
    int _from = 0, _to = 0;
    std::optional<int> _shown;   // a frame is looked up by its name only when the number changes
};

// Moves along points with the same time for each piece; at equal distances that is a steady pace on a curved path.
// Easings that overshoot go on straight ahead.
class BezierEqualPointsAction : public engine::IntervalAction {
public:
    static BezierEqualPointsAction* create(float seconds, const std::vector<engine::Vec2>& points);
    bool initWithDuration(float seconds, const std::vector<engine::Vec2>& points);   // false without points

    void update(float progress) override;
    BezierEqualPointsAction* clone() const override { return create(getDuration(), _points); }

private:
    using IntervalAction::initWithDuration;
    std::vector<engine::Vec2> _points;
};

}   // namespace zyream
