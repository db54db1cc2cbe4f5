/*
 * Draws random numbers from a range and random indices by weight.
 */
#include "game/zyr_utils/tools/Chance.h"

#include "engine/time/Random.h"

#include <cstdint>
#include <numeric>

namespace zyrutils {

int randomInt(int min, int max) {
    return max < min ? min : engine::randBetween(min, max);   // an empty range takes no draw
}

int randomIndexByRatio(const std::vector<int>& weights) {
    // Summed in 64 bits, so that large weights don't overflow.
    const int64_t sum = std::accumulate(weights.begin(), weights.end(), int64_t(0));
    // With weights 1 and 3, a draw of 0 picks index 0, and 1 to 3 pick index 1.
    const int64_t drawn = sum > 0 ? engine::rand31() % sum : engine::rand31();
    int64_t total = 0;
    for (size_t i = 0; i < weights.size(); ++i) {
        total += weights[i];
        if (total > drawn) return int(i);
    }
    return 0;
}

}   // namespace zyrutils
