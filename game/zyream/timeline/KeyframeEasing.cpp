#include "game/zyream/timeline/KeyframeEasing.h"

#include "engine/actions/act.h"
#include "engine/base/Log.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace engine;

namespace zyream {

namespace {

// What scene files call them. Between them lie the engine's easings in its own order, from `in` on.
constexpr int kInstant = 0, kLinear = 1, kLastOfEngine = 34, kBezier = 35;
static_assert(int(Ease::quinticInOut) == kLastOfEngine - 1);

bool isInside(double s) {
    return s >= 0 && s <= 1;
}

// Four decimals are what the editor's preview has.
double truncated(double s) {
    return std::trunc(s * 10000) / 10000;
}

// For a curve that has (nearly) no cubic part, where Cardano's formula would divide by (nearly) zero:
// a·s³ + b·s² + c·s + d = 0, first without its cubic part, then brought closer to the real curve.
double solveFlat(double a, double b, double c, double d, double x) {
    double s = x;
    if (std::abs(b) < 0.0001) {
        if (c != 0) s = -d / c;
    } else {
        const double root = std::sqrt(std::max(c * c - 4 * b * d, 0.0));
        const double one = (-c + root) / (2 * b), other = (-c - root) / (2 * b);
        s = isInside(one) ? one : other;
    }
    for (int round = 0; round < 3; ++round) {
        const double slope = (3 * a * s + 2 * b) * s + c;
        if (std::abs(slope) > 0.0001) s -= (((a * s + b) * s + c) * s + d) / slope;
    }
    return std::clamp(s, 0.0, 1.0);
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

// In double precision: the roots are small differences of large numbers, and a node would tremble on its way.
float cardano(float a, float c, float x) {
    const double k3 = 3.0 * c - 3.0 * a - 1, k2 = 6.0 * a - 3.0 * c, k1 = -3.0 * a;
    if (std::abs(k3) < 0.01) return float(solveFlat(k3, k2, k1, x, x));

    const double a2 = k2 / k3, a1 = k1 / k3, a0 = x / k3;   // s³ + a2·s² + a1·s + a0 = 0
    const double p3 = (3 * a1 - a2 * a2) / 9, q2 = (27 * a0 + 2 * a2 * a2 * a2 - 9 * a2 * a1) / 54, shift = a2 / 3;
    const double discriminant = p3 * p3 * p3 + q2 * q2;

    if (discriminant < 0) {   // the curve passes that time three times, not always between its ends
        const double size = 2 * std::sqrt(-p3);
        const double angle = std::acos(std::clamp(-q2 / std::sqrt(-p3 * p3 * p3), -1.0, 1.0));
        const auto root = [&](int turns) {
            return truncated(size * std::cos((angle + turns * 2 * std::numbers::pi) / 3) - shift);
        };
        const double first = root(0), second = root(1), third = root(2);
        double found = third;
        if (isInside(second)) found = isInside(third) ? std::max(second, third) : second;
        if (isInside(first)) found = isInside(found) ? std::max(first, found) : first;
        return float(found);
    }
    if (discriminant == 0) {
        const double u = -std::cbrt(q2);
        const double first = 2 * u - shift, second = -u - shift;
        return float(isInside(first) ? (isInside(second) ? std::max(first, second) : first) : second);
    }
    const double root = std::sqrt(discriminant);
    return float(std::cbrt(root - q2) - std::cbrt(q2 + root) - shift);
}

float bezierByTime(float a, float b, float c, float d, float x) {
    const float s = cardano(a, c, x);
    return s * (s * s + (1 - s) * (b + (d - b) * s) * 3);
}

}   // namespace zyream
