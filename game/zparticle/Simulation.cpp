// How particles are born, live and die.
#include "engine/app/Stage.h"
#include "game/zparticle/ZParticleSystem.h"
#include "game/zparticle/data/Transform.h"

#include <cmath>
#include <span>
#include <utility>

namespace ZRP {

namespace {

constexpr float kLongestStep = 0.03f;   // seconds; longer frames take several
constexpr int kMostSteps = 128;         // in a frame: an effect may be fast, but not hold up the game
constexpr uint32_t kSpeedSeed = 2527743459;

}   // namespace

// --- A frame ---

void ZParticleSystem::RefreshTransform() {
    _state.localToWorld = Transform::GetLocalToWorldMatrixNoScale(this);
    _state.worldToLocal = _state.localToWorld.inverse();
    _state.emitterScale = Transform::GetWorldScaleLossy(this) * settings.system.GetRenderScale();
}

void ZParticleSystem::Update0(float dt) {
    const Vec3 before = _state.localToWorld.transformPoint(Vec3());
    RefreshTransform();
    if (dt > 1e-4f && _state.playing) {
        const Vec3 way = _state.localToWorld.transformPoint(Vec3()) - before;
        const bool moves = std::exchange(_state.isPlaced, true) && !settings.system.moveWithTransform;
        _state.emitterVelocity = moves ? way / dt : Vec3();
    }
    AddStagingBuffer();
    if (settings.rotation.enabled || settings.rotationBySpeed.enabled) {
        _particles.SetUsesRotationalSpeed();
        _staging.SetUsesRotationalSpeed();
    }
    SetupSubEmitters();
}

void ZParticleSystem::Update1(float dt) {
    const float scaled = std::min(positive(settings.system.speed) * dt, kMostSteps * kLongestStep);
    const float step = scaled <= kLongestStep ? scaled : scaled / std::ceil(scaled / kLongestStep);
    if (!(step >= 1e-5f) || !_state.playing) return;
    _state.accumulatedTime += scaled;

    // Also after the end of the cycle: a trail goes on while its emitter moves.
    if (settings.emission.data.type != ParticleSystemEmissionData::kByTime) {
        const float t = settings.system.TimeInCycle(_state.accumulatedTime + _state.elapsedInCycle);
        StartParticles(EmitFromModules(_state.elapsedInCycle, t, scaled), t, scaled, 0);
    }
    Update1Incremental(step);
}

void ZParticleSystem::Update1Incremental(float step) {
    if (_state.delayRemaining > 0) {
        const float left = _state.delayRemaining - _state.accumulatedTime;
        _state.accumulatedTime = positive(-left);
        _state.delayRemaining = positive(left);
    }
    const int count = int(std::min(_state.accumulatedTime / step, float(kMostSteps)));
    for (int later = count - 1; later >= 0; --later) {
        const float t0 = _state.elapsedInCycle;
        _state.Tick(settings.system, step);
        const float t1 = _state.elapsedInCycle;
        if (!settings.system.looping && t1 >= settings.system.CycleLength()) _state.stopEmitting = true;
        UpdateModulesIncremental(_particles, 0, step);
        if (settings.emission.data.type == ParticleSystemEmissionData::kByTime && !_state.stopEmitting)
            StartParticles(EmitFromModules(t0, t1, step), t1, step, later);
        _state.accumulatedTime = positive(_state.accumulatedTime - step);
        AddStagingBuffer();
    }
}

void ZParticleSystem::Update2() {
    _state.ClearSubEmitterCommandBuffer();
    AddStagingBuffer();
}

// --- Birth ---

EmissionModule::Amount ZParticleSystem::EmitFromModules(float t0, float t1, float dt) {
    if (!settings.emission.enabled || isSubEmitter()) return {};
    return EmissionModule::Emit(settings.system.GetRenderScale(), _state.emissionState, settings.emission.data,
                                _state.emitterVelocity, t0, t1, dt, settings.system.CycleLength());
}

size_t ZParticleSystem::MakeRoom(ParticleSystemParticles& particles, int count) const {
    const size_t size = particles.array_size();
    particles.array_resize(std::min(size + size_t(count), settings.initial.MaxCount()));
    return std::min(size, particles.array_size());
}

void ZParticleSystem::StartParticles(Amount amount, float t, float dt, int frameOffset) {
    if (amount.all <= 0) return;
    const size_t first = MakeRoom(_particles, amount.all);
    StartModules(_particles, _state.emissionState, _state.emitterVelocity,
                 settings.system.moveWithTransform ? Mat4() : _state.localToWorld, first, dt, t, amount.continuous,
                 frameOffset);
}

void ZParticleSystem::StartModules(ParticleSystemParticles& particles, const ParticleSystemEmissionState& carry,
                                   Vec3 emitterVelocity, const Mat4& matrix, size_t first, float dt, float t,
                                   int continuous, int frameOffset) {
    size_t count = particles.array_size();
    if (first >= count) return;
    settings.initial.Start(settings.system, particles, matrix, first, t);
    if (settings.shape.enabled) settings.shape.Start(_state, particles, matrix, first);

    const Vec3 inherited = emitterVelocity * settings.initial.inheritVelocity;
    const float scale = settings.system.GetRenderScale(), time = t / settings.system.CycleLength();
    for (size_t i = first; i < count; ++i) {
        const float random = Rand(particles.randomSeed[i] + kSpeedSeed).GetFloat();
        const float speed = settings.initial.startSpeed.Evaluate(time, random) * scale;
        particles.velocity[i] = particles.velocity[i] * speed + inherited;
    }

    // Each one has lived for a part of the step already, and began where the emitter was then.
    for (size_t i = first; i < count;) {
        const int order = int(i - first);
        const float part =
            order < continuous ? within((carry.emitRemainder + float(order)) * carry.emitFractionStep, 0, 1) : 0;
        const float lived = part * dt;
        UpdateModulesPreSimulationIncremental(particles, i, i + 1, lived);
        particles.position[i] -= emitterVelocity * ((part + float(frameOffset)) * dt);
        particles.lifetime[i] -= lived;
        if (particles.lifetime[i] < 0) {
            KillParticle(particles, i, count);
            continue;
        }
        particles.position[i] += (particles.velocity[i] + particles.animatedVelocity[i]) * lived;
        if (particles.usesRotationalSpeed) particles.rotation[i] += particles.rotationalSpeed[i] * lived;
        UpdateSubEmitters(particles, i, i + 1, lived);
        ++i;
    }
    particles.array_resize(count);
}

// --- Life ---

void ZParticleSystem::UpdateModulesIncremental(ParticleSystemParticles& particles, size_t first, float dt) {
    UpdateModulesPreSimulationIncremental(particles, first, particles.array_size(), dt);
    SimulateParticles(particles, first, dt);
    UpdateSubEmitters(particles, first, particles.array_size(), dt);
}

void ZParticleSystem::UpdateModulesPreSimulationIncremental(ParticleSystemParticles& particles, size_t first,
                                                            size_t last, float dt) {
    ParticleSystemModules& s = settings;
    s.initial.Update(s.system, _state, particles, first, last, dt);
    if (s.rotation.enabled) s.rotation.Update(particles, first, last);
    if (s.velocity.enabled) s.velocity.Update(s.system, _state, particles, first, last);
    if (s.force.enabled) s.force.Update(s.system, _state, particles, first, last, dt);
    if (s.clampVelocity.enabled) s.clampVelocity.Update(s.system, _state, particles, first, last, dt);
    if (s.rotationBySpeed.enabled) s.rotationBySpeed.Update(s.system, particles, first, last);
}

void ZParticleSystem::SimulateParticles(ParticleSystemParticles& particles, size_t first, float dt) {
    size_t count = particles.array_size();
    int dead = 0;
    for (float& lifetime : std::span(particles.lifetime).subspan(first)) {
        lifetime -= dt;
        dead += lifetime < 0;
    }
    for (size_t i = first; dead > 0; --dead) {
        const float* lifetimes = particles.lifetime.data();
        while (!(lifetimes[i] < 0)) ++i;
        KillParticle(particles, i, count);   // another one stands there now, perhaps dead too
    }
    particles.array_resize(count);
    if (!count) return;

    // As plain numbers, four or eight at a time.
    float* position = &particles.position.data()->x;
    const float *velocity = &particles.velocity.data()->x, *animated = &particles.animatedVelocity.data()->x;
    for (size_t i = 3 * first; i < 3 * count; ++i) position[i] += (velocity[i] + animated[i]) * dt;
    if (particles.usesRotationalSpeed)
        for (size_t i = first; i < count; ++i) particles.rotation[i] += particles.rotationalSpeed[i] * dt;
}

void ZParticleSystem::KillParticle(ParticleSystemParticles& particles, size_t i, size_t& count) {
    for (const ParticleSystemSubEmitterData& entry : _state.subEmitters[kSubEmitterDeath]) {
        ParticleSystemEmissionState carry{0, 0};
        RecordEmit(carry, entry, particles, i, 0, 1e-4f);
    }
    particles.element_assign(i, --count);
}

}   // namespace ZRP
