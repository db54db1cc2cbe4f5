#pragma once

#include <cstdint>
#include <string_view>

namespace sound {

// The number under which a sound event or bank is known; upper and lower case are the same (FNV-1, 32 bits).
constexpr uint32_t nameHash(std::string_view name) {
    uint32_t hash = 2166136261u;
    for (char c : name) hash = hash * 16777619u ^ uint8_t(c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c);
    return hash;
}

}   // namespace sound
