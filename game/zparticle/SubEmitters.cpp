// How systems are born of the particles of their parent.
#include "engine/app/Stage.h"
#include "game/zparticle/ZParticleSystem.h"

#include <cmath>

namespace ZRP {

bool ZParticleSystem::isSubEmitter() const {
    const SubEmitterModule& module = settings.subEmitter;
    return module.enabled && module.subEmitterType >= 0 && module.subEmitterType < kSubEmitterTypes &&
           dynamic_cast<ZParticleSystem*>(getParent());
}

// Anew in each frame, so children may come, go, hide and change at any time.
void ZParticleSystem::SetupSubEmitters() {
    _state.ClearSubEmitterCommandBuffer();
    eachSystemBelow([this](ZParticleSystem* child) {
        if (!child->isVisible() || !child->isSubEmitter()) return;
        const int type = child->settings.subEmitter.subEmitterType;
        auto& table = _state.subEmitters[type];
        const ParticleSystemReadOnlyState& system = child->settings.system;
        // Parents remember what is still to be born for two children only.
        if (type != kSubEmitterBirth || table.size() < ParticleSystemParticles::kMostAccumulators)
            table.push_back({child, positive(system.startDelay),
                             system.looping ? std::numeric_limits<float>::max() : system.CycleLength()});
        child->_state.stopEmitting = true;
    });
    const int births = int(_state.subEmitters[kSubEmitterBirth].size());
    if (!births) return;
    _particles.SetUsesEmitAccumulator(births);
    _staging.SetUsesEmitAccumulator(births);
}

void ZParticleSystem::UpdateSubEmitters(ParticleSystemParticles& particles, size_t first, size_t last, float dt) {
    const auto& entries = _state.subEmitters[kSubEmitterBirth];
    for (size_t k = 0; k < entries.size() && int(k) < particles.numEmitAccumulators; ++k) {
        const ParticleSystemSubEmitterData& entry = entries[k];
        for (size_t i = first; i < last; ++i) {
            const float now = particles.startLifetime[i] - particles.lifetime[i] - entry.startDelay;
            const float before = std::max(now - dt, 0.f);   // the delay may have ended within the step
            if (now < 0 || before >= entry.duration) continue;
            ParticleSystemEmissionState carry{0, particles.emitAccumulator[k][i]};
            RecordEmit(carry, entry, particles, i, before, std::min(now, dt));
            particles.emitAccumulator[k][i] = carry.emitRemainder;
        }
    }
}

void ZParticleSystem::RecordEmit(ParticleSystemEmissionState& carry, const ParticleSystemSubEmitterData& entry,
                                 const ParticleSystemParticles& particles, size_t i, float t, float dt) {
    Vec3 position = particles.position[i], velocity = particles.velocity[i] + particles.animatedVelocity[i];
    if (settings.system.moveWithTransform) {
        position = _state.localToWorld.transformPoint(position);
        velocity = _state.localToWorld.transformDirection(velocity);
    }
    const ParticleSystemModules& child = entry.emitter->settings;
    const Amount amount = EmissionModule::Emit(settings.system.GetRenderScale(), carry, child.emission.data, velocity,
                                               child.system.TimeInCycle(t), child.system.TimeInCycle(t + dt), dt,
                                               child.system.CycleLength());
    if (amount.all <= 0) return;
    const SubEmitterInheritValues inherited = InheritFrom(particles, i, child.subEmitter, t);
    if (!entry.emitter->IsPlaying()) entry.emitter->SetupSubEmitters();   // it rested while all others got ready
    entry.emitter->Emit({carry, position, velocity, inherited, amount, dt, t}, ParticleSystemEmitMode::Staging);
}

SubEmitterInheritValues ZParticleSystem::InheritFrom(const ParticleSystemParticles& particles, size_t i,
                                                     const SubEmitterModule& child, float t) const {
    SubEmitterInheritValues values;
    const ParticleSystemReadOnlyState& system = settings.system;
    ParticleSystemParticle parent;
    parent.color = particles.color[i];
    parent.size = system.GetRenderScale() != 0 ? particles.size[i] / system.GetRenderScale() : 0;
    parent.rotation = particles.rotation[i];
    parent.randomSeed = particles.randomSeed[i];
    parent.lifetime = particles.lifetime[i];
    parent.startLifetime = particles.startLifetime[i];

    if (child.inheritColor) {
        values.color = parent.color;
        if (settings.color.enabled) settings.color.UpdateSingle(parent, values.color);
        if (settings.colorBySpeed.enabled) settings.colorBySpeed.UpdateSingle(system, parent, values.color);
    }
    if (child.inheritSize) {
        values.size = parent.size;
        if (settings.size.enabled) settings.size.UpdateSingle(parent, values.size);
        if (settings.sizeBySpeed.enabled) settings.sizeBySpeed.UpdateSingle(system, parent, values.size);
    }
    if (child.inheritRotation) values.rotation = parent.rotation;
    if (child.inheritLifetime) values.lifetime = parent.lifetime;   // below 0 of a dead one: none is born
    if (child.inheritDuration) values.duration = t;
    return values;
}

void ZParticleSystem::Emit(const SubEmitterEmitCommand& command, ParticleSystemEmitMode mode) {
    if (command.amount.all <= 0) return;
    if (!_state.playing) {
        RefreshTransform();   // it may have moved while it rested
        KeepUpdating();
    }

    Vec3 velocity = command.velocity;
    const Vec3 direction = velocity.normalized();
    Matrix3x3f ahead;
    LookRotationToMatrix(direction, Vec3(0, 0, 1).lerp({0, 1, 0}, std::abs(direction.z)), ahead);
    Mat4 matrix = Mat4::translation(command.position) * ahead.ToMatrix4();
    if (settings.system.moveWithTransform) {
        matrix = _state.worldToLocal * matrix;
        velocity = _state.worldToLocal.transformDirection(velocity);
    }
    const float t = settings.system.TimeInCycle(command.emitTime);

    ParticleSystemParticles& particles = mode == ParticleSystemEmitMode::Staging ? _staging : _particles;
    const size_t first = MakeRoom(particles, command.amount.all);
    settings.initial.inheritedParams = command.inherited;
    StartModules(particles, command.carry, velocity, matrix, first, command.deltaTime, t, command.amount.continuous, 0);
    settings.initial.inheritedParams = {};

    const float frame = engine::stage().getDelta();
    if (frame <= 1e-4f) return;
    for (float left = command.simulateTime; left >= frame; left -= frame)
        UpdateModulesIncremental(particles, first, frame);
}

}   // namespace ZRP
