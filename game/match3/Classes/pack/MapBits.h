#pragma once

#include "game/match3/Classes/pack/LevelTypes.h"

#include <array>
#include <optional>
#include <vector>

// A map of the board, packed: its distinct numbers in the order in which they first appear, and for each cell the index
// of its own, in as few bits as they need, the lowest first.
struct s_map_cfg {
    static constexpr size_t kMostValues = 63;

    std::vector<uint32_t> palette;
    std::vector<uint8_t> bits;
};

using MapValues = std::array<uint32_t, m3::kCells>;

s_map_cfg map_encode(const MapValues& values);
std::optional<MapValues> map_decode(const s_map_cfg& map);   // none when bits and palette don't fit each other
