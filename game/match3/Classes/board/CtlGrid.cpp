#include "game/match3/Classes/board/CtlGrid.h"

#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/board/CtlGridMap.h"
#include "game/match3/Classes/pieces/GameCandy.h"
#include "game/match3/Classes/tiles/GameTile.h"

#include <utility>

namespace {

enum Flag : unsigned {
    kAwaited = 1,
    kGives = 2,
    kNeedsPiece = 4,
    kTouchable = 8,
    kHittable = 16,
    kMatches = 32,
    kDelaysMatch = 64,
    kFalls = 128,
    kBounces = 256,
    kMarkable = 512,
    kOpenToHorse = 1024,
};

constexpr unsigned kStanding = kAwaited | kGives | kTouchable | kHittable | kMatches | kMarkable;

// By GRID_STATE.
constexpr unsigned kFlags[] = {
    kNeedsPiece | kOpenToHorse,                    // empty
    kStanding | kOpenToHorse,                      // idle
    kAwaited,                                      // lent
    kAwaited | kMatches | kDelaysMatch | kFalls,   // receiving
    kAwaited | kGives | kMatches,                  // passing
    kStanding | kBounces,                          // landed
    kAwaited | kNeedsPiece,                        // waiting
    kAwaited,                                      // beaten
    kAwaited,                                      // swapping
    kAwaited | kHittable | kMatches,               // swapped
    kAwaited | kHittable | kMarkable,              // covered
    kAwaited | kHittable,                          // pre-hit
    kAwaited | kOpenToHorse,                       // horse path
};

}   // namespace

void CtlGrid::setState(GRID_STATE state) {
    const GRID_STATE before = std::exchange(_preState, state);
    _state = _rules = state;
    CtlGridMap& board = *CtlGridMap::getInstance();
    _waited = 0;
    if (state != before && canMerge()) board.addCheckMergeGrid(this);
    if (before == kGridLanded && _candy) _candy->resetJumpCount();
    if (M3GVar::_IG_TileMap) M3GVar::_IG_TileMap->resetSelectGrid(this);
    board.resetStatePassTime();
}

void CtlGrid::setPreState(GRID_STATE state) {
    _preState = std::exchange(_state, state);
}

GameTile* CtlGrid::getTile() const {
    return _tile;
}

void CtlGrid::setTile(GameTile* tile) {
    _tile = tile;
}

GameCandy* CtlGrid::getCandy() const {
    return _candy;
}

void CtlGrid::setCandy(GameCandy* candy) {
    _candy = candy;
    if (!candy) return;
    candy->updateLogicPos(_pos);
    forgetGapsWay();
}

void CtlGrid::takeGapOf(const CtlGrid& taker) {
    _gapsWay = taker._gapsWay;
    _gapsWay.set(size_t(m3::indexOf(taker._pos)));
}

bool CtlGrid::canVerDrop() const {
    return allowsMove(kAwaited) && (!_candy || _candy->canDropBase());
}

bool CtlGrid::canSlopeDrop() const {
    return allowsMove(kGives) && (!_candy || _candy->canSlopeDropBase());
}

bool CtlGrid::canDrop() const {
    return allowsMove(kGives) && _candy && _candy->canDropBase();
}

bool CtlGrid::needCheckFill() const {
    return allowsMove(kNeedsPiece);
}

bool CtlGrid::canTouchMove() const {
    return allowsMove(kTouchable) && _candy && _candy->canMoveBase();
}

bool CtlGrid::canBeat() const {
    return allowsHit(kHittable);
}

bool CtlGrid::canFakeBeat() const {
    return allowsHit(kMarkable);
}

bool CtlGrid::canMerge() const {
    return allows(kMatches) && _candy && _candy->canMergeBase() && _tile->canMergeBase();
}

bool CtlGrid::canStopMerge() const {
    return allows(kDelaysMatch);
}

bool CtlGrid::needChangeDopPosition() const {
    return allows(kFalls);
}

bool CtlGrid::needJumpMove() const {
    return allows(kBounces);
}

HorseWay CtlGrid::canHorseExchange() const {
    if (!(kFlags[_rules] & kOpenToHorse)) return kWayBusy;
    if (isTileLock()) return kWayBlocked;
    return !_candy || _candy->canMoveBase() || _candy->getType() == kCandyHorse ? kWayFree : kWayBlocked;
}

bool CtlGrid::isTileLock() const {
    return _tile && _tile->isLock();
}

bool CtlGrid::isTilePuzzle() const {
    return _tile && _tile->getObjPuzzle();
}

void CtlGrid::setNeedBeatNaber() {
    if (_candy && !isTileLock()) _candy->setNeedBeatNaber();
}

bool CtlGrid::allows(unsigned flag) const {
    return kFlags[_rules] & flag && _tile && !_tile->isFakeTile();
}

bool CtlGrid::allowsMove(unsigned flag) const {
    return allows(flag) && !_tile->isLock();
}

// A lock can be hit although nothing is behind it.
bool CtlGrid::allowsHit(unsigned flag) const {
    return !isTilePuzzle() && (kFlags[_rules] & flag || (_state == kGridEmpty && isTileLock()));
}
