#include "game/zparticle/data/SystemState.h"

#include "engine/app/Stage.h"
#include "game/zparticle/data/Numbers.h"
#include "game/zparticle/data/Rand.h"

#include <cmath>

namespace ZRP {

namespace {

constexpr uint32_t kFirstSeed = 4919;
uint32_t randomSeed = kFirstSeed;

}   // namespace

uint32_t GetGlobalRandomSeed() {
    return ++randomSeed;
}

void ResetGlobalRandomSeed() {
    randomSeed = kFirstSeed;
}

void ParticleSystemReadOnlyState::CheckConsistency() {
    lengthInSec = within(lengthInSec, 0.1f, 100000);
    startDelay = positive(startDelay);
    speed = positive(speed);
}

float ParticleSystemReadOnlyState::GetRenderScale() const {
    return renderScale * engine::stage().getContentScaleFactor();
}

float ParticleSystemReadOnlyState::TimeInCycle(float seconds) const {
    return looping ? std::fmod(seconds, CycleLength()) : std::min(seconds, CycleLength());
}

void ParticleSystemState::Tick(const ParticleSystemReadOnlyState& readOnlyState, float dt) {
    const float length = readOnlyState.CycleLength();
    elapsedInCycle += dt;
    if (elapsedInCycle <= length) return;
    if (readOnlyState.looping) {
        elapsedInCycle = std::fmod(elapsedInCycle, length);
        ++numLoops;
    } else {
        elapsedInCycle = length;
    }
}

void ParticleSystemState::ClearSubEmitterCommandBuffer() {
    for (auto& table : subEmitters) table.clear();
}

}   // namespace ZRP
