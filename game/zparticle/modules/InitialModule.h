#pragma once

#include "game/zparticle/modules/Module.h"

namespace ZRP {

// What a new particle takes from the one it is born of.
struct SubEmitterInheritValues {
    Color4 color;
    float size = 1, rotation = 0, lifetime = 1;
    float duration = kInfinity;   // when finite: at which time the start curves are read
};

// What each particle is born with, and the gravity that pulls all of them. Always on.
struct InitialModule : ParticleSystemModule {
    InitialModule() { enabled = true; }

    MinMaxCurve startLifetime, startSpeed;
    MinMaxGradient startColor;
    MinMaxCurve startSize, startRotation;
    float gravityModifier = 0, inheritVelocity = 0;
    int maxNumParticles = 1000;

    Rand random;
    SubEmitterInheritValues inheritedParams;

    size_t MaxCount() const { return size_t(std::clamp(maxNumParticles, 0, kMostParticles)); }

    void AwakeFromLoad(const ParticleSystemReadOnlyState& readOnlyState);
    // All from `first` on are new. They get a direction only; speed comes after the shape had its say.
    void Start(const ParticleSystemReadOnlyState& readOnlyState, ParticleSystemParticles& particles,
               const engine::Mat4& emitMatrix, size_t first, float time);
    // Begins a step: pulls, and clears what other modules add for one step only.
    void Update(const ParticleSystemReadOnlyState& readOnlyState, const ParticleSystemState& state,
                ParticleSystemParticles& particles, size_t first, size_t last, float dt) const;
    Vec3 GetGravity(const ParticleSystemReadOnlyState& readOnlyState, const ParticleSystemState& state) const;
    void CheckConsistency();
};

}   // namespace ZRP
