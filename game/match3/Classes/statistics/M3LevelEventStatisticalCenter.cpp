#include "game/match3/Classes/statistics/M3LevelEventStatisticalCenter.h"

#include "game/match3/Classes/statistics/M3LevelFirebaseDataCache.h"

void M3LevelEventStatisticalCenter::m3LevelStart(int levelId) {
    _params = {};
    _params.levelId = levelId;
    _params.playCount = M3LevelFirebaseDataCache::getInstance()->getM3LevelPlayCnt(levelId);
    _updateM3LevelBaseParams();
    for (M3LevelStatisticalManager* manager : managers()) manager->m3LevelStart();
}

void M3LevelEventStatisticalCenter::m3LevelResurge(kM3LevelResurgeType type, int price, int rewardSteps) {
    ++_params.resurgeCount;
    _updateM3LevelBaseParams();
    _level.m3LevelResurge(type, price, rewardSteps);
}

void M3LevelEventStatisticalCenter::m3LevelEnd(kM3LevelEndType type) {
    for (M3LevelStatisticalManager* manager : managers()) manager->m3LevelEnd(type);
    _params = {};
    _updateM3LevelBaseParams();
}

void M3LevelEventStatisticalCenter::_updateM3LevelBaseParams() {
    for (M3LevelStatisticalManager* manager : managers()) manager->setM3LevelBaseParams(_params);
}
