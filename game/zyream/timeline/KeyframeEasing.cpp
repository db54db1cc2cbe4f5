#include "game/zyream/timeline/KeyframeEasing.h"

#include "engine/actions/act.h"
#include "engine/base/Log.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace zyream {

namespace {

// What scene files call them. Between them lie the engine's easings in its own order, from `in` on.
constexpr int kInstant = 0, kLinear = 1, kLastOfEngine = 34, kBezier = 35;
static_assert(int(Ease::quinticInOut) == kLastOfEngine - 1);

constexpr float kThird = 1 / 3.f;
constexpr float kTurn = 6.2831855f;

bool isInside(float s) {
    return s >= 0 && s <= 1;
}

float cubeRoot(float v) {
    return float(v < 0 ? -std::pow(-double(v), 1 / 3.0) : std::pow(double(v), 1 / 3.0));
}

// Four decimals are what the editor's preview has.
float truncated(float s) {
    return float(std::trunc(s * 10000) / 10000.0);
}

// For a curve that has (nearly) no cubic part, where Cardano's formula would divide by (nearly) zero:
// a·s³ + b·s² + c·s + d = 0, first without its cubic part, then brought closer to the real curve.
float solveFlat(float a, float b, float c, float d, float x) {
    float s = x;
    if (std::abs(b) < 0.0001f) {
        if (c != 0) s = -d / c;
    } else {
        const float root = std::sqrt(std::max(c * c - 4 * b * d, 0.0f));
        const float one = (-c + root) / (2 * b), other = (-c - root) / (2 * b);
        s = isInside(one) ? one : other;
    }
    for (int round = 0; round < 3; ++round) {
        const float slope = (3 * a * s + 2 * b) * s + c;
        if (std::abs(slope) > 0.0001f) s -= (((a * s + b) * s + c) * s + d) / slope;
    }
    return std::clamp(s, 0.0f, 1.0f);
}

template <class Ease> Ease* easeOf(FiniteAction* inner) {
    auto* ease = new Ease;
    ease->autorelease();
    return ease->initWithAction(inner) ? ease : nullptr;
}

FiniteAction* finite(Action* action) {
    return dynamic_cast<FiniteAction*>(action);
}

}   // namespace

FiniteAction* getEaseAction(FiniteAction* action, int type, const std::array<float, 4>& options) {
    if (!action || dynamic_cast<Sequence*>(action)) return action;
    if (type == kInstant) return ZYREaseInstant::create(action);
    if (type == kLinear) return action;
    if (type > kLinear && type <= kLastOfEngine) {
        const Ease kind = Ease(type - 1);
        return act::ease(kind, action, kind <= Ease::elasticInOut ? options[0] : 0);
    }
    if (type == kBezier) {
        auto* ease = EaseBezierByTimeAction::create(action);
        ease->setBezierParamer(options[0], options[1], options[2], options[3]);
        return ease;
    }
    log("ZYRReader: Unknown easing type %d", type);
    return action;
}

// --- ZYREaseInstant ---

ZYREaseInstant* ZYREaseInstant::create(FiniteAction* inner) {
    return easeOf<ZYREaseInstant>(inner);
}

ZYREaseInstant* ZYREaseInstant::clone() const {
    return create(finite(_inner->clone()));
}

ZYREaseInstant* ZYREaseInstant::reverse() const {
    return create(finite(_inner->reverse()));
}

// --- EaseBezierByTimeAction ---

EaseBezierByTimeAction* EaseBezierByTimeAction::create(FiniteAction* inner) {
    return easeOf<EaseBezierByTimeAction>(inner);
}

// The ends are exact, so that a node rests where its keyframe says.
void EaseBezierByTimeAction::update(float progress) {
    const bool isEnd = progress == 0 || progress == 1;
    _inner->update(isEnd ? progress : bezierByTime(_curve[0], _curve[1], _curve[2], _curve[3], progress));
}

EaseBezierByTimeAction* EaseBezierByTimeAction::clone() const {
    auto* copy = create(finite(_inner->clone()));
    if (copy) copy->_curve = _curve;
    return copy;
}

EaseBezierByTimeAction* EaseBezierByTimeAction::reverse() const {
    auto* back = create(finite(_inner->reverse()));
    if (back) std::ranges::reverse_copy(_curve, back->_curve.begin());
    return back;
}

// --- The curve ---

float cardano(float a, float c, float x) {
    const float pa = x, pb = x - a, pc = x - c, pd = x - 1;
    const float k3 = pd + ((3 * pb - pa) - 3 * pc);
    const float k2 = 3 * pc + (3 * pa - 6 * pb);
    const float k1 = 3 * pb - 3 * pa;
    if (std::abs(k3) < 0.01f) return solveFlat(k3, k2, k1, pa, x);

    const float r = 1 / k3;
    const float a2 = k2 * r, a1 = k1 * r, a0 = pa * r;
    const float p = (3 * a1 - a2 * a2) * kThird;
    const float q = (27 * a0 + (a2 * (a2 * (a2 + a2)) + a1 * (a2 * -9))) / 27;
    const float p3 = p * kThird, q2 = q * 0.5f, shift = a2 * kThird;
    const float discriminant = p3 * (p3 * p3) + q2 * q2;

    if (discriminant < 0) {   // three places, the curve is the last one of those within it
        const float m = p * -kThird;
        const float radius = std::sqrt(m * (m * m));
        const float phi = std::acos(std::clamp(float(q / (-2.0 * radius)), -1.0f, 1.0f));
        const float size = 2 * cubeRoot(radius);
        const float first = truncated(size * std::cos(phi * kThird) - shift);
        const float second = truncated(size * std::cos((phi + kTurn) * kThird) - shift);
        const float third = truncated(size * std::cos((phi + 2 * kTurn) * kThird) - shift);
        float found = third;
        if (isInside(second)) found = isInside(third) ? std::max(second, third) : second;
        if (isInside(first)) found = isInside(found) ? std::max(first, found) : first;
        return found;
    }
    if (discriminant == 0) {
        const float u = -cubeRoot(q2);
        const float first = 2 * u - shift, second = -u - shift;
        return isInside(first) ? (isInside(second) ? std::max(first, second) : first) : second;
    }
    const float root = std::sqrt(discriminant);
    return cubeRoot(root - q2) - cubeRoot(q2 + root) - shift;
}

float bezierByTime(float a, float b, float c, float d, float x) {
    const float s = cardano(a, c, x);
    return s * (s * s + (1 - s) * (b + (d - b) * s) * 3);
}

}   // namespace zyream
