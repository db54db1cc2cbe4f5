#pragma once

#include "game/match3/Classes/pack/LevelTypes.h"

#include <array>
#include <map>
#include <string>
#include <vector>

// Packed levels name their rules by number. Every level has the first one.
inline constexpr std::array RULE_NAME{"Initialization",  "Initialization1", "Initialization2", "Initialization3",
                                      "Initialization4", "Initialization5", "Initialization6", "Initialization7"};

// A level as its designer made it.
struct s_level_cfg {
    using Rules = std::map<std::string, std::vector<s_drop_candy_mes>>;

    int id = -1;
    bool isTime = false;
    bool isDrop = false;   // pieces without a colour aren't placed: their cells fill from above
    int moveLimit = 0;
    std::vector<float> scoreTargets;   // for one, two and three stars
    std::array<uint32_t, m3::kCells> tileMap{};
    std::array<int32_t, m3::kCells> tileCandy{};
    std::vector<s_win_condition> goals;
    std::vector<s_portal> portals;
    std::vector<s_spawn_tile> spawnTiles;
    Rules rules;
    s_filbert_mes filbert;
    s_ginger_mes ginger;

    // Why it can't be played; "" when it can.
    std::string findMistake() const;

    bool operator==(const s_level_cfg&) const = default;
};
