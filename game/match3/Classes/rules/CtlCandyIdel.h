#pragma once

#include "engine/base/RefPtr.h"
#include "engine/base/Single.h"
#include "game/match3/Classes/M3Types.h"
#include "game/match3/Classes/rules/HintPriority.h"

#include <vector>

class GameCandy;

// A swap that would do something.
struct s_tip_info {
    int priority = m3::kNoTip;
    TIP_FROM_DIR dir = kFromAbove;
    LogicPos from, to;
    std::vector<LogicPos> cells;   // of the line, square or pair that it makes; only while it is shown
};

// Knows which swaps would do something: it shows the best one to a player who hesitates, tells when there is none, and
// helps to place pieces so that they don't match by themselves.
class CtlCandyIdel : public engine::Singleton<CtlCandyIdel> {
public:
    void init();
    void exit() { init(); }

    s_tip_info getShowTipInfo() const;   // the best; of equal ones the first, row by row
    bool checkHaveEffectiveCandyExchange() const { return getShowTipInfo().priority != m3::kNoTip; }
    void startTip();
    void stopTip();
    const s_tip_info& getTip() const { return _tip; }   // the one that is shown

    // The first piece that would complete nothing in this cell, or -1.
    int calcPosMathCandy(const std::vector<GameCandy*>& pieces, LogicPos cell) const;
    // Exchanges the piece in `cell` with the first one in `others` with which neither completes anything.
    void calcPosToExchange(GameCandy* piece, LogicPos cell, const std::vector<LogicPos>& others) const;

private:
    void startAnimation();

    s_tip_info _tip;
    std::vector<engine::WeakPtr<GameCandy>> _hinting;
};
