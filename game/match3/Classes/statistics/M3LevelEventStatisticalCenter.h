#pragma once

#include "engine/base/Single.h"
#include "game/match3/Classes/statistics/M3LevelEvents.h"
#include "game/match3/Classes/statistics/M3LevelGoalCollect.h"
#include "game/match3/Classes/statistics/M3LevelOperations.h"
#include "game/match3/Classes/statistics/M3LevelSpecials.h"

#include <array>

// Is told when a level starts, goes on after a loss, and ends, and tells the four that report on it. What happens in
// between goes straight to them.
class M3LevelEventStatisticalCenter : public engine::Singleton<M3LevelEventStatisticalCenter> {
public:
    void m3LevelStart(int levelId);
    void m3LevelResurge(kM3LevelResurgeType type, int price, int rewardSteps);
    void m3LevelEnd(kM3LevelEndType type);

    M3LevelUseOperationEventStatisticalManager* getM3LevelUseOperationEventStatisticalManager() { return &_operations; }
    M3LevelSpeciaCandyEventStatisticalManager* getM3LevelSpeciaCandyEventStatisticalManager() { return &_specials; }
    M3LevelGoalCollectEventStatisticalManager* getM3LevelGoalCollectEventStatisticalManager() { return &_goals; }

private:
    std::array<M3LevelStatisticalManager*, 4> managers() { return {&_level, &_operations, &_specials, &_goals}; }
    void _updateM3LevelBaseParams();

    M3LevelEventStatisticalManager _level;
    M3LevelUseOperationEventStatisticalManager _operations;
    M3LevelSpeciaCandyEventStatisticalManager _specials;
    M3LevelGoalCollectEventStatisticalManager _goals;
    _M3LevelBaseParams _params;
};

// The same three, for short.
namespace m3 {

inline M3LevelUseOperationEventStatisticalManager& operationStatistics() {
    return *M3LevelEventStatisticalCenter::getInstance()->getM3LevelUseOperationEventStatisticalManager();
}
inline M3LevelSpeciaCandyEventStatisticalManager& specialStatistics() {
    return *M3LevelEventStatisticalCenter::getInstance()->getM3LevelSpeciaCandyEventStatisticalManager();
}
inline M3LevelGoalCollectEventStatisticalManager& goalStatistics() {
    return *M3LevelEventStatisticalCenter::getInstance()->getM3LevelGoalCollectEventStatisticalManager();
}

}   // namespace m3
