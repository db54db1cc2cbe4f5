#pragma once

#include "engine/actions/Action.h"
#include "engine/actions/Composites.h"
#include "engine/actions/Easing.h"
#include "engine/actions/Moves.h"
#include "engine/math/Color.h"

#include <functional>
#include <vector>

namespace engine {

class FrameAnimation;

// The stock of actions: each function gives an autoreleased action that can be cloned.
namespace act {

FiniteAction* moveTo(float seconds, Vec2 point);
FiniteAction* moveBy(float seconds, Vec2 way);   // by increments, so that several add up
// A straight line plus a parabola in each jump; a height of 0 or below is allowed.
FiniteAction* jumpTo(float seconds, Vec2 point, float height, int jumps);
FiniteAction* bezierTo(float seconds, Vec2 end, Vec2 control1, Vec2 control2);   // all points absolute
FiniteAction* scaleTo(float seconds, float scale);
FiniteAction* scaleTo(float seconds, float x, float y);
FiniteAction* rotateTo(float seconds, float degrees);   // by the plain difference, not the shorter way
FiniteAction* skewTo(float seconds, float x, float y);

FiniteAction* fadeTo(float seconds, uint8_t opacity);
FiniteAction* fadeIn(float seconds);
FiniteAction* fadeOut(float seconds);
FiniteAction* tintTo(float seconds, uint8_t r, uint8_t g, uint8_t b);
FiniteAction* progressTo(float seconds, float percent);   // of a ProgressNode
FiniteAction* animate(FrameAnimation* animation);         // the last picture stays

FiniteAction* delay(float seconds);
FiniteAction* call(std::function<void()> f);
FiniteAction* callWithNode(std::function<void(Node*)> f);
FiniteAction* callMember(Ref* target, void (Ref::*member)(Node*));   // retains its target
template <class T> FiniteAction* callMember(T* target, void (T::*member)(Node*)) {
    return callMember(static_cast<Ref*>(target), static_cast<void (Ref::*)(Node*)>(member));
}

// At the step in which they are reached.
FiniteAction* show();
FiniteAction* hide();
FiniteAction* removeSelf(bool cleanUp = true);

// Null parts are skipped, empty lists allowed.
FiniteAction* sequence(const std::vector<FiniteAction*>& parts);
FiniteAction* spawn(const std::vector<FiniteAction*>& parts);
template <class... Parts> FiniteAction* sequence(FiniteAction* first, Parts... others) {
    return sequence(std::vector<FiniteAction*>{first, others...});
}
template <class... Parts> FiniteAction* spawn(FiniteAction* first, Parts... others) {
    return spawn(std::vector<FiniteAction*>{first, others...});
}
Action* repeatForever(FiniteAction* inner);
SpeedAction* speed(Action* inner, float factor);
// `parameter`: see engine::ease.
FiniteAction* ease(Ease kind, FiniteAction* inner, float parameter = 0);

}   // namespace act
}   // namespace engine
