#pragma once

#include "game/zparticle/modules/Module.h"

namespace ZRP {

// The three axes of a module, each with a curve over a particle's life.
struct AxisCurves {
    MinMaxCurve x, y, z;
    bool inWorldSpace = false;   // else they turn with the node
};

// Drifts particles along, on top of their own speed and only while it is on.
struct VelocityModule : ParticleSystemModule, AxisCurves {
    void Update(const ParticleSystemReadOnlyState& readOnlyState, const ParticleSystemState& state,
                ParticleSystemParticles& particles, size_t first, size_t last) const;
};

// Speeds particles up, in points per second and second.
struct ForceModule : ParticleSystemModule, AxisCurves {
    bool randomizePerFrame = false;   // shakes them; else a particle keeps its way between two curves
    Rand random;

    void Update(const ParticleSystemReadOnlyState& readOnlyState, const ParticleSystemState& state,
                ParticleSystemParticles& particles, size_t first, size_t last, float dt);
};

// Nothing in the game blows at particles, so files only carry this along.
struct ExternalForcesModule : ParticleSystemModule {
    float multiplier = 1;
};

// Keeps particles under a speed, or under one for each axis, and slows them by drag. Both follow curves over life.
struct ClampVelocityModule : ParticleSystemModule, AxisCurves {
    MinMaxCurve magnitude;
    MinMaxCurve drag;   // speed lost in a second
    bool separateAxis = false;
    bool multiplyDragByParticleSize = false;       // by the area that meets the air
    bool multiplyDragByParticleVelocity = false;   // by the speed's square
    float dampen = 1;                              // share of too much speed that is lost in 1/30 s

    void Update(const ParticleSystemReadOnlyState& readOnlyState, const ParticleSystemState& state,
                ParticleSystemParticles& particles, size_t first, size_t last, float dt) const;
    void CheckConsistency();

private:
    void LimitAxes(const ParticleSystemReadOnlyState& readOnlyState, const ParticleSystemState& state,
                   ParticleSystemParticles& particles, size_t first, size_t last, float share) const;
    void LimitSpeed(float scale, ParticleSystemParticles& particles, size_t first, size_t last, float share) const;
    void Drag(ParticleSystemParticles& particles, size_t first, size_t last, float dt) const;
};

}   // namespace ZRP
