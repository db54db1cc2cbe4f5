#pragma once

#include <array>
#include <cstdint>
#include <memory>

namespace engine {

// What the particles of one emitter are and do: an array for each attribute, so that every loop walks straight memory.
struct ParticleData {
    float *x, *y;             // from the emitter, points
    float *startX, *startY;   // the emitter's own place when it threw the particle out
    float *r, *g, *b, *a;
    float *deltaR, *deltaG, *deltaB, *deltaA;   // a second, as all that follows
    float *size, *deltaSize;
    float *rotation, *deltaRotation;   // degrees
    float* timeToLive;
    float *dirX, *dirY, *radialAccel, *tangentialAccel;   // gravity mode
    float *angle, *angularSpeed, *radius, *deltaRadius;   // radius mode; radians

    // Room for `capacity` particles, not cleared. False, and nothing has changed, when there is no memory.
    bool init(int capacity);
    void copyParticle(int to, int from);

private:
    std::unique_ptr<float[]> _memory;
};

}   // namespace engine
