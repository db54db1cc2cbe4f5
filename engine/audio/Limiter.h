#pragma once

#include <span>

namespace engine {

// Turns the mix down while many sounds together are more than a loudspeaker can play: cut off, they would crackle.
// What fits passes unchanged.
class Limiter {
public:
    void apply(std::span<float> samples);   // left and right in turn

private:
    float _gain = 1;
};

}   // namespace engine
