#pragma once

#include "game/match3/Classes/Match3GameDelegate.h"

namespace match3 {

// The door to the match-3 game.
class Match3GameSystem {
public:
    static Match3GameSystem* getInstance();

    static void preloadRes();
    void setMatch3GameDelegate(Match3GameDelegate* delegate) { _delegate = delegate; }   // not ours
    Match3GameDelegate* getMatch3GameDelegate() const { return _delegate; }

private:
    Match3GameDelegate* _delegate = nullptr;
};

}   // namespace match3
