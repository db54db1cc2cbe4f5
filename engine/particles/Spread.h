#pragma once

#include <bit>
#include <cstdint>

namespace engine {

// A quick generator of numbers from -1 up to 1, for the differences between particles. One seed serves all that are
// thrown out together.
class Spread {
public:
    explicit Spread(uint32_t seed) : _seed(seed) {}
    float operator()() {
        _seed = _seed * 134775813 + 1;
        return std::bit_cast<float>(0x40000000u | (_seed & 0x7FFF) << 8) - 3;   // its bits make a number from 2 to 4
    }

private:
    uint32_t _seed;
};

}   // namespace engine
