#pragma once

#include "engine/actions/Composites.h"

#include <array>

// How the way from one keyframe to the next is bent. Most kinds are the engine's; these are the editor's own.
namespace zyream {

// The easing that a keyframe names, around the way that starts there. A way of steps (a Sequence) stays as it is.
engine::FiniteAction* getEaseAction(engine::FiniteAction* action, int type, const std::array<float, 4>& options);

// At the end from the start on.
class ZYREaseInstant : public engine::EaseAction {
public:
    static ZYREaseInstant* create(engine::FiniteAction* inner);   // null without one

    void update(float progress) override { _inner->update(progress < 0 ? 0 : 1); }
    ZYREaseInstant* clone() const override;
    ZYREaseInstant* reverse() const override;
};

// Along a curve that the maker drew: from (0, 0) to (1, 1), time to the right, progress upwards, with the control
// points (a, b) and (c, d).
class EaseBezierByTimeAction : public engine::EaseAction {
public:
    static EaseBezierByTimeAction* create(engine::FiniteAction* inner);   // null without one
    void setBezierParamer(float a, float b, float c, float d) { _curve = {a, b, c, d}; }

    void update(float progress) override;
    EaseBezierByTimeAction* clone() const override;
    EaseBezierByTimeAction* reverse() const override;

private:
    std::array<float, 4> _curve{0, 0, 1, 1};
};

// How far along the curve its time is x; a and c are the times of the control points.
float cardano(float a, float c, float x);
// The curve's progress at time x.
float bezierByTime(float a, float b, float c, float d, float x);

}   // namespace zyream
