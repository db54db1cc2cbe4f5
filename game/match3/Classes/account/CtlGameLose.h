#pragma once

#include "engine/base/Single.h"
#include "game/match3/Classes/M3Types.h"

// The end of a level that wasn't won. Who has run out of moves is offered more for a video, once in a level.
class CtlGameLose : public engine::Singleton<CtlGameLose> {
public:
    void init() { *this = {}; }
    void exit() { init(); }

    bool checkPopGameLoseLy();
    void gameLoseByReroll();
    void showGameLose(LOSE_TYPE why);                      // the offer, else the lose panel
    bool isPopGameLose() const { return _loseFlowOpen; }   // either of them
    bool isLost() const;                                   // for good
    void resetPopLoseLy() { _loseFlowOpen = isLost(); }    // the offer was taken

private:
    bool _loseFlowOpen = false, _continueOffered = false;
};
