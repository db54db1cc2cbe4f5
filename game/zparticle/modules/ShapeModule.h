#pragma once

#include "game/zparticle/modules/Module.h"

namespace ZRP {

enum class ParticleSystemShapeType {
    Sphere,
    SphereShell,
    Hemisphere,
    HemisphereShell,
    Cone,   // from its base
    Box,
    None,
    ConeShell,   // from the rim of its base
    ConeVolume,
    ConeVolumeShell,
    Circle,   // the only one that lies in the plane of the screen
};

// Where around the emitter particles are born, and which way they go.
struct ShapeModule : ParticleSystemModule {
    ShapeModule() { enabled = true; }

    int type = int(ParticleSystemShapeType::Cone);
    float radius = 1;
    float radiusThickness = 1;   // 1: the whole shape, 0: only its rim or surface
    float angle = 25;            // of the cones, degrees from their axis
    float length = 5;            // of the cones with a volume
    float arc = 360;
    bool burstSpread = false;   // on the circle: particles of one emission keep equal distances
    float spreadSpaceThickness = 1;
    float boxX = 1, boxY = 1, boxZ = 1;
    bool randomDirection = false;

    Rand random;

    void AwakeFromLoad(const ParticleSystemReadOnlyState& readOnlyState);
    // For particles that stand at the emitter and have a direction.
    void Start(const ParticleSystemState& state, ParticleSystemParticles& particles, const engine::Mat4& emitMatrix,
               size_t first);
    void CheckConsistency();

private:
    template <class Shape>
    void Place(const ParticleSystemState& state, ParticleSystemParticles& particles, const engine::Mat4& emitMatrix,
               size_t first, Shape shape);
    Vec3 RandomUnit();
};

}   // namespace ZRP
