#pragma once

#include "engine/base/Single.h"

#include <map>

// How often each level has been started on this device.
class M3LevelFirebaseDataCache : public engine::Singleton<M3LevelFirebaseDataCache> {
public:
    M3LevelFirebaseDataCache();   // of a damaged store it keeps what can be read

    int getM3LevelPlayCnt(int levelId) const;
    void addM3LevelPlayCnt(int levelId);

private:
    std::map<int, int> _playCounts;
};
