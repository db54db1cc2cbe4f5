#include "game/zparticle/SceneValues.h"

namespace ZRP {

void TransferAnimationCurveFromData(AnimationCurveTpl<float>& curve, const AnimationCurveData& in) {
    std::vector<KeyframeTpl<float>> keys;
    keys.reserve(in.keys.size());
    for (const KeyframeData& key : in.keys)
        keys.push_back({key.time, key.value, key.inSlope, key.outSlope, key.tangentMode});
    curve.SetKeys(std::move(keys));
    curve.SetPreInfinity(in.preInfinity);
    curve.SetPostInfinity(in.postInfinity);
}

void TransferAnimationCurveToData(const AnimationCurveTpl<float>& curve, AnimationCurveData& out) {
    out = {{}, curve.GetPreInfinity(), curve.GetPostInfinity()};
    for (const KeyframeTpl<float>& key : curve.GetKeys())
        out.keys.push_back({key.time, key.value, key.inSlope, key.outSlope, key.tangentMode});
}

void TransferMinMaxCurveFromData(MinMaxCurve& curve, const MinMaxCurveData& in) {
    curve.scalar = in.scalar;
    curve.minMaxState = int16_t(in.minMaxState);
    auto& [maxCurve, minCurve] = curve.animationCurves;
    TransferAnimationCurveFromData(maxCurve, in.maxCurve);
    TransferAnimationCurveFromData(minCurve, in.minCurve);
    if (in.minMaxState == TwoConstants)
        for (AnimationCurveTpl<float>* constant : {&maxCurve, &minCurve}) {
            auto keys = constant->GetKeys();
            keys.resize(1);   // a missing constant is 0
            constant->SetKeys(std::move(keys));
        }
    curve.Rebuild();
}

void TransferMinMaxCurveToData(const MinMaxCurve& curve, MinMaxCurveData& out) {
    out.scalar = curve.scalar;
    out.minMaxState = curve.minMaxState;
    TransferAnimationCurveToData(curve.animationCurves.maxCurve, out.maxCurve);
    TransferAnimationCurveToData(curve.animationCurves.minCurve, out.minCurve);
}

void TransferGradientNEWFromData(GradientNEW& gradient, const GradientNEWData& in) {
    const auto fitting = [](size_t count) { return uint8_t(std::min<size_t>(count, GradientNEW::kMostKeys)); };
    gradient.m_NumColorKeys = fitting(in.colorKeys.size());
    for (size_t i = 0; i < gradient.m_NumColorKeys; ++i) {
        gradient.key[i] = Color4(in.colorKeys[i].color, 0);
        gradient.ctime[i] = in.colorKeys[i].time;
    }
    gradient.m_NumAlphaKeys = fitting(in.alphaKeys.size());
    for (size_t i = 0; i < gradient.m_NumAlphaKeys; ++i) {
        gradient.key[i].a = uint8_t(in.alphaKeys[i].alpha);
        gradient.atime[i] = in.alphaKeys[i].time;
    }
}

void TransferGradientNEWToData(const GradientNEW& gradient, GradientNEWData& out) {
    out = {};
    for (int i = 0; i < gradient.m_NumColorKeys; ++i)
        out.colorKeys.push_back({gradient.ctime[i], gradient.key[i].rgb()});
    for (int i = 0; i < gradient.m_NumAlphaKeys; ++i) out.alphaKeys.push_back({gradient.atime[i], gradient.key[i].a});
}

void TransferMinMaxGradientFromData(MinMaxGradient& gradient, const MinMaxGradientData& in) {
    gradient.minMaxState = int16_t(in.minMaxState);
    gradient.minColor = in.minColor;
    gradient.maxColor = in.maxColor;
    TransferGradientNEWFromData(gradient.minGradient, in.minGradient);
    TransferGradientNEWFromData(gradient.maxGradient, in.maxGradient);
}

void TransferMinMaxGradientToData(const MinMaxGradient& gradient, MinMaxGradientData& out) {
    out.minMaxState = MinMaxGradientState(gradient.minMaxState);
    out.minColor = gradient.minColor;
    out.maxColor = gradient.maxColor;
    TransferGradientNEWToData(gradient.minGradient, out.minGradient);
    TransferGradientNEWToData(gradient.maxGradient, out.maxGradient);
}

void TransferEmissionFromData(ParticleSystemEmissionData& emission, const EmissionData& in) {
    emission.burstCount = uint8_t(std::min<size_t>(in.bursts.size(), ParticleSystemEmissionData::kMostBursts));
    for (size_t i = 0; i < emission.burstCount; ++i) {
        emission.burstTimes[i] = in.bursts[i].time;
        emission.burstCounts[i] = in.bursts[i].count;
    }
}

void TransferEmissionToData(const ParticleSystemEmissionData& emission, EmissionData& out) {
    out.bursts.clear();
    for (int i = 0; i < emission.burstCount; ++i)
        out.bursts.push_back({emission.burstTimes[i], emission.burstCounts[i]});
}

float CurveGetMaxValue(const MinMaxCurve& curve) {
    if (curve.minMaxState != TwoConstants) return curve.scalar;
    return std::max(curve.Evaluate(0, 0), curve.Evaluate(0, 1));
}

}   // namespace ZRP
