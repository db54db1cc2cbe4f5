#pragma once

#include "engine/base/Single.h"

#include <cstdint>

// The moves of a match-3 level. Those of a mini-game never run out.
class CtlMoveLimit : public engine::Singleton<CtlMoveLimit> {
public:
    void init();

    int getMoveLimit() const { return _left; }
    int getUseMoveLimit() const { return _used; }   // in the level that is played, or was the last
    int getPlayTime() const;                        // seconds

    void changeFakeMoveNum(int delta);   // a swap begins, or is taken back
    void reduceMoveNum();                // it counts
    void reduceMoveNumScore();           // bonus time
    void addMoveLimit(int moves);        // the player goes on, with so many

private:
    int _shown = 0, _left = 0, _used = 0;
    int64_t _startTime = 0;
};
