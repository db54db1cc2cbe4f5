/*
 * Works out the colour, size and turning speed that gradients and curves give a particle, by its
 * age or by its speed. The Update methods handle a range and share two helpers, tint for colours
 * and eachValue for curves; the UpdateSingle methods do the same for one particle outside the
 * arrays. Colours and sizes are multiplied onto what the caller's buffers hold, so those must be
 * filled beforehand, while rotation is added to rotationalSpeed.
 */
#include "game/zparticle/modules/LookModules.h"

namespace ZRP {

namespace {

using Mode = ParticleSystemCurveEvalMode;

// Each module shifts the particle's seed by its own number, so that its random choices don't
// follow those of the others. UpdateSingle must use the same entry as Update, or a particle would
// get another choice there.
enum Seed : uint32_t {
    kColorSeed = 0x591BC05C,
    kColorBySpeedSeed = 0x40EB95E4,
    kSizeSeed = 0x8D2C8431,
    kSizeBySpeedSeed = 0xF3857F6F,
    kRotationSeed = 0x6AED452E,
    kRotationBySpeedSeed = 0xDEC4AEA1,
};

// A fresh generator for each call gives a particle the same value in every frame, so it keeps its
// place between two curves without storing it. The unsigned sum may wrap around.
float floatOf(uint32_t particleSeed, Seed seed) {
    return Rand(particleSeed + seed).GetFloat();
}
uint8_t byteOf(uint32_t particleSeed, Seed seed) {
    return Rand::ToByte(Rand(particleSeed + seed).Get());
}

// `at` tells where in the gradient a particle is.
template <class At>
void tint(const MinMaxGradient& gradient, Seed seed, const ParticleSystemParticles& particles,
          std::vector<Color4>& colors, size_t first, size_t last, At at) {
    const auto apply = [&](auto colorOf) {
        for (size_t i = first; i < last; ++i) colors[i] = Multiply(colors[i], colorOf(i));
    };
    const auto random = [&](size_t i) { return byteOf(particles.randomSeed[i], seed); };
    // One or two plain colours don't change along the gradient, so `at` isn't called for them and
    // no gradient is prepared.
    switch (gradient.minMaxState) {
    case MinMaxGradient::Color: return apply([&](size_t) { return gradient.maxColor; });
    case MinMaxGradient::TwoColors:
        return apply([&](size_t i) { return Mix(gradient.minColor, gradient.maxColor, random(i)); });
    default: break;
    }
    // Prepared once for the whole range, not for each particle.
    OptimizedMinMaxGradient optimized;
    gradient.InitializeOptimized(optimized);
    if (gradient.minMaxState == MinMaxGradient::Gradient)
        apply([&](size_t i) { return optimized.max.Evaluate(at(i)); });
    else
        apply([&](size_t i) { return EvaluateRandomGradient(optimized, at(i), random(i)); });
}

// Hands `apply` the curve's value for each particle of the range. The way to evaluate is picked
// once, before the loop, and compiled into it; `at` gives the place along the curve, the seed the
// place between two curves.
template <class At, class Apply>
void eachValue(const MinMaxCurve& curve, Seed seed, const ParticleSystemParticles& particles, size_t first, size_t last,
               At at, Apply apply) {
    RunInMode(EvalModeOf({&curve}), [&]<Mode mode>() {
        for (size_t i = first; i < last; ++i)
            apply(i, EvaluateTpl<mode>(curve, at(i), floatOf(particles.randomSeed[i], seed)));
    });
}

// From 0 at birth to 1 at the end: with 4 s given and 1 s left it is 0.75. A particle born without
// a lifetime counts as just born, which avoids dividing by zero.
float ageOf(const ParticleSystemParticle& particle) {
    return particle.startLifetime > 0 ? (particle.startLifetime - particle.lifetime) / particle.startLifetime : 0;
}
// The drift counts too, though it is kept apart from the particle's own velocity.
float speedOf(const ParticleSystemParticle& particle) {
    return (particle.velocity + particle.animatedVelocity).length();
}

}   // namespace

// Maps a speed to a place from 0 to 1, with the range scaled first: 2 to 6 at scale 2 becomes 4 to
// 12, so a speed of 6 gives 0.25.
float SpeedRange::At(float speed, float renderScale) const {
    const float low = range.x * renderScale, width = range.y * renderScale - low;
    // A range without width is a step: 0 up to the low end, 1 above it.
    return width != 0 ? within((speed - low) / width, 0, 1) : speed > low;
}

void ColorModule::Update(const ParticleSystemParticles& particles, std::vector<Color4>& colors, size_t first,
                         size_t last) const {
    tint(gradient, kColorSeed, particles, colors, first, last, [&](size_t i) { return particles.Age(i); });
}

void ColorModule::UpdateSingle(const ParticleSystemParticle& particle, Color4& color) const {
    color = Multiply(color, gradient.Evaluate(ageOf(particle), byteOf(particle.randomSeed, kColorSeed)));
}

void ColorBySpeedModule::Update(const ParticleSystemReadOnlyState& readOnlyState,
                                const ParticleSystemParticles& particles, std::vector<Color4>& colors, size_t first,
                                size_t last) const {
    tint(gradient, kColorBySpeedSeed, particles, colors, first, last,
         [&, scale = readOnlyState.GetRenderScale()](size_t i) { return At(particles.Speed(i), scale); });
}

void ColorBySpeedModule::UpdateSingle(const ParticleSystemReadOnlyState& readOnlyState,
                                      const ParticleSystemParticle& particle, Color4& color) const {
    color = Multiply(color, gradient.Evaluate(At(speedOf(particle), readOnlyState.GetRenderScale()),
                                              byteOf(particle.randomSeed, kColorBySpeedSeed)));
}

// Keeps the low end under the high one by moving the low end: 5 to 5 becomes 4.999 to 5.
void ColorBySpeedModule::CheckConsistency() {
    range.x = std::min(range.x, range.y - 0.001f);
}

void SizeModule::Update(const ParticleSystemParticles& particles, std::vector<float>& sizes, size_t first,
                        size_t last) const {
    // Curve values below zero count as zero, so the curve can't turn a size negative.
    eachValue(
        curve, kSizeSeed, particles, first, last, [&](size_t i) { return particles.Age(i); },
        [&](size_t i, float v) { sizes[i] *= positive(v); });
}

void SizeModule::UpdateSingle(const ParticleSystemParticle& particle, float& size) const {
    size *= positive(curve.Evaluate(ageOf(particle), floatOf(particle.randomSeed, kSizeSeed)));
}

void SizeBySpeedModule::Update(const ParticleSystemReadOnlyState& readOnlyState,
                               const ParticleSystemParticles& particles, std::vector<float>& sizes, size_t first,
                               size_t last) const {
    eachValue(
        curve, kSizeBySpeedSeed, particles, first, last,
        [&, scale = readOnlyState.GetRenderScale()](size_t i) { return At(particles.Speed(i), scale); },
        [&](size_t i, float v) { sizes[i] *= positive(v); });
}

void SizeBySpeedModule::UpdateSingle(const ParticleSystemReadOnlyState& readOnlyState,
                                     const ParticleSystemParticle& particle, float& size) const {
    size *= positive(curve.Evaluate(At(speedOf(particle), readOnlyState.GetRenderScale()),
                                    floatOf(particle.randomSeed, kSizeBySpeedSeed)));
}

void SizeBySpeedModule::CheckConsistency() {
    range.x = std::min(range.x, range.y - 0.001f);
}

// Both rotation modules add to the same speed, which InitialModule::Update clears when a step
// begins; what is added before that is lost.
void RotationModule::Update(ParticleSystemParticles& particles, size_t first, size_t last) const {
    // Without this flag InitialModule doesn't fill rotationalSpeed either, so it must not be
    // touched.
    if (!particles.usesRotationalSpeed) return;
    eachValue(
        curve, kRotationSeed, particles, first, last, [&](size_t i) { return particles.Age(i); },
        [&](size_t i, float v) { particles.rotationalSpeed[i] += v; });
}

void RotationBySpeedModule::Update(const ParticleSystemReadOnlyState& readOnlyState, ParticleSystemParticles& particles,
                                   size_t first, size_t last) const {
    if (!particles.usesRotationalSpeed) return;
    eachValue(
        curve, kRotationBySpeedSeed, particles, first, last,
        [&, scale = readOnlyState.GetRenderScale()](size_t i) { return At(particles.Speed(i), scale); },
        [&](size_t i, float v) { particles.rotationalSpeed[i] += v; });
}

// Here the high end moves: 5 to 5 becomes 5 to 5.001, and the low end stays as the file gave it.
void RotationBySpeedModule::CheckConsistency() {
    range.y = std::max(range.y, range.x + 0.001f);
}

}   // namespace ZRP
