#pragma once

#include "engine/base/RefPtr.h"
#include "game/match3/Classes/M3Types.h"

#include <bitset>

class GameCandy;
class GameTile;

// Whether the horse may walk into a cell.
enum HorseWay { kWayFree, kWayBusy, kWayBlocked };

// A cell of the board: its ground, the piece that stands in it, and a state that says what may happen to it now.
//
// CtlGridMap owns it for one level: ask anew by place, never keep it. Tile and piece belong to the board view.
class CtlGrid {
public:
    explicit CtlGrid(LogicPos cell) : _pos(cell) {}

    LogicPos getLogicPos() const { return _pos; }
    GRID_STATE getState() const { return _state; }
    GRID_STATE getPreState() const { return _preState; }
    void setState(GRID_STATE state);      // marks the cell for the match test
    void setPreState(GRID_STATE state);   // allows what the state before did, until the next `setState`

    GameTile* getTile() const;
    void setTile(GameTile* tile);
    GameCandy* getCandy() const;
    void setCandy(GameCandy* candy);   // null empties; tells the piece its place

    // --- What state, tile and piece allow together ---
    bool canVerDrop() const;     // the cell below waits for this one
    bool canSlopeDrop() const;   // and so do those beside that
    bool canDrop() const;        // its piece can be taken now
    bool needCheckFill() const;
    bool canTouchMove() const;
    bool canBeat() const;
    bool canFakeBeat() const;
    bool canMerge() const;
    bool canStopMerge() const;   // a match that it belongs to must wait
    bool needChangeDopPosition() const;
    bool needJumpMove() const;
    HorseWay canHorseExchange() const;
    bool isTileLock() const;
    bool isTilePuzzle() const;

    void setNeedBeatNaber();   // its piece will hit the four beside it when it dies

    // --- While a piece falls in ---
    CtlGrid* getLendGrid() const { return _lendGrid; }   // where it comes from, until it is far enough from there
    void setLendGrid(CtlGrid* cell) { _lendGrid = cell; }
    bool getDropingUp() const { return _dropingUp; }   // false while it still sinks into a portal's entrance
    void setDropingUp(bool up) { _dropingUp = up; }

    // --- Its gap, while it has no piece ---
    // Pieces fall, so gaps rise: a cell that gives its piece gets the gap for it.
    void takeGapOf(const CtlGrid& taker);
    bool hasGapGoneRound() const { return _gapsWay[size_t(m3::indexOf(_pos))]; }   // and is here again
    void forgetGapsWay() { _gapsWay.reset(); }

    // Adds to the time that it has spent in its state, and answers the sum.
    float wait(float seconds) { return _waited += seconds; }

private:
    bool allows(unsigned flag) const;       // on real ground
    bool allowsMove(unsigned flag) const;   // and without a lock
    bool allowsHit(unsigned flag) const;

    LogicPos _pos;
    engine::WeakPtr<GameTile> _tile;
    engine::WeakPtr<GameCandy> _candy;
    GRID_STATE _state = kGridEmpty, _preState = kGridEmpty;
    GRID_STATE _rules = kGridEmpty;   // the state that says what may happen
    CtlGrid* _lendGrid = nullptr;
    bool _dropingUp = true;
    std::bitset<m3::kCells> _gapsWay;   // the cells in which it has been since the last move
    float _waited = 0;
};
