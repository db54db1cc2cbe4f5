#pragma once

#include "game/zparticle/modules/InitialModule.h"

namespace ZRP {

struct ParticleSystemEmissionData {
    static constexpr int kMostBursts = 4;
    enum Type { kByTime, kByDistance };

    int type = kByTime;
    MinMaxCurve rate;   // particles per second or per point, over the cycle
    float burstTimes[kMostBursts] = {};
    uint16_t burstCounts[kMostBursts] = {30, 30, 30, 30};
    uint8_t burstCount = 0;
};

// How many particles are born, and when: a steady stream, by time or by the way the emitter went, and bursts within the
// cycle.
struct EmissionModule : ParticleSystemModule {
    EmissionModule() { enabled = true; }

    struct Amount {
        int all = 0;
        int continuous = 0;   // the first ones, spread over the step; the rest comes at once
    };

    // What the time from t0 to t1 of a cycle brings; t1 is the smaller one when the cycle began anew. A burst belongs
    // to the step that holds its time, and to no other.
    static Amount Emit(float renderScale, ParticleSystemEmissionState& carry, const ParticleSystemEmissionData& data,
                       Vec3 velocity, float t0, float t1, float dt, float length);

    void CheckConsistency();

    ParticleSystemEmissionData data;
};

// On a child system: it is born of the particles of its parent, while they live or when they die.
struct SubEmitterModule : ParticleSystemModule {
    int subEmitterType = kSubEmitterBirth;
    // From the particle that each one is born of.
    bool inheritColor = false, inheritSize = false, inheritRotation = false;
    bool inheritLifetime = false, inheritDuration = false;
};

// Particles that are to be born at a place in the world, ahead in the direction of the velocity.
struct SubEmitterEmitCommand {
    ParticleSystemEmissionState carry;
    Vec3 position, velocity;
    SubEmitterInheritValues inherited;
    EmissionModule::Amount amount;
    float deltaTime = 0;      // the step in which they are born
    float emitTime = 0;       // in the cycle of the system that bears them
    float simulateTime = 0;   // for which they have lived already; whole frames count
};

enum class ParticleSystemEmitMode {
    Main,      // among those that live
    Staging,   // they join those at the next step
};

}   // namespace ZRP
