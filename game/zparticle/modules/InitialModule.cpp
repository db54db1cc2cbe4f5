/*
 * Fills in new particles and begins a step for those that live. Start reads the start curves at
 * one time for the whole batch, mixes in what a parent particle hands down, and leaves a place and
 * a bare direction for ShapeModule::Start to build on. Update has to run before the modules that
 * add to animatedVelocity and rotationalSpeed, since it sets both back to zero.
 */
#include "game/zparticle/modules/InitialModule.h"

namespace ZRP {

void InitialModule::AwakeFromLoad(const ParticleSystemReadOnlyState& readOnlyState) {
    random.SetSeed(readOnlyState.randomSeed ? readOnlyState.randomSeed : GetGlobalRandomSeed());
}

void InitialModule::Start(const ParticleSystemReadOnlyState& readOnlyState, ParticleSystemParticles& particles,
                          const engine::Mat4& emitMatrix, size_t first, float time) {
    constexpr float kLongestLife = 1e6f;
    const SubEmitterInheritValues& parent = inheritedParams;
    // An infinite duration means that no time was handed down, so the system's own place in its
    // cycle counts.
    const float t = parent.duration == kInfinity ? time / readOnlyState.CycleLength() : parent.duration;
    const float scale = readOnlyState.GetRenderScale();
    const Vec3 place = emitMatrix.transformPoint(Vec3()), direction = emitMatrix.transformDirection({0, 0, 1});

    for (size_t i = first; i < particles.array_size(); ++i) {
        // One draw serves lifetime, size, rotation and colour, so these vary together instead of
        // each on its own.
        const uint32_t draw = random.Get();
        const float chance = Rand::ToFloat(draw);
        const float life = parent.lifetime * within(startLifetime.Evaluate(t, chance), 0, kLongestLife);
        particles.position[i] = place;
        particles.velocity[i] = direction;
        particles.animatedVelocity[i] = {};
        // Clamped once more, as the parent's factor can lift the value over the limit again.
        particles.lifetime[i] = particles.startLifetime[i] = std::min(life, kLongestLife);
        particles.size[i] = parent.size * positive(startSize.Evaluate(t, chance)) * scale;
        particles.rotation[i] = parent.rotation + startRotation.Evaluate(t, chance);
        particles.color[i] = Multiply(startColor.Evaluate(t, Rand::ToByte(draw)), parent.color);
        particles.randomSeed[i] = random.Get();
        if (particles.usesRotationalSpeed) particles.rotationalSpeed[i] = 0;
        for (int k = 0; k < particles.numEmitAccumulators; ++k) particles.emitAccumulator[k][i] = 0;
    }
}

void InitialModule::Update(const ParticleSystemReadOnlyState& readOnlyState, const ParticleSystemState& state,
                           ParticleSystemParticles& particles, size_t first, size_t last, float dt) const {
    const Vec3 pull = GetGravity(readOnlyState, state) * dt;
    // A pull shorter than about 0.0001 is left out, which also spares the loop when there is no
    // gravity.
    if (pull.lengthSquared() >= 9.999999e-9f)
        for (size_t i = first; i < last; ++i) particles.velocity[i] += pull;
    std::fill(particles.animatedVelocity.begin() + long(first), particles.animatedVelocity.begin() + long(last),
              Vec3());
    if (particles.usesRotationalSpeed)
        std::fill(particles.rotationalSpeed.begin() + long(first), particles.rotationalSpeed.begin() + long(last), 0.f);
}

Vec3 InitialModule::GetGravity(const ParticleSystemReadOnlyState& readOnlyState,
                               const ParticleSystemState& state) const {
    const Vec3 pull(0, -9.8f * gravityModifier * readOnlyState.GetRenderScale(), 0);
    if (pull.y == 0) return {};
    // Particles that move with the node keep their velocity in its space, so the world's down has
    // to be turned into that space.
    return readOnlyState.moveWithTransform ? state.worldToLocal.transformDirection(pull) : pull;
}

void InitialModule::CheckConsistency() {
    startLifetime.scalar = within(startLifetime.scalar, 0.05f, 100000);
    startLifetime.BuildCurves();
    startSize.scalar = positive(startSize.scalar);
    startSize.BuildCurves();
    maxNumParticles = std::max(maxNumParticles, 0);
}

}   // namespace ZRP
