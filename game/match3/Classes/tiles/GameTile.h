#pragma once

#include "engine/nodes/Node.h"
#include "game/match3/Classes/M3Types.h"
#include "game/match3/Classes/tiles/TileObj.h"

#include <optional>

class CtlGrid;
namespace zyrutils {
class TarnixLayer;
}

// The ground of a cell and all that lies on it: paper, lock, curtain, honey, a portal's end, a spawner's sign.
// It decides which of them takes a hit, and it keeps the cell out of the game while something is going on there.
class GameTile : public engine::Node {
public:
    static GameTile* create();
    // Makes its objects and draws its square, by the cell's attribute word.
    void tileInit(LogicPos cell, uint32_t attributes);

    LogicPos getLogicPos() const { return _logicPos; }
    uint32_t getTileAttr() const { return _tileAttr; }
    bool isFakeTile() const { return _isFake; }   // a cell without ground
    bool isLock() const { return _lockCount != 0; }
    bool hasPaper() const { return find(TileObj::kPaper); }
    bool hasPet() const;   // under a mask that is still whole
    bool hasHoney() const { return _hasHoney; }
    bool honeyFinish() const { return _honeyFinish; }
    ZYR_DIR getHorseRoadDir() const { return _horseRoadDir; }
    TileObj* getObjPuzzle() const { return find(TileObj::kPuzzle); }
    TileObj* getObjCurtain() const { return find(TileObj::kCurtain); }
    bool canMergeBase() const;

    // --- Holding ---
    // The cell takes no hit and no piece until every hold is over. Then a piece in it rests, and an empty one is
    // refilled. Nobody else makes a cell kGridBeaten, so that none stays so for good.
    void hold();
    void letGo();
    void holdFor(float seconds);
    bool isHeld() const { return _holds > 0; }

    // --- Hits ---
    void beat(kFbBeatType type);   // the first of puzzle, curtain, lock, paper and pet mask takes it
    const engine::RefVector<TileObj>& getBeatTileObjArr() const { return _beatObjects; }
    void removeTileObj(TileObj* object);
    void reduceLockCount();
    int getBeatScore() const;   // of what takes the next hit
    void honeyEffect(kFbBeatType type);

    // --- Marks ---
    void initPortal(const s_portal& portal);   // keeps a copy for the end that lies here
    const s_portal* isPortalBegin() const { return _portalBegin ? &*_portalBegin : nullptr; }
    const s_portal* isPortalEnd() const { return _portalEnd ? &*_portalEnd : nullptr; }
    void initSpawnNd(int kind);
    void playDropAni();

    // --- What is seen ---
    void playInAni(float delay, float duration);
    void playOutAni(float delay);
    // These answer whether something has reacted.
    bool playTouchAni();
    bool playLockIdelAni();
    bool stopLockIdelAni();
    void playHorseRoadLight();

private:
    TileObj* find(TileObj::Type type) const;
    CtlGrid* cell() const;   // null once the level is over
    static void settle(CtlGrid& cell);
    void drawBg();
    zyrutils::TarnixLayer* addMark(const std::string& file);

    LogicPos _logicPos;
    uint32_t _tileAttr = 0;
    bool _isFake = false, _hasHoney = false, _honeyFinish = false;
    int _lockCount = 0;
    int _holds = 0;
    unsigned _timedHolds = 0;   // so far; numbers their timers
    ZYR_DIR _horseRoadDir = kNoDir;
    engine::RefVector<TileObj> _objects;
    engine::RefVector<TileObj> _beatObjects;   // those that take hits, in that order

    std::optional<s_portal> _portalBegin, _portalEnd;
    int _spawnKind = 0;
    engine::WeakPtr<engine::Node> _marks;   // carries portals and sign, so that fading doesn't halt their timelines
    engine::WeakPtr<zyrutils::TarnixLayer> _sign;
};
