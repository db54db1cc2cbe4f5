#pragma once

#include "engine/math/Color.h"
#include "engine/math/Vec.h"

#include <cstddef>
#include <cstdint>
#include <vector>

namespace ZRP {

using engine::Color4;
using engine::Vec3;

// No effect is drawn with more, whatever its file says.
inline constexpr int kMostParticles = 50000;

// One particle taken out of the rest, for those that are born of it.
struct ParticleSystemParticle {
    Vec3 velocity, animatedVelocity;
    float rotation = 0, size = 0;
    Color4 color{0, 0, 0, 0};
    uint32_t randomSeed = 0;
    float lifetime = 0, startLifetime = 0;
};

// All particles of a system, an array for each attribute, so that a step reads only what it needs. Room is never given
// back.
struct ParticleSystemParticles {
    static constexpr int kMostAccumulators = 2;

    std::vector<Vec3> position;           // in the node's space or in the world, as the system says
    std::vector<Vec3> velocity;           // from start speed, shape and forces
    std::vector<Vec3> animatedVelocity;   // added for one step only
    std::vector<float> rotation;          // degrees
    std::vector<float> rotationalSpeed;   // optional
    std::vector<float> size;
    std::vector<Color4> color;   // at birth
    std::vector<uint32_t> randomSeed;
    std::vector<float> lifetime;   // what remains of it, in seconds
    std::vector<float> startLifetime;
    std::vector<float> emitAccumulator[kMostAccumulators];   // optional: parts of children that are still to be born

    bool usesRotationalSpeed = false;
    int numEmitAccumulators = 0;

    size_t array_size() const { return position.size(); }
    bool empty() const { return position.empty(); }
    void array_resize(size_t count);
    void element_assign(size_t to, size_t from);
    void element_swap(size_t a, size_t b);
    // Moves all of `source` behind the own ones, as far as there is room for them.
    void array_merge(ParticleSystemParticles& source);

    // From now on there are these channels, with zeros.
    void SetUsesRotationalSpeed();
    void SetUsesEmitAccumulator(int count);

    // 0 at birth, 1 at death.
    float Age(size_t i) const { return startLifetime[i] > 0 ? (startLifetime[i] - lifetime[i]) / startLifetime[i] : 0; }
    float Speed(size_t i) const { return (velocity[i] + animatedVelocity[i]).length(); }

private:
    template <class F> void eachChannel(F f);
};

}   // namespace ZRP
