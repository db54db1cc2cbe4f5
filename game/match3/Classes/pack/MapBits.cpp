/*
 * Packs a board map into a palette and a stream of indices, and unpacks it again. Both ways derive
 * the index width from the palette's size, so it isn't stored.
 */
#include "game/match3/Classes/pack/MapBits.h"

#include <algorithm>

namespace {

// At least 1, even for a single value. Five values need 3 bits, which makes 270 bits for 90 cells,
// or 34 bytes.
size_t bitsPerCell(size_t values) {
    size_t bits = 1;
    while (size_t(1) << bits < values) ++bits;
    return bits;
}

size_t bytesFor(size_t bitsPerCell) {
    return (m3::kCells * bitsPerCell + 7) / 8;
}

}   // namespace

s_map_cfg map_encode(const MapValues& values) {
    s_map_cfg map;
    std::array<size_t, m3::kCells> indices{};
    for (size_t cell = 0; cell < values.size(); ++cell) {
        indices[cell] = size_t(std::ranges::find(map.palette, values[cell]) - map.palette.begin());
        // Not found means an index equal to the size, which the push makes valid.
        if (indices[cell] == map.palette.size()) map.palette.push_back(values[cell]);
    }

    const size_t width = bitsPerCell(map.palette.size());
    map.bits.resize(bytesFor(width));
    for (size_t bit = 0; bit < m3::kCells * width; ++bit)
        map.bits[bit / 8] |= uint8_t((indices[bit / width] >> bit % width & 1) << bit % 8);
    return map;
}

std::optional<MapValues> map_decode(const s_map_cfg& map) {
    const size_t width = bitsPerCell(map.palette.size());
    if (map.bits.size() != bytesFor(width)) return std::nullopt;

    MapValues values{};
    size_t bit = 0;
    for (uint32_t& value : values) {
        size_t index = 0;
        for (size_t place = 0; place < width; ++place, ++bit)
            index |= size_t(map.bits[bit / 8] >> bit % 8 & 1) << place;
        // The width can allow indices that the palette lacks, such as 5 to 7 with five values.
        if (index >= map.palette.size()) return std::nullopt;
        value = map.palette[index];
    }
    return values;
}
