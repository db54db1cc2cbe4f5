#pragma once

#include <cstdint>
#include <random>

namespace engine {

// The generator that the whole game shares. With a seed in the start options every run repeats.
class Random {
public:
    // Both ends belong to the range. The float form takes a draw also when both ends are equal.
    int uniform(int low, int high);
    float uniform(float low, float high);

    std::mt19937& generator() { return _generator; }
    void seed(uint32_t seed) { _generator.seed(seed); }

private:
    std::mt19937 _generator{std::random_device{}()};
};

Random& random();

// The plain C generator of the platform, 0 to 2147483647, and its seed, which is ignored in runs that repeat.
int rand31();
void seedRand(uint32_t seed);
// By one draw of that generator; both ends belong to the range. `low` when there is no range.
int randBetween(int low, int high);

// From the system's source of chance; repeats when the start options have a seed.
uint32_t entropy32();

// For the Runner: all three repeat from here on.
void fixRandom(uint32_t seed);
void freeRandom();

}   // namespace engine
