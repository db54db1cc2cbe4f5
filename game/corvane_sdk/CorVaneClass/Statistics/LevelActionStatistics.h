#pragma once

#include "engine/base/Single.h"

#include <cstdint>

// The table of level plays: when each began, how it ended and how long it took.
class LevelActionStatistics : public engine::Singleton<LevelActionStatistics> {
public:
    // The numbers stand in the table.
    enum class Action { start = 1, finish, fail, quit, replay };

    LevelActionStatistics();

    void onAction(Action action, int levelType, int level);
    void onPause();   // a play that is open is kept, should the game not come back

    // In whole seconds; where there are fewer than five, the others count 50.
    float getLastFiveLevelAverageTime() const { return _averageTime; }

private:
    struct Play {
        int levelType = 0, level = 0;
        int64_t start = 0;   // 0: none is open
        int64_t inGameStart = 0;
    };
    static int64_t endOf(const Play& play);
    void record(const Play& play, Action action, int64_t end);
    void refreshAverage();

    Play _open;
    float _averageTime = 0;
};
