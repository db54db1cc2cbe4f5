// The names that scene files have for what an effect can be told. Numbers are taken as they are: clamping them would
// change effects that look right.
#include "game/zparticle/ZParticleSystem.h"

#include <map>
#include <string_view>

namespace ZRP {

namespace {

using System = ZParticleSystem;
using PropertyAccessor = void (*)(System& system, const SettingValue& value);

// Hands a value of the setter's type on to it. Any other does nothing.
template <class Class, class T> void pass(System& system, void (Class::*setter)(T), const SettingValue& value) {
    using Kind = std::conditional_t<std::is_same_v<T, const uint32_t&>, int, std::remove_cvref_t<T>>;
    if (const auto* v = std::get_if<Kind>(&value)) (system.*setter)(static_cast<std::remove_cvref_t<T>>(*v));
}
template <auto setter> void call(System& system, const SettingValue& value) {
    pass(system, setter, value);
}

const std::map<std::string_view, PropertyAccessor> gPropertyAccessors = {
#define SETTING(Kind, Name, place) {#Name, call<&System::set##Name>},
#include "game/zparticle/Settings.inc"
#undef SETTING
    {"PositionZ", call<&System::setPositionZ>},
    {"Rotation3D", call<&System::setRotation3D>},
    {"EmissionModuleBurst", call<&System::setEmissionModuleBurstData>},
    {"UVModuleFrameNamePrefix", call<&System::setUVModuleFrameNamePrefix>},
    {"UVModuleFrameStartIndex", call<&System::setUVModuleFrameStartIndex>},
    {"UVModuleFrameEndIndex", call<&System::setUVModuleFrameEndIndex>},
    {"UVModuleFrameCount", call<&System::setUVModuleFrameCount>},
    {"RendererScale", call<&System::setRendererScale>},
    {"useMaterialFile", call<&System::setUseMaterialFile>},
    {"MaterialFile", call<&System::setMaterialFile>},
};

}   // namespace

bool ZParticleSystem::applySetting(const std::string& name, const SettingValue& value) {
    const auto accessor = gPropertyAccessors.find(name);
    if (accessor == gPropertyAccessors.end()) return false;
    accessor->second(*this, value);
    return true;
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
