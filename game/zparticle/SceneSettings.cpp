// The names that scene files have for what an effect can be told. Numbers are taken as they are: clamping them would
// change effects that look right.
#include "game/zparticle/SceneValues.h"
#include "game/zparticle/ZParticleSystem.h"

#include <map>
#include <string_view>

namespace ZRP {

namespace {

using System = ZParticleSystem;
using M = ParticleSystemModules;
using PropertyAccessor = void (*)(System& system, const SettingValue& value);

// Only a value of the right type does anything.
template <class T, class F> void with(const SettingValue& value, F f) {
    if (const T* v = std::get_if<T>(&value)) f(*v);
}

template <class T> void assign(T& member, const SettingValue& value) {
    with<T>(value, [&](const T& v) { member = v; });
}
void assign(uint32_t& member, const SettingValue& value) {
    with<int>(value, [&](int v) { member = uint32_t(v); });
}
void assign(MinMaxCurve& member, const SettingValue& value) {
    with<MinMaxCurveData>(value, [&](const auto& v) { TransferMinMaxCurveFromData(member, v); });
}
void assign(MinMaxGradient& member, const SettingValue& value) {
    with<MinMaxGradientData>(value, [&](const auto& v) { TransferMinMaxGradientFromData(member, v); });
}

// The member at the end of a path through the settings.
template <auto... path> void store(System& system, const SettingValue& value) {
    assign((system.settings.*....*path), value);
}

template <int flag> void inherit(System& system, const SettingValue& value) {
    with<bool>(value, [&](bool on) {
        int& flags = system.settings.subEmitter.inheritFlags;
        flags = on ? flags | flag : flags & ~flag;
    });
}

const std::map<std::string_view, PropertyAccessor> gPropertyAccessors = {
    {"PositionZ", [](System& s, const SettingValue& v) { with<float>(v, [&](float z) { s.setPositionZ(z); }); }},
    {"Rotation3D",
     [](System& s, const SettingValue& v) { with<engine::Vec3>(v, [&](engine::Vec3 d) { s.setRotation3D(d); }); }},

    {"LengthInSec", store<&M::system, &ParticleSystemReadOnlyState::lengthInSec>},
    {"StartDelay", store<&M::system, &ParticleSystemReadOnlyState::startDelay>},
    {"Speed", store<&M::system, &ParticleSystemReadOnlyState::speed>},
    {"RandomSeed", store<&M::system, &ParticleSystemReadOnlyState::randomSeed>},
    {"Looping", store<&M::system, &ParticleSystemReadOnlyState::looping>},
    {"Prewarm", store<&M::system, &ParticleSystemReadOnlyState::prewarm>},
    {"ScalingMode", store<&M::system, &ParticleSystemReadOnlyState::scalingMode>},
    {"PlayOnAwake", store<&M::system, &ParticleSystemReadOnlyState::playOnAwake>},
    {"UseLocalSpace", store<&M::system, &ParticleSystemReadOnlyState::moveWithTransform>},

    {"InitialModuleLifetime", store<&M::initial, &InitialModule::startLifetime>},
    {"InitialModuleSpeed", store<&M::initial, &InitialModule::startSpeed>},
    {"InitialModuleSize", store<&M::initial, &InitialModule::startSize>},
    {"InitialModuleRotation", store<&M::initial, &InitialModule::startRotation>},
    {"InitialModuleColor", store<&M::initial, &InitialModule::startColor>},
    {"InitialModuleGravityModifier", store<&M::initial, &InitialModule::gravityModifier>},
    {"InitialModuleInheritVelocity", store<&M::initial, &InitialModule::inheritVelocity>},
    {"InitialModuleMaxNumParticles", store<&M::initial, &InitialModule::maxNumParticles>},

    {"EmissionModuleEnabled", store<&M::emission, &EmissionModule::enabled>},
    {"EmissionModuleType", store<&M::emission, &EmissionModule::data, &ParticleSystemEmissionData::type>},
    {"EmissionModuleRate", store<&M::emission, &EmissionModule::data, &ParticleSystemEmissionData::rate>},
    {"EmissionModuleBurst",
     [](System& s, const SettingValue& v) {
         with<EmissionData>(v, [&](const auto& d) { s.setEmissionModuleBurstData(d); });
     }},

    {"ShapeModuleEnabled", store<&M::shape, &ShapeModule::enabled>},
    {"ShapeModuleType", store<&M::shape, &ShapeModule::type>},
    {"ShapeModuleRadius", store<&M::shape, &ShapeModule::radius>},
    {"ShapeModuleRadiusThickness", store<&M::shape, &ShapeModule::radiusThickness>},
    {"ShapeModuleBurstSpread", store<&M::shape, &ShapeModule::burstSpread>},
    {"ShapeModuleSpreadSpaceThickness", store<&M::shape, &ShapeModule::spreadSpaceThickness>},
    {"ShapeModuleAngle", store<&M::shape, &ShapeModule::angle>},
    {"ShapeModuleLength", store<&M::shape, &ShapeModule::length>},
    {"ShapeModuleArc", store<&M::shape, &ShapeModule::arc>},
    {"ShapeModuleBoxX", store<&M::shape, &ShapeModule::boxX>},
    {"ShapeModuleBoxY", store<&M::shape, &ShapeModule::boxY>},
    {"ShapeModuleBoxZ", store<&M::shape, &ShapeModule::boxZ>},
    {"ShapeModuleRandomDirection", store<&M::shape, &ShapeModule::randomDirection>},

    {"VelocityModuleEnabled", store<&M::velocity, &VelocityModule::enabled>},
    {"VelocityModuleXCurve", store<&M::velocity, &VelocityModule::x>},
    {"VelocityModuleYCurve", store<&M::velocity, &VelocityModule::y>},
    {"VelocityModuleZCurve", store<&M::velocity, &VelocityModule::z>},
    {"VelocityModuleInWorldSpace", store<&M::velocity, &VelocityModule::inWorldSpace>},

    {"ClampVelocityModuleEnabled", store<&M::clampVelocity, &ClampVelocityModule::enabled>},
    {"ClampVelocityModuleXCurve", store<&M::clampVelocity, &ClampVelocityModule::x>},
    {"ClampVelocityModuleYCurve", store<&M::clampVelocity, &ClampVelocityModule::y>},
    {"ClampVelocityModuleZCurve", store<&M::clampVelocity, &ClampVelocityModule::z>},
    {"ClampVelocityModuleMagnitude", store<&M::clampVelocity, &ClampVelocityModule::magnitude>},
    {"ClampVelocityModuleDrag", store<&M::clampVelocity, &ClampVelocityModule::drag>},
    {"ClampVelocityModuleInWorldSpace", store<&M::clampVelocity, &ClampVelocityModule::inWorldSpace>},
    {"ClampVelocityModuleSeparateAxis", store<&M::clampVelocity, &ClampVelocityModule::separateAxis>},
    {"ClampVelocityModuleMultiplyDragByParticleSize",
     store<&M::clampVelocity, &ClampVelocityModule::multiplyDragByParticleSize>},
    {"ClampVelocityModuleMultiplyDragByParticleVelocity",
     store<&M::clampVelocity, &ClampVelocityModule::multiplyDragByParticleVelocity>},
    {"ClampVelocityModuleDampen", store<&M::clampVelocity, &ClampVelocityModule::dampen>},

    {"ForceModuleEnabled", store<&M::force, &ForceModule::enabled>},
    {"ForceModuleXCurve", store<&M::force, &ForceModule::x>},
    {"ForceModuleYCurve", store<&M::force, &ForceModule::y>},
    {"ForceModuleZCurve", store<&M::force, &ForceModule::z>},
    {"ForceModuleInWorldSpace", store<&M::force, &ForceModule::inWorldSpace>},
    {"ForceModuleRandomizePerFrame", store<&M::force, &ForceModule::randomizePerFrame>},

    {"ColorModuleEnabled", store<&M::color, &ColorModule::enabled>},
    {"ColorModuleGradient", store<&M::color, &ColorModule::gradient>},

    {"ColorBySpeedModuleEnabled", store<&M::colorBySpeed, &ColorBySpeedModule::enabled>},
    {"ColorBySpeedModuleGradient", store<&M::colorBySpeed, &ColorBySpeedModule::gradient>},
    {"ColorBySpeedModuleRange", store<&M::colorBySpeed, &ColorBySpeedModule::range>},

    {"SizeModuleEnabled", store<&M::size, &SizeModule::enabled>},
    {"SizeModuleCurve", store<&M::size, &SizeModule::curve>},

    {"SizeBySpeedModuleEnabled", store<&M::sizeBySpeed, &SizeBySpeedModule::enabled>},
    {"SizeBySpeedModuleCurve", store<&M::sizeBySpeed, &SizeBySpeedModule::curve>},
    {"SizeBySpeedModuleRange", store<&M::sizeBySpeed, &SizeBySpeedModule::range>},

    {"RotationModuleEnabled", store<&M::rotation, &RotationModule::enabled>},
    {"RotationModuleRate", store<&M::rotation, &RotationModule::curve>},

    {"RotationBySpeedModuleEnabled", store<&M::rotationBySpeed, &RotationBySpeedModule::enabled>},
    {"RotationBySpeedModuleCurve", store<&M::rotationBySpeed, &RotationBySpeedModule::curve>},
    {"RotationBySpeedModuleRange", store<&M::rotationBySpeed, &RotationBySpeedModule::range>},

    {"ExternalForcesModuleEnabled", store<&M::externalForces, &ExternalForcesModule::enabled>},
    {"ExternalForcesModuleMultiplier", store<&M::externalForces, &ExternalForcesModule::multiplier>},

    {"SubEmitterModuleEnabled",
     [](System& s, const SettingValue& v) { with<bool>(v, [&](bool on) { s.setSubEmitterModuleEnabled(on); }); }},
    {"SubEmitterModuleSubEmitterType", store<&M::subEmitter, &SubEmitterModule::subEmitterType>},
    {"SubEmitterModuleInheritColor", inherit<SubEmitterModule::kColor>},
    {"SubEmitterModuleInheritSize", inherit<SubEmitterModule::kSize>},
    {"SubEmitterModuleInheritRotation", inherit<SubEmitterModule::kRotation>},
    {"SubEmitterModuleInheritLifetime", inherit<SubEmitterModule::kLifetime>},
    {"SubEmitterModuleInheritDuration", inherit<SubEmitterModule::kDuration>},

    {"UVModuleEnabled", store<&M::uv, &UVModule::enabled>},
    {"UVModuleCurve", store<&M::uv, &UVModule::frameOverTime>},
    {"UVModuleTilesX", store<&M::uv, &UVModule::tilesX>},
    {"UVModuleTilesY", store<&M::uv, &UVModule::tilesY>},
    {"UVModuleAnimationType", store<&M::uv, &UVModule::animationType>},
    {"UVModuleRowIndex", store<&M::uv, &UVModule::rowIndex>},
    {"UVModuleCycles", store<&M::uv, &UVModule::cycles>},
    {"UVModuleRandomRow", store<&M::uv, &UVModule::randomRow>},
    {"UVModuleMode", store<&M::uv, &UVModule::mode>},
    {"UVModuleFrameNamePrefix",
     [](System& s,
        const SettingValue& v) { with<std::string>(v, [&](const auto& t) { s.settings.uv.SetFrameNamePrefix(t); }); }},
    {"UVModuleFrameStartIndex",
     [](System& s, const SettingValue& v) { with<int>(v, [&](int i) { s.settings.uv.SetFrameStartIndex(i); }); }},
    {"UVModuleFrameEndIndex",
     [](System& s, const SettingValue& v) { with<int>(v, [&](int i) { s.settings.uv.SetFrameEndIndex(i); }); }},
    {"UVModuleFrameCount", [](System&, const SettingValue&) {}},

    {"RendererOrthographic", store<&M::renderer, &ParticleSystemRendererData::orthographic>},
    {"RendererScale",
     [](System& s, const SettingValue& v) { with<float>(v, [&](float f) { s.setRendererScale(f); }); }},
    {"RendererRenderMode", store<&M::renderer, &ParticleSystemRendererData::m_RenderMode>},
    {"RendererSortMode", store<&M::renderer, &ParticleSystemRendererData::m_SortMode>},
    {"RendererMaxParticleSize", store<&M::renderer, &ParticleSystemRendererData::m_MaxParticleSize>},
    {"RendererCameraVelocityScale", store<&M::renderer, &ParticleSystemRendererData::m_CameraVelocityScale>},
    {"RendererVelocityScale", store<&M::renderer, &ParticleSystemRendererData::m_VelocityScale>},
    {"RendererLengthScale", store<&M::renderer, &ParticleSystemRendererData::m_LengthScale>},
    {"RendererSortingFudge", store<&M::renderer, &ParticleSystemRendererData::m_SortingFudge>},
    {"RendererNormalDirection", store<&M::renderer, &ParticleSystemRendererData::m_NormalDirection>},

    {"useMaterialFile",
     [](System& s, const SettingValue& v) { with<bool>(v, [&](bool on) { s.setUseMaterialFile(on); }); }},
    {"MaterialFile",
     [](System& s, const SettingValue& v) { with<std::string>(v, [&](const auto& t) { s.setMaterialFile(t); }); }},
};

}   // namespace

bool ZParticleSystem::applySetting(const std::string& name, const SettingValue& value) {
    const auto accessor = gPropertyAccessors.find(name);
    if (accessor == gPropertyAccessors.end()) return false;
    accessor->second(*this, value);
    return true;
}

void ZParticleSystem::setRendererScale(float scale) {
    settings.renderer.m_Scale = settings.system.renderScale = scale;
}

// Comes last in scene files, so it also makes room for as many quads as there may be at a time.
void ZParticleSystem::setEmissionModuleBurstData(const EmissionData& data) {
    ParticleSystemEmissionData& emission = settings.emission.data;
    TransferEmissionFromData(emission, data);
    const float steady = CurveGetMaxValue(settings.initial.startLifetime) * CurveGetMaxValue(emission.rate);
    size_t count = size_t(within(steady, 0, kMostParticles));
    for (int i = 0; i < emission.burstCount; ++i) count += emission.burstCounts[i];
    allocMemory(std::min(count, settings.initial.MaxCount()));
}

}   // namespace ZRP
