#pragma once

#include "game/match3/Classes/M3Types.h"
#include "game/match3/Classes/statistics/M3LevelBaseParams.h"

#include <array>
#include <map>
#include <vector>

// What was collected during some span of play: for each goal, by which of eight means.
struct _StepDataCache {
    enum Means { cascade, match, ownSpecial, freeSpecial, ownPair, freePair, ownRainbow, freeRainbow, meansCount };
    using Amounts = std::array<float, meansCount>;   // a mixed pair counts half for each side

    std::map<int, Amounts> byGoal;

    void add(int goal, const Amounts& amounts);
    float sumOf(int means) const;
};

// How many units of its goals each move of a level has collected, and by what means.
//
// What a move collects is gathered while its cascade runs, submitted when the player starts the next swap, and settled
// when that swap counts as a move, or the level ends.
class M3LevelGoalCollectEventStatisticalManager : public M3LevelStatisticalManager {
public:
    void addCollectNum(int goalType, int num, kFbBeatType beat);
    void submitStepDataInfos();
    void settleStepDataInfos();

private:
    struct Level {
        int opTotal = 0, autoTotal = 0;
        std::map<int, std::vector<int>> remaining;   // by goal: at each settling
        std::array<std::vector<int>, _StepDataCache::meansCount> perMove;
    };

    void _clearCache() override;
    void _sendEndEvents(kM3LevelEndType type) override;
    void _updateGoalInfos();
    M3Sdk::Parameters _getGoalInfoSquences() const;
    std::string _getStringSequence(_StepDataCache::Means means) const;

    Level _level;
    _StepDataCache _current, _submitted;
};
