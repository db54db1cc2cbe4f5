#pragma once

#include <cstdint>
#include <random>
#include <vector>

namespace ad {

// Combinations of n price indices from lo to hi, each ascending: all of them if they are fewer than `cap`, else that
// many random ones. A range with fewer than n indices is its own only combination.
class ADSAIterator {
public:
    enum class Spacing {
        whereItFits,   // no two are neighbours, if the range is wide enough for that
        none,
    };

    ADSAIterator(int lo, int hi, int n, int cap, Spacing spacing, uint32_t seed);

    bool hasNext() { return _remaining-- > 0; }   // once before each combination
    const std::vector<int>& getNextVector();

private:
    void _getCombinationsByPace();
    void draw();

    const int _lo;
    int _pace = 0;    // 1: each index lies one further from the last than its position says
    int _count = 0;   // of positions to choose from
    int _remaining = 1;
    bool _isRandom = false;
    std::vector<int> _positions, _urn, _combination;
    std::minstd_rand _chance;
};

}   // namespace ad
