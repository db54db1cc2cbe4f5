#include "game/zparticle/data/Particles.h"

#include <algorithm>

namespace ZRP {

template <class F> void ParticleSystemParticles::eachChannel(F f) {
    f(position);
    f(velocity);
    f(animatedVelocity);
    f(rotation);
    f(size);
    f(color);
    f(randomSeed);
    f(lifetime);
    f(startLifetime);
    if (usesRotationalSpeed) f(rotationalSpeed);
    for (int i = 0; i < numEmitAccumulators; ++i) f(emitAccumulator[i]);
}

void ParticleSystemParticles::array_resize(size_t count) {
    if (count != array_size()) eachChannel([count](auto& channel) { channel.resize(count); });
}

void ParticleSystemParticles::element_assign(size_t to, size_t from) {
    eachChannel([=](auto& channel) { channel[to] = channel[from]; });
}

void ParticleSystemParticles::element_swap(size_t a, size_t b) {
    eachChannel([=](auto& channel) { std::swap(channel[a], channel[b]); });
}

void ParticleSystemParticles::array_merge(ParticleSystemParticles& source) {
    if (source.empty()) return;
    const size_t at = array_size();
    const size_t count = std::min(source.array_size(), kMostParticles - std::min<size_t>(at, kMostParticles));
    array_resize(at + count);
    // A channel that only one side has stays zero.
    const auto take = [=](auto& to, const auto& from) {
        if (from.size() >= count && to.size() == at + count) std::copy_n(from.begin(), count, to.begin() + long(at));
    };
    take(position, source.position);
    take(velocity, source.velocity);
    take(animatedVelocity, source.animatedVelocity);
    take(rotation, source.rotation);
    take(size, source.size);
    take(color, source.color);
    take(randomSeed, source.randomSeed);
    take(lifetime, source.lifetime);
    take(startLifetime, source.startLifetime);
    if (usesRotationalSpeed && source.usesRotationalSpeed) take(rotationalSpeed, source.rotationalSpeed);
    for (int i = 0; i < std::min(numEmitAccumulators, source.numEmitAccumulators); ++i)
        take(emitAccumulator[i], source.emitAccumulator[i]);
    source.array_resize(0);
}

void ParticleSystemParticles::SetUsesRotationalSpeed() {
    if (usesRotationalSpeed) return;
    usesRotationalSpeed = true;
    rotationalSpeed.assign(array_size(), 0);
}

void ParticleSystemParticles::SetUsesEmitAccumulator(int count) {
    count = std::min(count, kMostAccumulators);
    for (int i = numEmitAccumulators; i < count; ++i) emitAccumulator[i].assign(array_size(), 0);
    numEmitAccumulators = count;
}

}   // namespace ZRP
