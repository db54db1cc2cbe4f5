#pragma once

#include "game/zparticle/modules/EmissionModule.h"
#include "game/zyream/loaders/ParticleSceneData.h"

#include <type_traits>

// Between what scene files carry and what modules compute with. Numbers pass unchanged; what there is no room for is
// left out.
namespace ZRP {

void TransferAnimationCurveFromData(AnimationCurveTpl<float>& curve, const AnimationCurveData& in);
void TransferAnimationCurveToData(const AnimationCurveTpl<float>& curve, AnimationCurveData& out);

void TransferMinMaxCurveFromData(MinMaxCurve& curve, const MinMaxCurveData& in);
void TransferMinMaxCurveToData(const MinMaxCurve& curve, MinMaxCurveData& out);

void TransferGradientNEWFromData(GradientNEW& gradient, const GradientNEWData& in);
void TransferGradientNEWToData(const GradientNEW& gradient, GradientNEWData& out);

void TransferMinMaxGradientFromData(MinMaxGradient& gradient, const MinMaxGradientData& in);
void TransferMinMaxGradientToData(const MinMaxGradient& gradient, MinMaxGradientData& out);

void TransferEmissionFromData(ParticleSystemEmissionData& emission, const EmissionData& in);   // the bursts
void TransferEmissionToData(const ParticleSystemEmissionData& emission, EmissionData& out);

// A setting of any kind, to and from where its module keeps it.
template <class T> void Store(T& to, const T& value) {
    to = value;
}
inline void Store(MinMaxCurve& to, const MinMaxCurveData& value) {
    TransferMinMaxCurveFromData(to, value);
}
inline void Store(MinMaxGradient& to, const MinMaxGradientData& value) {
    TransferMinMaxGradientFromData(to, value);
}
template <class Value, class T> Value Load(const T& from) {
    Value value{};
    if constexpr (std::is_same_v<T, MinMaxCurve>)
        TransferMinMaxCurveToData(from, value);
    else if constexpr (std::is_same_v<T, MinMaxGradient>)
        TransferMinMaxGradientToData(from, value);
    else
        value = from;
    return value;
}

// About the highest value: the keys of curves aren't looked at.
float CurveGetMaxValue(const MinMaxCurve& curve);

}   // namespace ZRP
