/*
 * Gives every attribute array its piece of one common block of floats, by walking a table of
 * member pointers. init() hands out the pieces in the table's order, and copyParticle() uses the
 * same table to move a whole particle. An attribute left out of the table would get no memory and
 * would stay behind when its particle is copied. The pointers are unset until init() has
 * succeeded.
 */
#include "engine/particles/ParticleData.h"

#include <new>

namespace engine {

namespace {
using P = ParticleData;
constexpr float* P::*kAttributes[] = {&P::x,
                                      &P::y,
                                      &P::startX,
                                      &P::startY,
                                      &P::r,
                                      &P::g,
                                      &P::b,
                                      &P::a,
                                      &P::deltaR,
                                      &P::deltaG,
                                      &P::deltaB,
                                      &P::deltaA,
                                      &P::size,
                                      &P::deltaSize,
                                      &P::rotation,
                                      &P::deltaRotation,
                                      &P::timeToLive,
                                      &P::dirX,
                                      &P::dirY,
                                      &P::radialAccel,
                                      &P::tangentialAccel,
                                      &P::angle,
                                      &P::angularSpeed,
                                      &P::radius,
                                      &P::deltaRadius};
}   // namespace

bool ParticleData::init(int capacity) {
    // With nothrow, a lack of memory gives null and not an exception; the old block is replaced
    // only after that check.
    std::unique_ptr<float[]> memory(new (std::nothrow) float[size_t(capacity) * std::size(kAttributes)]);
    if (!memory) return false;
    _memory = std::move(memory);
    float* next = _memory.get();
    for (const auto attribute : kAttributes) {
        this->*attribute = next;
        // For a capacity of 100, x begins at float 0, y at 100 and startX at 200.
        next += capacity;
    }
    return true;
}

void ParticleData::copyParticle(int to, int from) {
    for (const auto attribute : kAttributes) (this->*attribute)[to] = (this->*attribute)[from];
}

}   // namespace engine
