#pragma once

#include "game/zparticle/curves/PolynomialCurve.h"

#include <initializer_list>

namespace ZRP {

struct MinMaxOptimizedPolyCurves {
    OptimizedPolynomialCurve max, min;
};

struct MinMaxAnimationCurves {
    AnimationCurveTpl<float> maxCurve, minCurve;
};

enum MinMaxCurveState : int16_t {
    Constant,       // the scalar
    Curve,          // the max curve; also what unknown numbers mean
    TwoCurves,      // each particle keeps its own way between the curves
    TwoConstants,   // the same between the values of their first keys
};

// How every number of a module is given. All of it is multiplied by the scalar.
struct MinMaxCurve {
    MinMaxCurve();

    // For a particle's age (0 to 1), or whatever the curve is over, and the particle's random value (0 to 1).
    float Evaluate(float t, float random) const;

    // Renews the fast form, after any change. Only a module's consistency check leaves `isOptimized` alone.
    void Rebuild() { isOptimized = BuildCurves(); }
    bool BuildCurves();

    float KeyedValue(float t, float random) const;   // without the fast form

    MinMaxOptimizedPolyCurves polyCurves;
    float scalar = 1;
    int16_t minMaxState = Constant;
    bool isOptimized = false;   // the fast form says the same as the keys
    MinMaxAnimationCurves animationCurves;
};

inline float Evaluate(const MinMaxCurve& curve, float t, float random) {
    return curve.Evaluate(t, random);
}

// A module looks once at its curves and then runs the loop made for their kind.
enum class ParticleSystemCurveEvalMode { AllConstant, OptimizedOne, OptimizedTwo, KeyedCurves };

ParticleSystemCurveEvalMode EvalModeOf(std::initializer_list<const MinMaxCurve*> curves);

template <ParticleSystemCurveEvalMode mode> float EvaluateTpl(const MinMaxCurve& curve, float t, float random) {
    using enum ParticleSystemCurveEvalMode;
    if constexpr (mode == AllConstant) return curve.scalar;
    if constexpr (mode == OptimizedOne) return curve.polyCurves.max.Evaluate(t);
    if constexpr (mode == OptimizedTwo)
        return (1 - random) * curve.polyCurves.min.Evaluate(t) + random * curve.polyCurves.max.Evaluate(t);
    if constexpr (mode == KeyedCurves) return curve.KeyedValue(t, random);
}

// Calls f.operator()<mode>().
template <class F> void RunInMode(ParticleSystemCurveEvalMode mode, F f) {
    using enum ParticleSystemCurveEvalMode;
    switch (mode) {
    case AllConstant: return f.template operator()<AllConstant>();
    case OptimizedOne: return f.template operator()<OptimizedOne>();
    case OptimizedTwo: return f.template operator()<OptimizedTwo>();
    case KeyedCurves: return f.template operator()<KeyedCurves>();
    }
}

}   // namespace ZRP
