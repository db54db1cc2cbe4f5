/*
 * Gives a number from a constant, one curve or a random mix of two, by the fast polynomials when
 * they could be built and by the keys otherwise. BuildCurves multiplies the scalar into the
 * polynomials, while the keyed way applies it at each call, so a new scalar needs a Rebuild too.
 */
#include "game/zparticle/curves/MinMaxCurve.h"

namespace ZRP {

namespace {

float firstValue(const AnimationCurveTpl<float>& curve) {
    return curve.GetKeys().empty() ? 0 : curve.GetKeys()[0].value;
}

bool isRandom(const MinMaxCurve& curve) {
    return curve.minMaxState == TwoCurves || curve.minMaxState == TwoConstants;
}

}   // namespace

MinMaxCurve::MinMaxCurve() {
    SetPolynomialCurveToValue(animationCurves.maxCurve, polyCurves.max, 1);
    SetPolynomialCurveToValue(animationCurves.minCurve, polyCurves.min, 0);
}

float MinMaxCurve::Evaluate(float t, float random) const {
    if (minMaxState == Constant) return scalar;
    // With scalar 2, first values 1 and 3 and random 0.25, this gives (0.75 * 1 + 0.25 * 3) * 2 =
    // 3.
    if (minMaxState == TwoConstants)
        return ((1 - random) * firstValue(animationCurves.minCurve) + random * firstValue(animationCurves.maxCurve)) *
               scalar;
    if (!isOptimized) return KeyedValue(t, random);
    // This serves a single curve as well: BuildCurves then puts the max curve into both
    // polynomials, and mixing equal values changes nothing.
    return EvaluateTpl<ParticleSystemCurveEvalMode::OptimizedTwo>(*this, t, random);
}

float MinMaxCurve::KeyedValue(float t, float random) const {
    const auto& [maxCurve, minCurve] = animationCurves;
    // A constant is asked for its curve when another axis has one; most files give it none.
    if (minMaxState == Constant && maxCurve.GetKeys().empty()) return scalar;
    // Although this method is const, the curve remembers its last piece here, so threads must not
    // evaluate the same curve at once.
    const float high = maxCurve.Evaluate(t) * scalar;
    return minMaxState == TwoCurves ? random * high + (1 - random) * minCurve.Evaluate(t) * scalar : high;
}

bool MinMaxCurve::BuildCurves() {
    const auto& [maxCurve, minCurve] = animationCurves;
    if (minMaxState == Constant && maxCurve.GetKeys().empty()) {
        polyCurves.max.SetConstant(scalar);
        polyCurves.min.SetConstant(scalar);
        return true;
    }
    // When either curve doesn't fit, the result is false and the polynomials may be only partly
    // renewed, so they count only after true.
    return polyCurves.max.BuildOptimizedCurve(maxCurve, scalar) &&
           polyCurves.min.BuildOptimizedCurve(isRandom(*this) ? minCurve : maxCurve, scalar);
}

ParticleSystemCurveEvalMode EvalModeOf(std::initializer_list<const MinMaxCurve*> curves) {
    const auto all = [&](auto is) { return std::ranges::all_of(curves, [&](const MinMaxCurve* c) { return is(*c); }); };
    using enum ParticleSystemCurveEvalMode;
    // Constants are asked for first because they need no fast form. After that, a single curve
    // without one sends the whole group to the keys.
    if (all([](const MinMaxCurve& c) { return c.minMaxState == Constant; })) return AllConstant;
    if (!all([](const MinMaxCurve& c) { return c.isOptimized; })) return KeyedCurves;
    return all(isRandom) ? OptimizedTwo : OptimizedOne;
}

}   // namespace ZRP
