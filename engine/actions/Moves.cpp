/*
 * Implements the actions that change a node's position, scale, rotation, skew, opacity, colour or
 * percentage over time, and the delay that changes nothing. The functions in act are the way in;
 * each builds an action that stores its goal and duration. The start value is read from the node
 * in startWithTarget, which therefore has to come before update. Changes to a given value share
 * the template ChangeTo, while curves, relative moves and jumps have classes of their own. Updates
 * do nothing without a target.
 */
#include "engine/actions/Moves.h"

#include "engine/actions/act.h"
#include "engine/nodes/Node.h"
#include "engine/sprites/ProgressNode.h"

#include <algorithm>
#include <cmath>

namespace engine {

// --- BezierMove ---

BezierMove* BezierMove::create(float seconds, Vec2 end, Vec2 control1, Vec2 control2) {
    return createRef<BezierMove>(seconds, end, control1, control2);
}

bool BezierMove::init(float seconds, Vec2 end, Vec2 control1, Vec2 control2) {
    _end = end;
    _control1 = control1;
    _control2 = control2;
    return initWithDuration(seconds);
}

void BezierMove::startWithTarget(Node* target) {
    IntervalAction::startWithTarget(target);
    // Read at each start, so an action that runs again sets out from where the node is then.
    // _previous gets the same value, so it is valid before the first update.
    if (target) _start = _previous = target->getPosition();
}

void BezierMove::update(float t) {
    if (!_target) return;
    const float u = 1 - t;
    // The four weights add up to 1: at t = 0.5 they are 1/8, 3/8, 3/8 and 1/8. At 0 only _start
    // counts, at 1 only _end. A subclass that wants the direction of travel must read _previous
    // before it calls this, since it is overwritten here.
    _previous = _start * (u * u * u) + _control1 * (3 * u * u * t) + _control2 * (3 * u * t * t) + _end * (t * t * t);
    _target->setPosition(_previous);
}

BezierMove* BezierMove::clone() const {
    return create(getDuration(), _end, _control1, _control2);
}

namespace {

// --- From what a node has to a given value ---

float between(float from, float to, float t) {
    return from + (to - from) * t;
}

Vec2 between(Vec2 from, Vec2 to, float t) {
    return from.lerp(to, t);
}

uint8_t between(uint8_t from, uint8_t to, float t) {
    // An eased t may lie outside 0 to 1, so the result is clamped before the cast. From 0 to 255
    // at t = 1.2 gives 306, which would wrap to 50 as a byte. The difference is taken as int, so
    // fading down works too.
    return uint8_t(std::clamp(std::lround(from + (to - from) * t), 0L, 255L));
}

Color3 between(Color3 from, Color3 to, float t) {
    return {between(from.r, to.r, t), between(from.g, to.g, t), between(from.b, to.b, t)};
}

// What a node has, and how to change it.
struct Place {
    using Value = Vec2;
    static Value get(const Node& node) { return node.getPosition(); }
    static void set(Node& node, Value value) { node.setPosition(value); }
};
struct Scale {
    using Value = Vec2;
    static Value get(const Node& node) { return {node.getScaleX(), node.getScaleY()}; }
    static void set(Node& node, Value value) { node.setScale(value.x, value.y); }
};
struct Rotation {
    using Value = float;
    static Value get(const Node& node) { return node.getRotation(); }
    static void set(Node& node, Value value) { node.setRotation(value); }
};
struct Skew {
    using Value = Vec2;
    static Value get(const Node& node) { return {node.getSkewX(), node.getSkewY()}; }
    static void set(Node& node, Value value) {
        node.setSkewX(value.x);
        node.setSkewY(value.y);
    }
};
struct Opacity {
    using Value = uint8_t;
    static Value get(const Node& node) { return node.getOpacity(); }
    static void set(Node& node, Value value) { node.setOpacity(value); }
};
struct Tint {
    using Value = Color3;
    static Value get(const Node& node) { return node.getColor(); }
    static void set(Node& node, Value value) { node.setColor(value); }
};
struct Progress {   // other nodes have none
    using Value = float;
    // On a node of another kind this reads 0 and set does nothing, so the action merely runs out
    // its time.
    static Value get(const Node& node) {
        const auto* bar = dynamic_cast<const ProgressNode*>(&node);
        return bar ? bar->getPercentage() : 0;
    }
    static void set(Node& node, Value value) {
        if (auto* bar = dynamic_cast<ProgressNode*>(&node)) bar->setPercentage(value);
    }
};

// Takes one property from its value at the start to a fixed end. Property supplies the type Value
// and static get and set; a new property needs such a struct, and a between for its Value if there
// is none yet.
template <class Property> class ChangeTo : public IntervalAction {
public:
    using Value = typename Property::Value;

    static ChangeTo* create(float seconds, Value end) { return createRef<ChangeTo>(seconds, end); }
    bool init(float seconds, Value end) {
        _end = end;
        return initWithDuration(seconds);
    }

    void startWithTarget(Node* target) override {
        IntervalAction::startWithTarget(target);
        if (target) _start = Property::get(*target);
    }
    void update(float progress) override {
        // At exactly 1 the end is set as given, since the sum in between can round: from 1e8 to 1
        // in floats it would end at 0. Progress above 1 or below 0 goes through between and
        // overshoots.
        if (_target) Property::set(*_target, progress == 1 ? _end : between(_start, _end, progress));
    }
    // Only the goal is copied; the copy reads its own start from its own target.
    ChangeTo* clone() const override { return create(getDuration(), _end); }

private:
    Value _start{}, _end{};
};

// --- Moves of their own kind ---

class MoveBy : public IntervalAction {
public:
    static MoveBy* create(float seconds, Vec2 way) { return createRef<MoveBy>(seconds, way); }
    bool init(float seconds, Vec2 way) {
        _way = way;
        return initWithDuration(seconds);
    }

    void startWithTarget(Node* target) override {
        IntervalAction::startWithTarget(target);
        // Both must be equal here, or the first update would take the gap between them for a push
        // from outside.
        if (target) _start = _previous = target->getPosition();
    }
    void update(float progress) override {
        if (!_target) return;
        // Takes over any shift since the last update. With a start of 0 and a way of 100, progress
        // 0.5 puts the node at 50; if another action pushes it to 60, the start becomes 10 and
        // progress 0.6 gives 70. So two of these on one node add up.
        _start += _target->getPosition() - _previous;   // others may have moved it meanwhile
        _previous = _start + _way * progress;
        _target->setPosition(_previous);
    }
    MoveBy* clone() const override { return create(getDuration(), _way); }
    // Needs no start value: the way back is the same way negated.
    MoveBy* reverse() const override { return create(getDuration(), -_way); }

private:
    Vec2 _way, _start, _previous;
};

class JumpTo : public IntervalAction {
public:
    static JumpTo* create(float seconds, Vec2 end, float height, int jumps) {
        return createRef<JumpTo>(seconds, end, height, jumps);
    }
    bool init(float seconds, Vec2 end, float height, int jumps) {
        _end = end;
        _height = height;
        _jumps = jumps;
        return initWithDuration(seconds);
    }

    void startWithTarget(Node* target) override {
        IntervalAction::startWithTarget(target);
        if (target) _start = target->getPosition();
    }
    void update(float progress) override {
        if (!_target) return;
        // The whole part of jump counts the finished jumps, f is how far the present one has come.
        const float jump = progress * float(_jumps), f = jump - std::floor(jump);
        // 4 * f * (1 - f) is 0 at both ends of a jump and 1 in its middle. With 2 jumps, progress
        // 0.25 gives f = 0.5 and the full height; progress 1 gives f = 0, so the node lands on
        // _end. With 0 jumps only the straight line is left.
        _target->setPosition(_start.lerp(_end, progress) + Vec2(0, 4 * _height * f * (1 - f)));
    }
    JumpTo* clone() const override { return create(getDuration(), _end, _height, _jumps); }

private:
    Vec2 _start, _end;
    float _height = 0;
    int _jumps = 0;
};

// Its duration is all it has: it holds up whatever follows it in a sequence.
class Delay : public IntervalAction {
public:
    static Delay* create(float seconds) { return createRef<Delay>(seconds); }
    bool init(float seconds) { return initWithDuration(seconds); }
    void update(float) override {}
    Delay* clone() const override { return create(getDuration()); }
    // Waiting backwards is the same wait, so a sequence that holds a delay can be reversed through
    // it.
    Delay* reverse() const override { return clone(); }
};

}   // namespace

namespace act {

FiniteAction* moveTo(float seconds, Vec2 point) {
    return ChangeTo<Place>::create(seconds, point);
}

FiniteAction* moveBy(float seconds, Vec2 way) {
    return MoveBy::create(seconds, way);
}

FiniteAction* jumpTo(float seconds, Vec2 point, float height, int jumps) {
    return JumpTo::create(seconds, point, height, jumps);
}

FiniteAction* bezierTo(float seconds, Vec2 end, Vec2 control1, Vec2 control2) {
    return BezierMove::create(seconds, end, control1, control2);
}

FiniteAction* scaleTo(float seconds, float scale) {
    return scaleTo(seconds, scale, scale);
}

FiniteAction* scaleTo(float seconds, float x, float y) {
    return ChangeTo<Scale>::create(seconds, Vec2(x, y));
}

FiniteAction* rotateTo(float seconds, float degrees) {
    return ChangeTo<Rotation>::create(seconds, degrees);
}

FiniteAction* skewTo(float seconds, float x, float y) {
    return ChangeTo<Skew>::create(seconds, Vec2(x, y));
}

FiniteAction* fadeTo(float seconds, uint8_t opacity) {
    return ChangeTo<Opacity>::create(seconds, opacity);
}

// Sets out from the opacity the node has, so a node already at 255 shows no change.
FiniteAction* fadeIn(float seconds) {
    return fadeTo(seconds, 255);
}

FiniteAction* fadeOut(float seconds) {
    return fadeTo(seconds, 0);
}

FiniteAction* tintTo(float seconds, uint8_t r, uint8_t g, uint8_t b) {
    return ChangeTo<Tint>::create(seconds, Color3{r, g, b});
}

FiniteAction* progressTo(float seconds, float percent) {
    return ChangeTo<Progress>::create(seconds, percent);
}

FiniteAction* delay(float seconds) {
    return Delay::create(seconds);
}

}   // namespace act
}   // namespace engine
