#pragma once

#include "engine/base/Single.h"
#include "game/match3/Classes/M3Types.h"
#include "game/match3/Classes/board/CtlGrid.h"

#include <array>
#include <bitset>
#include <optional>
#include <utility>
#include <vector>

// The board: nine columns by ten rows, of which a level uses some.
//
// In each frame it lets pieces fall and new ones in, has what changed tested for matches, and judges the player's
// swaps. At rest it looks for a hint, a needed reshuffle and the level's end. It keeps no list of moving pieces: the
// states of the cells decide everything. Where there is no cell, questions answer null or false and requests do
// nothing.
class CtlGridMap : public engine::Singleton<CtlGridMap> {
public:
    using CellSet = std::bitset<m3::kCells>;

    static constexpr int kNudgeTag =
        3001;   // of an action that moves a resting piece, and ends when the piece moves on

    void init();   // the cells of the loaded level, still without tiles
    void exit();

    // --- Cells ---
    const CtlGrid* getCtlGrid(LogicPos cell) const;
    CtlGrid* getCtlGrid(LogicPos cell) { return const_cast<CtlGrid*>(std::as_const(*this).getCtlGrid(cell)); }
    GameTile* getTile(LogicPos cell) const;
    GameCandy* getCandy(LogicPos cell) const;
    GRID_STATE getState(LogicPos cell) const;
    bool canTouchMove(LogicPos cell) const;
    bool isContainAttr(LogicPos cell, uint32_t mask) const;
    const s_portal* isPortalBegin(LogicPos cell) const;
    const s_portal* isPortalEnd(LogicPos cell) const;
    void setTile(LogicPos cell, GameTile* tile);
    void setCandy(LogicPos cell, GameCandy* candy);
    void setState(LogicPos cell, GRID_STATE state);

    // Calls `f(CtlGrid&)` row by row from the top.
    template <class F> void eachCell(F f) {
        for (std::optional<CtlGrid>& cell : _cells)
            if (cell) f(*cell);
    }

    engine::Vec2 getGridPosition(LogicPos cell) const;   // its middle in the candy layer, also off the board
    void setMergePt(engine::Vec2 offset) { _offset = offset; }

    // --- Hits ---
    void beat(LogicPos cell, kFbBeatType how, bool ignoreChangeState);   // the one way to hit
    bool fakeBeat(LogicPos cell);
    bool canInfectHoney(LogicPos cell) const;
    void honeyEffect(LogicPos cell, kFbBeatType how);
    void honeyEffect(LogicPos from, LogicPos to, kFbBeatType how);

    void playTouchAni(LogicPos cell);
    void playLockIdelAni(LogicPos cell);
    void stopLockIdelAni(LogicPos cell);

    // --- The turn ---
    void update(float seconds);
    void addCheckMergeGrid(const CtlGrid* cell) { _checkMerge.set(m3::indexOf(cell->getLogicPos())); }
    void pushExchangeList(const s_grid_exchange& swap) { _swaps.push_back(swap); }
    int countOpenSwaps() const { return int(_swaps.size()); }   // not judged yet
    void resetSpecialCandyRun();                                // a move counts
    bool isGridMapStable();                                     // looks now, and tells everybody when it is
    bool getMapState() const { return _stable; }                // what the last look found
    void resetStatePassTime() { _quietTime = 0; }
    void stopTip();
    void endHurry();   // after a win everything runs ever faster, until this

private:
    void checkJumpMove(CtlGrid& cell);
    void checkNeedFill(CtlGrid& cell);
    void checkDropPosition(CtlGrid& cell, float seconds);
    void checkFilbertCollect(CtlGrid& cell);
    void checkForgotten(CtlGrid& cell, float seconds);
    // Straight above, or through a portal; null for a spawn point. A portal gives to each gap once in a move: where it
    // leads above its own supply, pieces would else go round for ever.
    CtlGrid* giverOf(const CtlGrid& cell);
    bool waitsForItself(const CtlGrid& cell);
    void spawnInto(CtlGrid& cell);
    void takeOrWait(CtlGrid& cell, CtlGrid& giver);
    engine::Vec2 passPortal(CtlGrid& cell, const s_portal& portal, engine::Vec2 point);
    bool fallsOn(const CtlGrid& cell);
    void land(CtlGrid& cell);

    void checkMerge();
    void checkExchangeCandy();
    bool judge(const s_grid_exchange& swap);   // false: not yet
    void checkTipAndRello(float seconds);
    void hurry(float seconds);

    std::array<std::optional<CtlGrid>, m3::kCells> _cells;
    std::array<uint32_t, m3::kCells> _attributes{};
    engine::Vec2 _offset;
    CellSet _checkMerge;
    std::vector<s_grid_exchange> _swaps;
    bool _rerollCheckPending = true, _tipShown = false, _moveRulesDone = true, _stable = false;
    float _idleTime = 0;    // at rest since the last swap
    float _quietTime = 0;   // since any cell changed
    float _winTime = 0;
    float _speed = 1;   // the time scale that the hurry has set
};
