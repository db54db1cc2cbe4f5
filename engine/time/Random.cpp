/*
 * Keeps three sources of chance: the shared generator, a plain one, and one that takes the place
 * of the system's when runs must repeat. fixRandom() seeds all three and turns `fixed` on, which
 * makes seedRand() do nothing; freeRandom() undoes that.
 */
#include "engine/time/Random.h"

#include <utility>

namespace engine {

namespace {

// What stands beside the shared generator; engine thread only, like it.
struct Sources {
    std::mt19937 plain{1};   // the platform's generator starts with seed 1
    std::mt19937 entropy;
    bool fixed = false;
};
Sources& sources() {
    static Sources all;
    return all;
}

}   // namespace

int Random::uniform(int low, int high) {
    if (low > high) std::swap(low, high);
    return std::uniform_int_distribution<int>(low, high)(_generator);
}

float Random::uniform(float low, float high) {
    // The quotient runs from 0 to 1 with both included, so `high` itself can come out.
    return low + (high - low) * float(_generator() / double(std::mt19937::max()));
}

Random& random() {
    static Random random;
    return random;
}

int rand31() {
    return int(sources().plain() >> 1);
}

int randBetween(int low, int high) {
    // Drawn before the range is looked at, so the sequence moves on by one in either case. With 3
    // to 7, a draw of 12 gives 3 + 12 % 5 = 5. The 64 bits keep the width from overflowing.
    const int draw = rand31();
    return high <= low ? low : int(low + draw % (int64_t(high) - low + 1));
}

void seedRand(uint32_t seed) {
    if (!sources().fixed) sources().plain.seed(seed);
}

uint32_t entropy32() {
    return sources().fixed ? uint32_t(sources().entropy()) : std::random_device{}();
}

void fixRandom(uint32_t seed) {
    random().seed(seed);
    sources().plain.seed(seed + 1);   // three different sequences
    sources().entropy.seed(seed + 2);
    sources().fixed = true;
}

void freeRandom() {
    sources().fixed = false;
    sources().plain.seed(1);
    random().seed(std::random_device{}());
}

}   // namespace engine
