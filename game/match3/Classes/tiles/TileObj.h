#pragma once

#include "engine/nodes/Node.h"
#include "game/match3/Classes/M3Types.h"

class GameTile;

// What lies on a cell without being its piece: paper under it, a lock or a curtain over it, a road, an exit.
// It puts itself into its layer of the board view; its tile hands it the hits.
class TileObj : public engine::Node {
public:
    enum Type { kLock = 1, kPetMask, kPaper, kPet, kFilbertCollect, kHorseRoad = 7, kPuzzle, kCurtain };

    void objInit(LogicPos cell, Type type, int data);
    LogicPos getLogicPos() const { return _logicPos; }
    Type getObjType() const { return _objType; }
    virtual int getTileObjData() const { return 0; }     // the hits that it still takes
    virtual bool canMergeBase() const { return true; }   // whether the cell's piece may match
    virtual bool hasPet() const { return false; }        // a mask that shows one
    virtual int getBeatScore() const { return 0; }

    void setFbBeatType(kFbBeatType type) { _fbBeatType = type; }
    kFbBeatType getFbBeatType() const { return _fbBeatType; }
    // True: it is destroyed, and its tile forgets it. The node goes when it has shown that.
    virtual bool beat() { return false; }

    virtual void playInAni(float delay);
    virtual void playOutAni(float delay);
    // These answer whether it has reacted.
    virtual bool playTouchAni() { return false; }
    virtual bool playLockIdelAni() { return false; }
    virtual bool stopLockIdelAni() { return false; }
    virtual void playHorseRoadLight() {}

protected:
    virtual void initUI(int data) = 0;
    void lieAt(int z);        // on its cell, in the candy layer
    GameTile* tile() const;   // null once the level is over

private:
    LogicPos _logicPos;
    Type _objType{};
    kFbBeatType _fbBeatType{};
};

struct TileObjFactory {
    // By its bit in a cell's attribute word. Autoreleased; null for a bit that stands for no object.
    static TileObj* creatTileObj(LogicPos cell, uint32_t bit, int data);
};
