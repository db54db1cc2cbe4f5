#pragma once

#include "game/match3/Classes/pack/Level.h"

#include <istream>
#include <optional>
#include <span>
#include <string>
#include <vector>

// The main levels in two files: one with a compact record for each, one after the other, and an index with three bytes
// for each that tell where its record begins. Both are named like pictures and are none. Numbers are little-endian.
//
// A record: id and flags (2 bytes), three score targets (2 each), the settings of ginger and filberts (a count, 4
// each), the maps of ground and pieces (see MapBits.h: a length and the palette, a length and the bits), portals (a
// count, 2 each, then a bit each), rules (a count; each a byte for its number and size, then 4 for each piece), spawn
// cells (a count, 4 each), the moves (1), four goals (2 each).
struct LevelPack {
    static constexpr char kDataName[] = "levels", kIndexName[] = "levelsIndex", kEnding[] = ".png";
    static constexpr int kLevels = 1600;   // that the game expects

    std::vector<uint8_t> data, index;
};

// Both tell in `mistake` why they refuse.

// Appends the level, which must be the next by its id. Goals beyond the fourth are left out, and a rule that RULE_NAME
// doesn't know goes by the first name. False, and nothing has changed, for one that doesn't fit into a record.
bool level_encode(const s_level_cfg& level, LevelPack& pack, std::string& mistake);

// None for a level that isn't there, or whose record isn't exactly as long as its counts say.
std::optional<s_level_cfg> level_decode(int id, std::span<const uint8_t> data, std::span<const uint8_t> index,
                                        std::string& mistake);
// The same from the two files, of which it reads no more than that record and its place.
std::optional<s_level_cfg> level_decode(int id, std::istream& data, std::istream& index, std::string& mistake);
