#pragma once

#include "game/match3/Classes/M3Types.h"

// The end of a level that wasn't won. Who has run out of moves is offered more for a video, once in a level.
class CtlGameLose {
public:
    static CtlGameLose* getInstance();

    void init() { _loseFlowOpen = _continueOffered = false; }
    void exit() { init(); }

    bool checkPopGameLoseLy();
    void gameLoseByReroll();
    void showGameLose(LOSE_TYPE why);   // the offer, else the lose panel
    bool isPopGameLose() const { return _loseFlowOpen; }
    void resetPopLoseLy() { _loseFlowOpen = false; }   // the offer was taken

private:
    bool _loseFlowOpen = false, _continueOffered = false;
};
