#pragma once

#include "engine/base/Single.h"
#include "game/match3/Classes/M3Types.h"
#include "game/match3/Classes/pack/Level.h"

// The level that is about to be played, or runs. Main levels come from the packed pair, those of mini-games from a JSON
// file each; levels above 1600 are earlier ones in another order.
//
// What it answers is its own and goes with the next load, which may come while a board still plays: copy what must
// last.
class CtlLevelData : public engine::Singleton<CtlLevelData> {
public:
    // False, after one log line, when there is no such level or it is broken: then nothing has changed, and nothing may
    // open.
    bool initLvMesById(int id, kLevelType kind);
    void setLevelData(s_level_cfg level, std::vector<s_guide_spawn> guideSpawn = {});
    void freeMemory() { setLevelData({}); }

    int getLvId() const { return _level.id; }
    bool isTimeLevel() const { return _level.isTime; }
    bool isDropLevel() const { return _level.isDrop; }
    int getMoveLimit() const { return _level.moveLimit; }
    const std::vector<float>& getScoreTargets() const { return _level.scoreTargets; }
    const std::array<uint32_t, m3::kCells>& getTileMap() const { return _level.tileMap; }
    const std::array<int32_t, m3::kCells>& getTileCandy() const { return _level.tileCandy; }
    const std::vector<s_win_condition>& getWinCondition() const { return _level.goals; }
    const std::vector<s_portal>& getPortals() const { return _level.portals; }
    const std::vector<s_spawn_tile>& getSpawnTiles() const { return _level.spawnTiles; }
    const std::vector<s_guide_spawn>& getguideSpawn() const { return _guideSpawn; }
    const s_level_cfg::Rules& getAllRules() const { return _level.rules; }
    const s_filbert_mes& getFilbertMes() const { return _level.filbert; }
    const s_ginger_mes& getGingerMes() const { return _level.ginger; }

private:
    s_level_cfg _level;
    std::vector<s_guide_spawn> _guideSpawn;
};
