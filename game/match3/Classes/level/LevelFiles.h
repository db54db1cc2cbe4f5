#pragma once

#include "engine/base/Json.h"
#include "game/match3/Classes/M3Types.h"
#include "game/match3/Classes/pack/Level.h"

#include <optional>
#include <string>

// Where levels come from. Each reader answers none, after one log line, for a level that is missing or can't be played.

// "level0007.json" or "miniLv0007.json". The goods-sorting game has files of the same names, so those in the folder
// "match3" come first.
std::optional<s_level_cfg> readLevelJson(int id, kLevelType kind);
std::optional<s_level_cfg> level_decode_process(int id);   // from the packed pair

// The pieces that a lesson has drop in; none for most levels.
std::vector<s_guide_spawn> readGuideDrops(int id, kLevelType kind);

// Packs the JSON files of all main levels into a new pair: in "levelszip" below the folder that the setting "m3ResPath"
// names, else in the writable one. 0 when done; -1, and the old pair is as it was, when a level or the disk refuses.
int level_encode_process();
