#pragma once

#include "engine/base/Single.h"
#include "game/match3/Classes/statistics/M3LevelBaseParams.h"

#include <optional>

// How the level that runs has ended.
//
// It ends once: won, lost, restarted or left, whichever comes first. From then on its menu is closed, and nothing that
// is still falling can win or lose it. It is settled once, too: a win or a loss when its panel opens, for only then the
// score is complete, or else when the player goes.
class CtlLevelEnd : public engine::Singleton<CtlLevelEnd> {
public:
    void init() { *this = {}; }

    bool end(kM3LevelEndType how);   // false: it had ended already
    void settle();                   // stores the result and reports it

    bool hasEnded() const { return _how.has_value(); }
    bool was(kM3LevelEndType how) const { return _how == how; }

    // From before the win, which is booked with the last goal: its panels show the new star as still to come.
    int getMaxLevelBefore() const { return _maxLevelBefore; }
    int getStarsBefore() const { return _starsBefore; }

private:
    std::optional<kM3LevelEndType> _how;
    bool _settled = false;
    int _maxLevelBefore = 0, _starsBefore = 0;
};
