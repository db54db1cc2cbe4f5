#pragma once

#include "game/merge6/Classes/merge6/config/Constants.h"

#include <cstdint>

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
    int getNowTimeToLast();        // seconds since the last call
    int getOperationTimeToNow();   // milliseconds since the last call: the pause before a recorded operation

    // The same by the system's clock, which goes on while the game is away, and which the player may set.
    void startTimeNowBySystem();
    int getNowTimeToStartBySystem() const;
    int getNowTimeToLastBySystem();
    int getOperationTimeToNowBySystem();

private:
    float _seconds = 0, _last = 0, _lastOperation = 0;
    int64_t _systemStart = 0, _systemLast = 0;   // seconds since 1970
    int64_t _systemLastOperation = 0;            // milliseconds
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
