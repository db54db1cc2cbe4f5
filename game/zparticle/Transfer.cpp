#include "game/zparticle/Transfer.h"

#include "game/zparticle/ZParticleSystem.h"

#include <bit>
#include <cstring>

namespace ZRP {

static_assert(std::endian::native == std::endian::little);

// --- Values ---

namespace {

// Steps in curves have endless slopes, for which JSON has no number: any that is too big for a float stands for them.
constexpr double kEndless = 1e39;

}   // namespace

void JsonWrite::Transfer(float& v, const char* name) {
    const double value = std::isnan(v) ? 0 : std::isinf(v) ? std::copysign(kEndless, v) : double(v);
    _json.key(name).value(value);
}

void JsonRead::Transfer(float& v, const char* name) {
    const engine::Json& member = _object[name];
    const double value = member.isNumber() ? member.toDouble() : 0;
    const bool fits = std::abs(value) <= double(std::numeric_limits<float>::max());
    v = fits ? float(value) : std::copysign(kInfinity, float(value > 0 ? 1 : -1));
}

void StreamedBinaryWrite::Append(const void* value, size_t size) {
    const auto* bytes = static_cast<const uint8_t*>(value);
    _bytes.insert(_bytes.end(), bytes, bytes + size);
}

void StreamedBinaryRead::Transfer(bool& v, const char* name) {
    uint8_t byte = 0;
    Take(&byte, 1);
    v = byte != 0;
}

void StreamedBinaryRead::Take(void* value, size_t size) {
    std::memset(value, 0, size);
    if (size > _rest.size()) {
        _complete = false;
        _rest = {};
        return;
    }
    std::memcpy(value, _rest.data(), size);
    _rest = _rest.subspan(size);
}

// --- Curves and colours ---

template <class Kind> void transferMembers(Kind& kind, engine::Vec2& v) {
    kind.Transfer(v.x, "x");
    kind.Transfer(v.y, "y");
}

template <class Kind> void transferMembers(Kind& kind, KeyframeTpl<float>& key) {
    kind.Transfer(key.time, "time");
    kind.Transfer(key.value, "value");
    kind.Transfer(key.inSlope, "inSlope");
    kind.Transfer(key.outSlope, "outSlope");
}

template <class Kind> void transferMembers(Kind& kind, AnimationCurveTpl<float>& curve) {
    std::vector<KeyframeTpl<float>> keys = curve.GetKeys();
    int before = int(curve.PreInfinity()), after = int(curve.PostInfinity());
    kind.TransferList(keys, "m_Curve");
    kind.Transfer(before, "m_PreInfinity");
    kind.Transfer(after, "m_PostInfinity");
    if constexpr (Kind::kReads) {
        curve.SetKeys(std::move(keys));
        curve.SetInfinities(before, after);
    }
}

template <class Kind> void transferMembers(Kind& kind, MinMaxCurve& curve) {
    kind.Transfer(curve.scalar, "scalar");
    kind.Transfer(curve.animationCurves.maxCurve, "maxCurve");
    kind.Transfer(curve.animationCurves.minCurve, "minCurve");
    kind.Transfer(curve.minMaxState, "minMaxState");
    if constexpr (Kind::kReads) curve.Rebuild();
}

template <class Kind> void transferMembers(Kind& kind, Color4& color) {
    kind.Transfer(color.r, "r");
    kind.Transfer(color.g, "g");
    kind.Transfer(color.b, "b");
    kind.Transfer(color.a, "a");
}

template <class Kind> void transferMembers(Kind& kind, GradientNEW& gradient) {
    const auto numbered = [&kind](const char* name, auto& array) {
        for (int i = 0; i < GradientNEW::kMostKeys; ++i) kind.Transfer(array[i], (name + std::to_string(i)).c_str());
    };
    numbered("key", gradient.key);
    numbered("ctime", gradient.ctime);
    numbered("atime", gradient.atime);
    kind.Transfer(gradient.m_NumColorKeys, "m_NumColorKeys");
    kind.Transfer(gradient.m_NumAlphaKeys, "m_NumAlphaKeys");
    if constexpr (Kind::kReads) {
        gradient.m_NumColorKeys = std::min<uint8_t>(gradient.m_NumColorKeys, GradientNEW::kMostKeys);
        gradient.m_NumAlphaKeys = std::min<uint8_t>(gradient.m_NumAlphaKeys, GradientNEW::kMostKeys);
    }
    if constexpr (std::is_same_v<Kind, JsonRead>) {
        gradient.ValidateColorKeys();
        gradient.ValidateAlphaKeys();
    }
}

template <class Kind> void transferMembers(Kind& kind, MinMaxGradient& gradient) {
    kind.Transfer(gradient.maxGradient, "maxGradient");
    kind.Transfer(gradient.minGradient, "minGradient");
    kind.Transfer(gradient.minColor, "minColor");
    kind.Transfer(gradient.maxColor, "maxColor");
    kind.Transfer(gradient.minMaxState, "minMaxState");
}

// --- Modules ---

// Those that are a curve or a gradient, some of them over a range of speeds.
template <class Kind, class Module>
requires requires(Module m) {
    m.curve;
} || requires(Module m) {
    m.gradient;
}
void transferMembers(Kind& kind, Module& m) {
    kind.Transfer(m.enabled, "enabled");
    if constexpr (requires { m.curve; }) kind.Transfer(m.curve, "curve");
    if constexpr (requires { m.gradient; }) kind.Transfer(m.gradient, "gradient");
    if constexpr (requires { m.range; }) kind.Transfer(m.range, "range");
}

template <class Kind> void transferMembers(Kind& kind, InitialModule& m) {
    kind.Transfer(m.enabled, "enabled");
    kind.Transfer(m.startLifetime, "startLifetime");
    kind.Transfer(m.startSpeed, "startSpeed");
    kind.Transfer(m.startColor, "startColor");
    kind.Transfer(m.startSize, "startSize");
    kind.Transfer(m.startRotation, "startRotation");
    kind.Transfer(m.gravityModifier, "gravityModifier");
    kind.Transfer(m.inheritVelocity, "inheritVelocity");
    kind.Transfer(m.maxNumParticles, "maxNumParticles");
}

template <class Kind> void transferMembers(Kind& kind, ShapeModule& m) {
    kind.Transfer(m.enabled, "enabled");
    kind.Transfer(m.type, "type");
    kind.Transfer(m.radius, "radius");
    kind.Transfer(m.radiusThickness, "radiusThickness");
    kind.Transfer(m.angle, "angle");
    kind.Transfer(m.length, "length");
    kind.Transfer(m.boxX, "boxX");
    kind.Transfer(m.boxY, "boxY");
    kind.Transfer(m.boxZ, "boxZ");
    kind.Transfer(m.randomDirection, "randomDirection");
}

template <class Kind> void transferMembers(Kind& kind, EmissionModule& m) {
    constexpr const char *kCounts[] = {"cnt0", "cnt1", "cnt2", "cnt3"},
                         *kTimes[] = {"time0", "time1", "time2", "time3"};
    kind.Transfer(m.enabled, "enabled");
    kind.Transfer(m.data.type, "m_Type");
    kind.Transfer(m.data.rate, "rate");
    for (int i = 0; i < 4; ++i) kind.Transfer(m.data.burstCounts[i], kCounts[i]);
    for (int i = 0; i < 4; ++i) kind.Transfer(m.data.burstTimes[i], kTimes[i]);
    kind.Transfer(m.data.burstCount, "m_BurstCount");
    if constexpr (Kind::kReads)
        m.data.burstCount = std::min<uint8_t>(m.data.burstCount, ParticleSystemEmissionData::kMostBursts);
}

template <class Kind> void transferMembers(Kind& kind, UVModule& m) {
    kind.Transfer(m.enabled, "enabled");
    kind.Transfer(m.frameOverTime, "frameOverTime");
    kind.Transfer(m.tilesX, "tilesX");
    kind.Transfer(m.tilesY, "tilesY");
    kind.Transfer(m.animationType, "animationType");
    kind.Transfer(m.rowIndex, "rowIndex");
    kind.Transfer(m.cycles, "cycles");
    kind.Transfer(m.randomRow, "randomRow");
}

template <class Kind> void transferAxes(Kind& kind, AxisCurves& m) {
    kind.Transfer(m.x, "x");
    kind.Transfer(m.y, "y");
    kind.Transfer(m.z, "z");
}

template <class Kind> void transferMembers(Kind& kind, VelocityModule& m) {
    kind.Transfer(m.enabled, "enabled");
    transferAxes(kind, m);
    kind.Transfer(m.inWorldSpace, "inWorldSpace");
}

template <class Kind> void transferMembers(Kind& kind, ForceModule& m) {
    kind.Transfer(m.enabled, "enabled");
    transferAxes(kind, m);
    kind.Transfer(m.inWorldSpace, "inWorldSpace");
    kind.Transfer(m.randomizePerFrame, "randomizePerFrame");
}

template <class Kind> void transferMembers(Kind& kind, ExternalForcesModule& m) {
    kind.Transfer(m.enabled, "enabled");
    kind.Transfer(m.multiplier, "multiplier");
}

template <class Kind> void transferMembers(Kind& kind, ClampVelocityModule& m) {
    kind.Transfer(m.enabled, "enabled");
    transferAxes(kind, m);
    kind.Transfer(m.magnitude, "magnitude");
    kind.Transfer(m.separateAxis, "separateAxis");
    kind.Transfer(m.inWorldSpace, "inWorldSpace");
    kind.Transfer(m.multiplyDragByParticleSize, "multiplyDragByParticleSize");
    kind.Transfer(m.multiplyDragByParticleVelocity, "multiplyDragByParticleVelocity");
    kind.Transfer(m.dampen, "dampen");
    kind.Transfer(m.drag, "drag");
}

template <class Kind> void transferMembers(Kind& kind, CollisionModule& m) {
    bool placeholder = true;
    kind.Transfer(m.enabled, "enabled");
    kind.Transfer(placeholder, "TODO: CollisionModule::Transfer");   // existing files have this key
}

template <class Kind> void transferMembers(Kind& kind, SubEmitterModule& m) {
    kind.Transfer(m.enabled, "enabled");
    kind.Transfer(m.subEmitterType, "subEmitterType");
}

template <class Kind> void transferMembers(Kind& kind, ParticleSystemRendererData& m) {
    kind.Transfer(m.m_Scale, "m_Scale");
    kind.Transfer(m.m_RenderMode, "m_RenderMode");
    kind.Transfer(m.m_MaxParticleSize, "m_MaxParticleSize");
    kind.Transfer(m.m_CameraVelocityScale, "m_CameraVelocityScale");
    kind.Transfer(m.m_VelocityScale, "m_VelocityScale");
    kind.Transfer(m.m_LengthScale, "m_LengthScale");
    kind.Transfer(m.m_SortingFudge, "m_SortingFudge");
    kind.Transfer(m.m_NormalDirection, "m_NormalDirection");
    kind.Transfer(m.m_SortMode, "m_SortMode");
}

template <class Kind> void transferMembers(Kind& kind, ParticleSystemReadOnlyState& m) {
    kind.Transfer(m.lengthInSec, "lengthInSec");
    kind.Transfer(m.startDelay, "startDelay");
    kind.Transfer(m.speed, "speed");
    kind.Transfer(m.randomSeed, "randomSeed");
    kind.Transfer(m.looping, "looping");
    kind.Transfer(m.prewarm, "prewarm");
    kind.Transfer(m.playOnAwake, "playOnAwake");
    kind.Transfer(m.moveWithTransform, "moveWithTransform");
}

// --- The whole system ---

template <class Kind> void ZParticleSystem::Transfer(Kind& kind) {
    ParticleSystemModules& s = settings;
    const auto module = [&kind](auto& m, const char* name) {
        kind.Transfer(m, name);
        if constexpr (requires { m.CheckConsistency(); }) m.CheckConsistency();
    };
    transferMembers(kind, s.system);
    s.system.CheckConsistency();
    s.initial.enabled = true;
    module(s.initial, "InitialModule");
    module(s.shape, "ShapeModule");
    module(s.emission, "EmissionModule");
    module(s.size, "SizeModule");
    module(s.rotation, "RotationModule");
    module(s.color, "ColorModule");
    module(s.uv, "UVModule");
    module(s.velocity, "VelocityModule");
    module(s.force, "ForceModule");
    module(s.externalForces, "ExternalForcesModule");
    module(s.clampVelocity, "ClampVelocityModule");
    module(s.sizeBySpeed, "SizeBySpeedModule");
    module(s.rotationBySpeed, "RotationBySpeedModule");
    module(s.colorBySpeed, "ColorBySpeedModule");
    module(s.collision, "CollisionModule");
    module(s.subEmitter, "SubEmitterModule");
    module(s.renderer, "ParticleSystemRenderer");
    s.system.renderScale = s.renderer.m_Scale;
}

template void ZParticleSystem::Transfer(JsonWrite&);
template void ZParticleSystem::Transfer(JsonRead&);
template void ZParticleSystem::Transfer(StreamedBinaryWrite&);
template void ZParticleSystem::Transfer(StreamedBinaryRead&);

}   // namespace ZRP
