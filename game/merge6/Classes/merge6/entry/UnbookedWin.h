#pragma once

#include "game/merge6/Classes/merge6/config/Constants.h"

#include <optional>

namespace merge6 {

// A level is won with its last clear, but stars and progress come when that has played. Whose game ends in between gets
// them at the next launch.
struct UnbookedWin {
    GameType type = kHomeLevel;
    int level = 0;
    bool isBoardCleared = true;   // else it ended with its goal

    void note() const;
    static void forget();   // it is booked
    static std::optional<UnbookedWin> find();
};

}   // namespace merge6
