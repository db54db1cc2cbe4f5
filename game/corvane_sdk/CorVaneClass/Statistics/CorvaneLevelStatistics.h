#pragma once

#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/LevelActionStatistics.h"

#include <string>

// How a level ended, for its replay.
enum REPLAY_STATE { REPLAY_LOST = 0, REPLAY_WON = 1, REPLAY_QUIT = 2, REPLAY_RESTARTED = 3 };

// Where all games of the app report what happens to their levels. One report reaches everybody who counts levels:
// counters, ads, play times, analytics and the table of level plays.
class CorvaneLevelStatistics : public engine::Singleton<CorvaneLevelStatistics> {
public:
    void levelStart_statistics(int levelType, int levelId);
    void levelFinish_statistics(int levelType, int levelId, int moves, int a, int b, int c, int d,
                                const std::string& record);
    void levelFail_statistics(int levelType, int levelId, int a, int b, const std::string& record);
    void levelQuit_statistics(int levelType, int levelId, int a, int b, const std::string& record);
    void levelReplay_statistics(int levelType, int levelId, int a, int b, const std::string& record);

    // Only of players who were drawn into the level statistics.
    void statistics_uploadReplay(int levelType, int levelId, REPLAY_STATE state, const std::string& record, int moves,
                                 int seconds, int e1, int e2, int e3, int e4, int e5, int e6);

    void statistics_event_with_level(int group, int value);

    int getCurEnterLevelTimeSec() const { return _enteredAt; }   // since 1970; 0 before the first level

private:
    void _levelInfoEvent(LevelActionStatistics::Action action, int levelType, int levelId, int moves = 0);

    int _enteredAt = 0;
};
