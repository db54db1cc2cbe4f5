#pragma once

#include <cstdint>

namespace ZRP {

// The source of all chance in an effect: the same seed gives the same particles.
//
// Modules need random values that stay with a particle for life. They don't store them but start a generator of their
// own from the particle's seed each time.
class Rand {
public:
    explicit constexpr Rand(uint32_t seed = 0) { SetSeed(seed); }

    constexpr void SetSeed(uint32_t seed) {
        _x = seed;
        _y = _x * 1812433253u + 1;
        _z = _y * 1812433253u + 1;
        _w = _z * 1812433253u + 1;
    }

    constexpr uint32_t Get() {
        const uint32_t t = _x ^ (_x << 11);
        _x = _y;
        _y = _z;
        _z = _w;
        return _w = _w ^ (_w >> 19) ^ t ^ (t >> 8);
    }

    constexpr float GetFloat() { return ToFloat(Get()); }   // 0 to 1

    // Two values of one draw.
    static constexpr float ToFloat(uint32_t draw) { return float(draw & 0x7FFFFF) * (1.f / 8388607); }
    static constexpr uint8_t ToByte(uint32_t draw) { return uint8_t(draw >> 15); }

private:
    uint32_t _x = 0, _y = 0, _z = 0, _w = 0;
};

// Seeds for systems that have none of their own: 4920, 4921, … since the start of the program.
uint32_t GetGlobalRandomSeed();
void ResetGlobalRandomSeed();

}   // namespace ZRP
