#pragma once

#include "engine/math/Mat4.h"
#include "game/zparticle/data/Particles.h"

#include <vector>

namespace ZRP {

class ZParticleSystem;

// How a system runs, as its file says.
struct ParticleSystemReadOnlyState {
    float lengthInSec = 5;   // of a cycle
    float startDelay = 0;
    float speed = 1;
    uint32_t randomSeed = 0;   // 0: a new one each time
    bool looping = true;
    bool prewarm = false;   // playing doesn't wait for the start delay
    int scalingMode = 0;    // 0 particles grow with the node and all above it, 1 only with the node, 2 never
    bool playOnAwake = true;
    bool moveWithTransform = true;   // particles live in the node's space, else in the world
    float renderScale = 1;           // the renderer's

    void CheckConsistency();
    float GetRenderScale() const;
    float CycleLength() const { return lengthInSec > 0 ? lengthInSec : 0.1f; }   // safe to divide by
    // So long after its first cycle began. A loop is in a later one by then, anything else at the end.
    float TimeInCycle(float seconds) const;
};

// What is left over from one emission to the next.
struct ParticleSystemEmissionState {
    float emitFractionStep = 1;   // the time between two particles, as a part of the step
    float emitRemainder = 0;      // part of a particle, 0 to 1
};

// A child system that is born of this one's particles. Good for the frame in which it was filed.
struct ParticleSystemSubEmitterData {
    ZParticleSystem* emitter;
    float startDelay;
    float duration;
};

enum ParticleSystemSubType { kSubEmitterBirth, kSubEmitterCollision, kSubEmitterDeath, kSubEmitterTypes };

// Where a system stands.
struct ParticleSystemState {
    float accumulatedTime = 0;   // not simulated yet
    float delayRemaining = 0;
    bool playing = false;
    bool stopEmitting = false;   // over when the last particle has gone
    int numLoops = 0;
    engine::Mat4 localToWorld;   // without scale
    engine::Mat4 worldToLocal;
    bool isPlaced = false;   // it was there in the frame before, so that its way since then counts
    Vec3 emitterVelocity;
    Vec3 emitterScale{1, 1, 1};
    float elapsedInCycle = 0;
    std::vector<ParticleSystemSubEmitterData> subEmitters[kSubEmitterTypes];
    ParticleSystemEmissionState emissionState;

    void Tick(const ParticleSystemReadOnlyState& readOnlyState, float dt);
    void ClearSubEmitterCommandBuffer();
};

}   // namespace ZRP
