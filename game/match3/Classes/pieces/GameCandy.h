#pragma once

#include "engine/nodes/Node.h"
#include "game/match3/Classes/M3Types.h"
#include "game/match3/Classes/pieces/CandyKinds.h"
#include "game/match3/Classes/pieces/Ticket.h"

namespace zyrutils {
class TarnixSpine;
}

// What stands in a cell: a candy, a special, a blocker, a creature.
//
// Its kind says what it can do, its class what it looks like and what a hit does to it. The candy layer owns it; its
// cell only knows it. Made by GameCandyFactory.
class GameCandy : public engine::Node {
public:
    // A piece that needs a colour and gets none draws one of the level's.
    void candyInit(LogicPos cell, CANDY_TYPE type, CANDY_COLOR color, int data, bool displayOnly);

    const CandyKind& kind() const { return *_kind; }
    CANDY_TYPE getType() const { return _kind->type; }
    CANDY_COLOR getColor() const { return _candyColor; }   // hides the node's tint
    int getData() const { return _data; }
    LogicPos getLogicPos() const { return _logicPos; }
    void updateLogicPos(LogicPos cell) { _logicPos = cell; }
    s_candy_mes describe() const { return {_logicPos, getType(), _candyColor, _data}; }

    bool canMoveBase() const { return can(CandyKind::move); }
    bool canDropBase() const { return can(CandyKind::fall); }
    bool canSlopeDropBase() const { return can(CandyKind::fall) && can(CandyKind::slide); }
    bool canMergeBase() const { return can(CandyKind::match); }
    bool isNormalCandyType() const { return can(CandyKind::colour); }
    int getMergeType() const { return can(CandyKind::match) ? 1 : 0; }
    int getMyBeatScore() const { return _kind->score; }
    int getBeatScore() const { return 0; }   // what a hit adds to the level's score
    bool canBeatTile() const { return can(CandyKind::tile); }

    // --- Asked by rules and effects, so that nobody needs the header of a type ---
    virtual WIN_CANDY getGoal() const { return _kind->goal; }   // what its end counts for
    virtual bool helps(WIN_CANDY goal) const;                   // whether an X that serves this goal should come here
    virtual bool canBeatByX() const { return true; }
    virtual int getXRank() const { return _kind->xRank; }
    virtual engine::Vec2 getXBeatPos() const;                         // on the board
    virtual zyrutils::TarnixSpine* takeFigure() { return nullptr; }   // for a flight that carries it on
    virtual int getRecordData() const { return _data; }               // as a level file would have it
    virtual GameCandy* getRecorded() { return this; }                 // wrapping ice: what is in it, if anything
    virtual void initIceCandy(const s_candy_mes&) {}                  // ice: freezes this piece into it, or none
    virtual void collect() {}                                         // a filbert that rests on an exit

    // --- A hit: first the marks, then CtlGridMap::beat, which calls `beat` ---
    void setFbBeatType(kFbBeatType type) { _fbBeatType = type; }
    kFbBeatType getFbBeatType() const { return _fbBeatType; }
    void beatBySpe(EFX_TYPE efx, LogicPos from);   // for the next hit only
    void setEfxLevel(EFX_LEVEL level) { _efxLevel = level; }
    void setNeedBeatNaber() { _needBeatNaber = true; }
    void setTouchMerge(bool touched) { _touchMerge = touched; }
    void setIsMerge(bool merged) { _isMerge = merged; }   // it flies into a new special at `setMoveTarPos`
    void setMoveTarPos(LogicPos cell) { _moveTarPos = cell; }
    void setSpe(bool paired) { _spe = paired; }   // half of a pair of specials: it starts no effect of its own
    void setUserOp(bool swapped) { _userOp = swapped; }
    bool isUserOp() const { return _userOp; }
    void setOpCreate() { _opCreate = true; }
    bool isOpCreate() const { return _opCreate; }
    // With `ignoreChangeState` a death frees the cell at once: the caller holds it, or the board refills it.
    void beat(bool ignoreChangeState);
    void fakeBeat();                               // a hit is on its way: the piece stays where it is until then
    void tremble(float seconds, float strength);   // more and more, at most until the next hit

    // --- Kept for the board, which lets it fall, bounce and be pushed ---
    float getInitSpeed() const { return _initSpeed; }
    void setInitSpeed(float speed) { _initSpeed = speed; }
    float getDropTotalTime() const { return _dropTotalTime; }
    void addDropTotalTime(float seconds) { _dropTotalTime += seconds; }
    void resetDropMes() { _initSpeed = _dropTotalTime = 0; }
    int getJumpCount() const { return _jumpCount; }
    void addJumpCount() { ++_jumpCount; }
    void resetJumpCount();   // and back to the middle of its cell, at its full size
    int getDropCount() const { return _dropCount; }
    void addDropCount() { ++_dropCount; }
    void resetDropCount() { _dropCount = 0; }
    engine::Vec2 getCurPos() const { return _push; }
    void setCurPos(engine::Vec2 push) { _push = push; }

    // --- What is seen ---
    virtual engine::Node* getLook() { return this; }   // for shows that go on while the board moves the piece
    virtual void playInAni(float delay);
    virtual void playOutAni(float delay);
    void spawnDropAni();
    virtual void playIdelAni();   // the hint
    virtual void stopIdelAni();
    virtual void playTouchAni() {}
    virtual void playFailureMoveAni() {}
    virtual void playMergeAni() {}
    virtual void playBigBombJump() {}
    virtual void rerollResetAniToInit() {}
    virtual void setIceAni(bool) {}
    virtual bool checkMoveLight() const { return false; }   // whether it would play the next one now
    virtual void playMoveLight() {}

    // Goes without a hit, and gives back what it has taken from the level. Its cell is the caller's care.
    void removeSelf();

protected:
    struct Death {
        float seconds = 0.25f;   // until the cell is free and the node goes
        bool hide = true;
        bool remove = true;   // false: the class has more to show, and removes the node itself
        bool beside = true;   // hits the four beside it, if a match has asked for that
    };

    virtual void initUI() = 0;
    virtual void beatSelf() = 0;
    virtual void showDeadEfx() {}
    virtual void showMoveEfx() {}                                        // instead, on its way into a new special
    virtual bool takesHitBeside(CANDY_COLOR) { return _kind->beside; }   // of a match of this colour

    // The usual end: `dead`, the hits beside it that a match has asked for, and out of its cell.
    void die(const Death& how);
    // The account of an end: sounds, goal with its flight, what is shown, the tile below.
    void dead();
    bool countGoal(bool fly);   // one unit of `getGoal`; false when the level needs none
    // Empties the cell, which can be refilled after that time.
    void leaveCell(float seconds);
    void holdCellFor(float seconds);
    void countColor(Ticket& ticket) const;   // for the spawner, until the ticket is settled

    int _data = 0;
    bool _isDisplayOnly = false;
    bool _ignoreChangeState = false;
    bool _spe = false;
    bool _isGoalCounted = false;
    EFX_TYPE _beatEfxType = kNoEfx;   // what hits it at the moment
    LogicPos _beatEfxPos;
    EFX_LEVEL _efxLevel = kEfxAll;
    LogicPos _moveTarPos;
    Ticket _allowance;   // of the types that a level allows only so many of

private:
    bool can(CandyKind::Can what) const { return _kind->can & what; }
    void beatNaberByDead();

    const CandyKind* _kind = nullptr;
    CANDY_COLOR _candyColor = kNoColor;
    LogicPos _logicPos;
    Ticket _colorCount;

    kFbBeatType _fbBeatType{};
    bool _needBeatNaber = false, _touchMerge = false, _isMerge = false;
    bool _userOp = false, _opCreate = false;

    float _initSpeed = 0, _dropTotalTime = 0;
    int _jumpCount = 0, _dropCount = 0;
    engine::Vec2 _push;
};
