#pragma once

#include "game/merge6/Classes/merge6/config/Constants.h"

namespace merge6 {

// The time of an attempt, in frames since its board started it. It runs on until it is started anew.
class LevelClock {
public:
    LevelClock() = default;
    LevelClock(const LevelClock&) = delete;
    LevelClock& operator=(const LevelClock&) = delete;
    ~LevelClock();

    void startTimeNow();
    int getNowTimeToStart() const { return int(_seconds); }
    int getOperationTimeToNow();   // milliseconds since the last call: the pause before a recorded operation

private:
    float _seconds = 0, _lastOperation = 0;
};

// What dealer, board and shelves need to know of the level that is open. Whoever opens it says what kind it is.
struct LevelState {
    GameType type = kHomeLevel;
    bool isReplay = false;   // a recorded game is shown: nothing is dealt, and nothing recorded
    LevelClock clock;

    // Such a level has goods of its own, and no way back once it is lost.
    bool isSideGame() const { return type == kMiniGameLevel || type == kStoryRound1Level; }
};

LevelState& levelState();

inline bool isReplay() {
    return levelState().isReplay;
}

}   // namespace merge6
