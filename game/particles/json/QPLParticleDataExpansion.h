#pragma once

#include <cstddef>
#include <vector>

// What the particles of a JSON system have beyond those of any emitter: an array for each attribute.
struct QPLParticleDataExpansion {
    std::vector<float> lifetime;                 // in all, seconds
    std::vector<float> progress, progressRate;   // percent of the life, and percent a second
    std::vector<float> startAlpha, deltaAlpha;   // these changes follow a curve over the life
    std::vector<float> width, startWidth, deltaWidth;
    std::vector<float> height, startHeight, deltaHeight;
    std::vector<float> startRotation, deltaRotation;   // degrees
    std::vector<float> z, zSpeed;
    std::vector<float> velocityAcc;   // speed won in each update
    std::vector<int> frame, startFrame;

    void init(int count) {
        each([&](auto& attribute) { attribute.assign(size_t(count), {}); });
    }
    void copyParticle(int to, int from) {
        each([&](auto& attribute) { attribute[size_t(to)] = attribute[size_t(from)]; });
    }

private:
    template <class F> void each(F f) {
        for (auto* attribute :
             {&lifetime, &progress, &progressRate, &startAlpha, &deltaAlpha, &width, &startWidth, &deltaWidth, &height,
              &startHeight, &deltaHeight, &startRotation, &deltaRotation, &z, &zSpeed, &velocityAcc})
            f(*attribute);
        f(frame);
        f(startFrame);
    }
};
