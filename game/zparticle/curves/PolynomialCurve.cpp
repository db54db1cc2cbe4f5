/*
 * Turns a keyed curve into two cubic pieces that are evaluated without a search. The first piece
 * is measured from 0 and the second from the split, which is why the first key has to lie at 0.
 */
#include "game/zparticle/curves/PolynomialCurve.h"

namespace ZRP {

bool OptimizedPolynomialCurve::BuildOptimizedCurve(const AnimationCurveTpl<float>& curve, float scale) {
    const auto& keys = curve.GetKeys();
    const size_t count = keys.size();
    if (count < 2) {
        SetConstant(count ? keys[0].value * scale : 0);
        return true;
    }
    constexpr float kNear = 0.0001f;
    // Written as negations so that a time that is not a number is refused too.
    if (count > 3 || !(std::abs(keys.front().time) <= kNear) || !(std::abs(keys.back().time - 1) <= kNear))
        return false;

    splitTime = count == 3 ? keys[1].time : 1;
    for (int i = 0; i < 2; ++i) {
        const int lhs = count == 3 ? i : 0;
        const auto piece = curve.CalculateCacheData(lhs, lhs + 1, 0);
        // Scaling all four coefficients scales the value: keys 0 and 1 half a unit apart with flat
        // slopes give -16, 12, 0, 0, so 0.5 at t = 0.25, or 1 with scale 2.
        for (size_t k = 0; k < 4; ++k) segments[i][k] = piece.coeff[k][0] * scale;
    }
    return true;
}

void OptimizedPolynomialCurve::SetConstant(float value) {
    *this = {};
    // Both pieces get the value, so the split doesn't matter.
    segments[0][3] = segments[1][3] = value;
}

bool SetPolynomialCurveToValue(AnimationCurveTpl<float>& curve, OptimizedPolynomialCurve& poly, float value) {
    KeyframeTpl<float> begin, end;
    begin.value = end.value = value;
    end.time = 1;
    curve.SetKeys({begin, end});
    return poly.BuildOptimizedCurve(curve, 1);
}

}   // namespace ZRP
