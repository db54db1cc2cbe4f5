#pragma once

// The moves of a match-3 level.
class CtlMoveLimit {
public:
    static CtlMoveLimit* getInstance();

    int getUseMoveLimit();   // used up in the level that is played, or was the last
};
