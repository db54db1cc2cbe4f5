/*
 * Maps a level number to one that is stored, reads that level from the packed pair or from JSON,
 * and replaces the current level only when the reading succeeds.
 */
#include "game/match3/Classes/level/CtlLevelData.h"

#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/level/LevelFiles.h"
#include "game/match3/Classes/pack/LevelPack.h"

namespace {

// Beyond the last level, those from 300 on come round again, mixed within each ten.
int storedIdOf(int id) {
    constexpr int kFirstRepeated = 300;
    constexpr int kMixed[] = {3, 9, 4, 0, 6, 1, 7, 2, 5, 8};
    if (id <= LevelPack::kLevels) return id;
    // With 1600 levels, 1601 becomes 1301 % 1300 + 300 = 301; its last digit 1 then picks 9, so
    // level 309 is played.
    const int again = (id - kFirstRepeated) % (LevelPack::kLevels - kFirstRepeated) + kFirstRepeated;
    return again - again % 10 + kMixed[again % 10];
}

}   // namespace

bool CtlLevelData::initLvMesById(int id, kLevelType kind) {
    id = storedIdOf(id);
    const bool packed = kind == kMainLevel && M3GVar::_useZipFloor;
    std::optional<s_level_cfg> level = packed ? level_decode_process(id) : readLevelJson(id, kind);
    if (level) setLevelData(std::move(*level), readGuideDrops(id, kind));
    return level.has_value();
}

void CtlLevelData::setLevelData(s_level_cfg level, std::vector<s_guide_spawn> guideSpawn) {
    _level = std::move(level);
    _guideSpawn = std::move(guideSpawn);
}
