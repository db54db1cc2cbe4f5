/*
 * Changes the velocities of particles over a step by drift, force, speed limits and drag. Drift
 * goes to animatedVelocity, which InitialModule::Update clears, while forces add to velocity and
 * stay. ClampVelocityModule judges the sum of both but writes only velocity, so it has to come
 * after the other two if their share is to be limited. Curves are read by age, with random numbers
 * from the particle's seed, except for forces that are randomized per frame.
 */
#include "game/zparticle/modules/MotionModules.h"

#include "game/zparticle/data/Transform.h"

#include <cmath>

namespace ZRP {

namespace {

using Mode = ParticleSystemCurveEvalMode;

constexpr uint32_t kVelocitySeed = -520366028u, kForceSeed = 306581307, kLimitSeed = 322376503, kDragSeed = 1395069491;

// Drawn in the order x, y, z, since the same seed must give each axis the same number in every
// step.
Vec3 threeFloats(Rand& random) {
    const float x = random.GetFloat(), y = random.GetFloat();
    return {x, y, random.GetFloat()};
}

// Adds what the curves say to one channel of the particles.
void add(const AxisCurves& curves, uint32_t seedOffset, const ParticleSystemReadOnlyState& readOnlyState,
         const ParticleSystemState& state, const ParticleSystemParticles& particles, std::vector<Vec3>& channel,
         size_t first, size_t last, float factor) {
    // The curves may be in another space than the particles; only then is each value turned.
    Mat4 turn;
    const bool turns =
        GetTransformationMatrix(turn, !readOnlyState.moveWithTransform, curves.inWorldSpace, state.localToWorld);
    factor *= readOnlyState.GetRenderScale();
    RunInMode(EvalModeOf({&curves.x, &curves.y, &curves.z}), [&]<Mode mode>() {
        for (size_t i = first; i < last; ++i) {
            // Seeded anew for each particle, so its numbers depend neither on its index nor on how
            // many others there are.
            Rand random(particles.randomSeed[i] + seedOffset);
            const Vec3 r = threeFloats(random);
            const float t = particles.Age(i);
            const Vec3 v = Vec3(EvaluateTpl<mode>(curves.x, t, r.x), EvaluateTpl<mode>(curves.y, t, r.y),
                                EvaluateTpl<mode>(curves.z, t, r.z)) *
                           factor;
            channel[i] += turns ? turn.transformDirection(v) : v;
        }
    });
}

// A direction with a new length. What stands still has none.
Vec3 withLength(Vec3 v, float length, float newLength) {
    // A speed of 2^-23 or less counts as standing still, which keeps the division from blowing up.
    return length > 0x1p-23f ? v * (newLength / length) : Vec3();
}

}   // namespace

void VelocityModule::Update(const ParticleSystemReadOnlyState& readOnlyState, const ParticleSystemState& state,
                            ParticleSystemParticles& particles, size_t first, size_t last) const {
    // The factor is 1 and not dt: this is a speed that holds during the step, not a change of
    // speed.
    add(*this, kVelocitySeed, readOnlyState, state, particles, particles.animatedVelocity, first, last, 1);
}

// Not const, as the shaking variant draws from the module's own generator.
void ForceModule::Update(const ParticleSystemReadOnlyState& readOnlyState, const ParticleSystemState& state,
                         ParticleSystemParticles& particles, size_t first, size_t last, float dt) {
    // With dt as the factor, a force of 60 adds 1 to the velocity in a step of 1/60 s at scale 1.
    if (!randomizePerFrame)
        return add(*this, kForceSeed, readOnlyState, state, particles, particles.velocity, first, last, dt);

    Mat4 turn;
    GetTransformationMatrix(turn, !readOnlyState.moveWithTransform, inWorldSpace, state.localToWorld);
    const float factor = dt * readOnlyState.GetRenderScale();
    for (size_t i = first; i < last; ++i) {
        // One sequence runs through all particles and steps, so each gets new numbers every time,
        // and they depend on the order and count of the particles.
        const Vec3 r = threeFloats(random);
        const float t = particles.Age(i);
        const Vec3 force(x.Evaluate(t, r.x), y.Evaluate(t, r.y), z.Evaluate(t, r.z));
        particles.velocity[i] += turn.transformDirection(force * factor);
    }
}

void ClampVelocityModule::Update(const ParticleSystemReadOnlyState& readOnlyState, const ParticleSystemState& state,
                                 ParticleSystemParticles& particles, size_t first, size_t last, float dt) const {
    if (dampen > 0) {
        // The power makes the loss independent of the step's length. With dampen 0.5, a step of
        // 1/30 s takes 0.5 of the excess; two steps of 1/60 s take about 0.293 each and leave the
        // same half. The cap at 1 keeps the base from going negative, where the power would not be
        // a number.
        const float share = 1 - std::pow(1 - std::min(dampen, 1.f), dt * 30);
        if (separateAxis)
            LimitAxes(readOnlyState, state, particles, first, last, share);
        else
            LimitSpeed(readOnlyState.GetRenderScale(), particles, first, last, share);
    }
    // Drag acts on what the limits have left of the speed.
    if (drag.scalar != 0) Drag(particles, first, last, dt);
}

// Turns the whole velocity into the space of the limits, brings each axis toward its own limit,
// and turns the result back.
void ClampVelocityModule::LimitAxes(const ParticleSystemReadOnlyState& readOnlyState, const ParticleSystemState& state,
                                    ParticleSystemParticles& particles, size_t first, size_t last, float share) const {
    Mat4 turn, back;
    GetTransformationMatrices(turn, back, !readOnlyState.moveWithTransform, inWorldSpace, state.localToWorld);
    const float scale = readOnlyState.GetRenderScale();
    // The x axis decides for all three, unless one wants its keys.
    Mode mode = EvalModeOf({&x});
    if (mode != Mode::AllConstant && !(y.isOptimized && z.isOptimized)) mode = Mode::KeyedCurves;
    RunInMode(mode, [&]<Mode m>() {
        for (size_t i = first; i < last; ++i) {
            Rand random(particles.randomSeed[i] + kLimitSeed);
            const Vec3 r = threeFloats(random);
            const float t = particles.Age(i);
            const auto limited = [&](float v, const MinMaxCurve& curve, float chance) {
                const float limit = scale * EvaluateTpl<m>(curve, t, chance), fast = std::abs(v);
                // With a limit of 10 and a share of 0.5, 30 along an axis becomes 20; copysign
                // keeps the way it goes.
                return fast > limit ? std::copysign(limit * share + (1 - share) * fast, v) : v;
            };
            const Vec3 drift = particles.animatedVelocity[i];
            const Vec3 v = turn.transformDirection(particles.velocity[i] + drift);
            const Vec3 slower(limited(v.x, x, r.x), limited(v.y, y, r.y), limited(v.z, z, r.z));
            // velocity holds only the particle's own part. With the drift left in, it would count
            // twice in the sum.
            particles.velocity[i] = back.transformDirection(slower) - drift;
        }
    });
}

// One limit for the length of the velocity, so its direction stays. Particles under the limit are
// not written at all.
void ClampVelocityModule::LimitSpeed(float scale, ParticleSystemParticles& particles, size_t first, size_t last,
                                     float share) const {
    RunInMode(EvalModeOf({&magnitude}), [&]<Mode mode>() {
        for (size_t i = first; i < last; ++i) {
            Rand random(particles.randomSeed[i] + kLimitSeed);
            const Vec3 v = particles.velocity[i] + particles.animatedVelocity[i];
            const float limit = scale * EvaluateTpl<mode>(magnitude, particles.Age(i), random.GetFloat());
            const float speed = v.length();
            if (speed > limit)
                particles.velocity[i] =
                    withLength(v, speed, limit * share + (1 - share) * speed) - particles.animatedVelocity[i];
        }
    });
}

// Takes an amount off the speed, not a share of it: a drag of 3 over 0.1 s takes 0.3, however fast
// the particle is, unless the speed is multiplied in.
void ClampVelocityModule::Drag(ParticleSystemParticles& particles, size_t first, size_t last, float dt) const {
    RunInMode(EvalModeOf({&drag}), [&]<Mode mode>() {
        for (size_t i = first; i < last; ++i) {
            Rand random(particles.randomSeed[i] + kDragSeed);
            const Vec3 v = particles.velocity[i] + particles.animatedVelocity[i];
            const float speed = v.length(), half = particles.size[i] / 2;
            float loss = EvaluateTpl<mode>(drag, particles.Age(i), random.GetFloat()) * dt;
            // The area of a disc as wide as the particle: size 2 gives about 3.14. This is the
            // stored size, which the size modules don't change.
            if (multiplyDragByParticleSize) loss *= half * half * engine::kPi;
            if (multiplyDragByParticleVelocity) loss *= speed * speed;
            // The speed stops at zero, so drag can't turn a particle around.
            particles.velocity[i] = withLength(v, speed, positive(speed - loss)) - particles.animatedVelocity[i];
        }
    });
}

void ClampVelocityModule::CheckConsistency() {
    dampen = within(dampen, 0, 1);
    for (MinMaxCurve* limit : {&x, &y, &z, &magnitude}) {
        // Limits are compared with the amount of a speed, which is never below zero, so they
        // mustn't be either.
        limit->scalar = positive(limit->scalar);
        limit->BuildCurves();
    }
    drag.scalar = within(drag.scalar, 0, 100000);
    drag.BuildCurves();
}

}   // namespace ZRP
