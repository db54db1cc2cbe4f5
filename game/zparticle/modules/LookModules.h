#pragma once

#include "game/zparticle/modules/Module.h"

namespace ZRP {

// Colour and size are worked out anew for each picture, from what a particle was born with: what these modules say is
// never stored. Rotation is: its modules add to the speed at which a particle turns.

// Speeds from 0 to 1 of what the module's curve or gradient is over.
struct SpeedRange {
    engine::Vec2 range{0, 1};

    float At(float speed, float renderScale) const;
};

struct ColorModule : ParticleSystemModule {
    MinMaxGradient gradient;

    void Update(const ParticleSystemParticles& particles, std::vector<Color4>& colors, size_t first, size_t last) const;
    void UpdateSingle(const ParticleSystemParticle& particle, Color4& color) const;
};

struct ColorBySpeedModule : ParticleSystemModule, SpeedRange {
    MinMaxGradient gradient;

    void Update(const ParticleSystemReadOnlyState& readOnlyState, const ParticleSystemParticles& particles,
                std::vector<Color4>& colors, size_t first, size_t last) const;
    void UpdateSingle(const ParticleSystemReadOnlyState& readOnlyState, const ParticleSystemParticle& particle,
                      Color4& color) const;
    void CheckConsistency();
};

struct SizeModule : ParticleSystemModule {
    MinMaxCurve curve;

    void Update(const ParticleSystemParticles& particles, std::vector<float>& sizes, size_t first, size_t last) const;
    void UpdateSingle(const ParticleSystemParticle& particle, float& size) const;
};

struct SizeBySpeedModule : ParticleSystemModule, SpeedRange {
    MinMaxCurve curve;

    void Update(const ParticleSystemReadOnlyState& readOnlyState, const ParticleSystemParticles& particles,
                std::vector<float>& sizes, size_t first, size_t last) const;
    void UpdateSingle(const ParticleSystemReadOnlyState& readOnlyState, const ParticleSystemParticle& particle,
                      float& size) const;
    void CheckConsistency();
};

// Degrees per second.
struct RotationModule : ParticleSystemModule {
    MinMaxCurve curve;

    void Update(ParticleSystemParticles& particles, size_t first, size_t last) const;
};

struct RotationBySpeedModule : ParticleSystemModule, SpeedRange {
    MinMaxCurve curve;

    void Update(const ParticleSystemReadOnlyState& readOnlyState, ParticleSystemParticles& particles, size_t first,
                size_t last) const;
    void CheckConsistency();
};

// Particles of this game pass through everything; files may still say that they don't.
struct CollisionModule : ParticleSystemModule {};

}   // namespace ZRP
