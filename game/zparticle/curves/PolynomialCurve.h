#pragma once

#include "game/zparticle/curves/AnimationCurve.h"

namespace ZRP {

// A short curve over a particle's life in its fastest form: two pieces, no search. Holds what curves of up to three
// keys say that begin at 0 and end at 1.
class OptimizedPolynomialCurve {
public:
    float Evaluate(float t) const {
        const bool late = t > splitTime;
        const float *c = segments[late], x = late ? t - splitTime : t;
        return ((c[0] * x + c[1]) * x + c[2]) * x + c[3];
    }

    // False, and nothing changed, for a curve that doesn't fit. All values are multiplied by the scale.
    bool BuildOptimizedCurve(const AnimationCurveTpl<float>& curve, float scale);
    void SetConstant(float value);

private:
    float segments[2][4] = {};   // cubic part first
    float splitTime = 1;
};

// Makes the curve, and its fast form, one value for all times.
bool SetPolynomialCurveToValue(AnimationCurveTpl<float>& curve, OptimizedPolynomialCurve& poly, float value);

}   // namespace ZRP
