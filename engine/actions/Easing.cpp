/*
 * Bends the progress of an action along a curve. act::ease wraps an action in an Eased, which on
 * each update sends progress through the free function ease and hands the result to the inner
 * action. That function splits the kind into a family and a form and builds the forms from easeIn,
 * except for the rate's out. Elastic and back curves leave the range 0 to 1 on their way, so an
 * inner action has to cope with such progress.
 */
#include "engine/actions/Easing.h"

#include "engine/actions/act.h"

#include "engine/math/Vec.h"

#include <cmath>

namespace engine {

namespace {

// In the order of `Ease`, which has in, out and inOut of each.
enum class Family { rate, elastic, bounce, back, sine, exponential, circle, quadratic, cubic, quartic, quintic };

// A ball that comes to rest.
float bounce(float t) {
    // k is 2.75 squared, so the first fall reaches 1 at t = 1 / 2.75. The later arcs dip to 0.75,
    // 0.9375 and 0.984375 and meet at 1.
    constexpr float k = 7.5625f;
    if (t < 1 / 2.75f) return k * t * t;
    if (t < 2 / 2.75f) return k * (t - 1.5f / 2.75f) * (t - 1.5f / 2.75f) + 0.75f;
    if (t < 2.5f / 2.75f) return k * (t - 2.25f / 2.75f) * (t - 2.25f / 2.75f) + 0.9375f;
    return k * (t - 2.625f / 2.75f) * (t - 2.625f / 2.75f) + 0.984375f;
}

// The slow start; the other two forms mirror it.
float easeIn(Family family, float t, float parameter, float overshoot) {
    switch (family) {
    case Family::rate: return std::pow(t, parameter > 0 ? parameter : 2);
    case Family::elastic: {
        const float period = parameter > 0 ? parameter : 0.3f;
        // At t = 1 the sine is that of -pi / 2, which gives 1. Near t = 0 a swing of up to 2^-10
        // remains, so ease answers the ends itself.
        return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - period / 4) * 2 * kPi / period);
    }
    case Family::bounce: return 1 - bounce(1 - t);
    // Negative until t = overshoot / (overshoot + 1), about 0.63 for 1.70158.
    case Family::back: return t * t * ((overshoot + 1) * t - overshoot);
    case Family::sine: return 1 - std::cos(t * kPi / 2);
    case Family::exponential: return std::exp2(10 * (t - 1));
    case Family::circle: return 1 - std::sqrt(1 - t * t);
    case Family::quadratic: return t * t;
    case Family::cubic: return t * t * t;
    case Family::quartic: return t * t * t * t;
    case Family::quintic: return t * t * t * t * t;
    }
    return t;
}

// An eased action.
class Eased : public EaseAction {
public:
    static Eased* create(Ease kind, FiniteAction* inner, float parameter) {
        auto* action = new Eased;
        action->autorelease();
        action->_kind = kind;
        action->_parameter = parameter;
        // Already autoreleased, so a failed one needs no delete.
        return action->initWithAction(inner) ? action : nullptr;
    }

    void update(float progress) override { _inner->update(ease(_kind, progress, _parameter)); }
    Eased* clone() const override { return create(_kind, dynamic_cast<FiniteAction*>(_inner->clone()), _parameter); }
    Eased* reverse() const override {
        return create(_kind, dynamic_cast<FiniteAction*>(_inner->reverse()), _parameter);
    }

private:
    Ease _kind = Ease::linear;
    float _parameter = 0;
};

}   // namespace

float ease(Ease kind, float t, float parameter) {
    if (kind == Ease::linear) return t;
    if (t <= 0 || t >= 1) return t <= 0 ? 0 : 1;
    // Each family takes three places after linear: elasticOut is 5, so place 4, family 1, form 1.
    // Both enums must keep this order.
    const int place = int(kind) - int(Ease::in);
    const Family family = Family(place / 3);
    constexpr float kOvershoot = 1.70158f;
    switch (place % 3) {
    case 0: return easeIn(family, t, parameter, kOvershoot);
    case 1:
        // The inverse of the in form, not its mirror: t = 0.25 at rate 2 gives 0.5, where the
        // mirror gives 0.4375.
        if (family == Family::rate) return std::pow(t, 1 / (parameter > 0 ? parameter : 2));
        return 1 - easeIn(family, 1 - t, parameter, kOvershoot);
    default: {
        const float overshoot = kOvershoot * 1.525f;   // half as long, so it needs more to show
        return t < 0.5f ? easeIn(family, 2 * t, parameter, overshoot) / 2
                        : 1 - easeIn(family, 2 - 2 * t, parameter, overshoot) / 2;
    }
    }
}

FiniteAction* act::ease(Ease kind, FiniteAction* inner, float parameter) {
    return Eased::create(kind, inner, parameter);
}

}   // namespace engine
