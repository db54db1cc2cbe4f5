#pragma once

#include "game/zparticle/SceneValues.h"
#include "game/zparticle/draw/ParticleSystemRenderer.h"
#include "game/zparticle/modules/EmissionModule.h"
#include "game/zparticle/modules/InitialModule.h"
#include "game/zparticle/modules/LookModules.h"
#include "game/zparticle/modules/MotionModules.h"
#include "game/zparticle/modules/ShapeModule.h"
#include "game/zparticle/modules/UVModule.h"

#include <string>

namespace ZRP {

// All that a file says of an effect.
struct ParticleSystemModules {
    ParticleSystemReadOnlyState system;
    InitialModule initial;
    ShapeModule shape;
    EmissionModule emission;
    SizeModule size;
    RotationModule rotation;
    ColorModule color;
    UVModule uv;
    VelocityModule velocity;
    ForceModule force;
    ExternalForcesModule externalForces;
    ClampVelocityModule clampVelocity;
    SizeBySpeedModule sizeBySpeed;
    RotationBySpeedModule rotationBySpeed;
    ColorBySpeedModule colorBySpeed;
    CollisionModule collision;
    SubEmitterModule subEmitter;
    ParticleSystemRendererData renderer;
};

// The same by the names that scene files have for it: `setLooping`, `getLooping` and so on for each line of
// Settings.inc. Curves and colours go in and out as scene files carry them.
class ModuleSettings {
public:
    ParticleSystemModules settings;

    void setUVModuleFrameNamePrefix(const std::string& prefix) { settings.uv.SetFrameNamePrefix(prefix); }
    const std::string& getUVModuleFrameNamePrefix() const { return settings.uv.GetFrameNamePrefix(); }
    void setUVModuleFrameStartIndex(int index) { settings.uv.SetFrameStartIndex(index); }
    int getUVModuleFrameStartIndex() const { return settings.uv.GetFrameStartIndex(); }
    void setUVModuleFrameEndIndex(int index) { settings.uv.SetFrameEndIndex(index); }
    int getUVModuleFrameEndIndex() const { return settings.uv.GetFrameEndIndex(); }
    void setUVModuleFrameCount(int) {}   // the indices tell
    int getUVModuleFrameCount() const { return 0; }
    void setRendererScale(float scale) { settings.renderer.m_Scale = settings.system.renderScale = scale; }
    float getRendererScale() const { return settings.renderer.m_Scale; }

#define SETTING(Kind, Name, place)                                                                                     \
    void set##Name(const Kind& value) {                                                                                \
        Store(settings.place, value);                                                                                  \
    }                                                                                                                  \
    Kind get##Name() const {                                                                                           \
        return Load<Kind>(settings.place);                                                                             \
    }
#include "game/zparticle/Settings.inc"
#undef SETTING
};

}   // namespace ZRP
