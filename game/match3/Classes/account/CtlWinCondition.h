#pragma once

#include "engine/base/RefPtr.h"
#include "engine/base/Single.h"
#include "game/match3/Classes/M3Types.h"

#include <vector>

class GameCandy;
class TileObj;
namespace zyrutils {
class TarnixLayer;
}

// The goals of a level and its win.
//
// Whatever is destroyed asks here whether it counts, and flies to the goal bar when it does. With the last goal the
// level is won. When the board rests and the last flight has landed comes the bonus time, in which the moves that are
// left turn into points; then the win panel.
class CtlWinCondition : public engine::Singleton<CtlWinCondition> {
public:
    void init();
    void exit();

    // --- Counting one unit; false when no open goal wants it ---
    WIN_CANDY getCandyConditionName(GameCandy* candy) const;
    bool checkCandyCondition(GameCandy* candy, kFbBeatType how, bool fly);
    bool checkTileCondition(TileObj* object, WIN_CANDY goal, kFbBeatType how);
    bool checkWinCandyCondition(WIN_CANDY goal, kFbBeatType how);

    int getConditionIndex(WIN_CANDY goal) const;   // -1: no goal
    int getNeedCollectNum(WIN_CANDY goal) const;
    std::vector<WIN_CANDY> getNeedColWinType() const;
    int getConditionNum() const;   // of all goals together
    const std::vector<int>& getConditionNumArray() const { return _remaining; }
    std::vector<float>& getAnimTimeArray() { return _flights; }   // flights under way, by goal index
    engine::Vec2 getGoalPosition(int index) const;                // in the world

    // --- The win ---
    bool isGameWin() const;
    bool checkPopGameWinLy();   // starts the bonus time when it is due
    bool isPopGameWinLy() const { return _winFlowOpen; }
    void setCaiHongWinEfx(zyrutils::TarnixLayer* layer);   // the horse's rainbow, known weakly
    void skipBonusTime();
    bool isSkip() const { return _skip; }

private:
    template <class Show> bool collect(WIN_CANDY goal, kFbBeatType how, Show show);
    void checkAllConditionDone();
    void giveUpFlightsLater();

    void playBonusTime();
    void playHorseWin();
    void addMoveScore();
    void skipAddScore();
    void showGameWinLayer();

    std::vector<WIN_CANDY> _goals;
    std::vector<int> _remaining;
    std::vector<float> _flights = std::vector<float>(4);
    bool _winFlowOpen = false, _skip = false, _panelCalled = false;
    engine::WeakPtr<zyrutils::TarnixLayer> _rainbow, _bonusLayer;
};
