#pragma once

#include "game/match3/Classes/statistics/M3LevelBaseParams.h"

// Reports the start of a level, each time that the player goes on after a loss, and its end, with what is left of moves
// and goals.
class M3LevelEventStatisticalManager : public M3LevelStatisticalManager {
public:
    void m3LevelResurge(kM3LevelResurgeType type, int price, int rewardSteps);

private:
    void _clearCache() override { _startTime = 0; }
    void _started() override;
    void _sendEndEvents(kM3LevelEndType type) override;

    int64_t _startTime = 0;
};
