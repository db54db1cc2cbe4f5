#pragma once

#include "engine/actions/Action.h"
#include "engine/math/Vec.h"

namespace engine {

// A cubic curve to an absolute point; open to subclasses that look where they come from.
class BezierMove : public IntervalAction {
public:
    static BezierMove* create(float seconds, Vec2 end, Vec2 control1, Vec2 control2);
    bool init(float seconds, Vec2 end, Vec2 control1, Vec2 control2);

    void startWithTarget(Node* target) override;
    void update(float progress) override;
    BezierMove* clone() const override;

protected:
    Vec2 _start, _end, _control1, _control2;
    Vec2 _previous;   // where the last update put the node
};

}   // namespace engine
