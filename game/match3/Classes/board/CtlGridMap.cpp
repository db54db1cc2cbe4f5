#include "game/match3/Classes/board/CtlGridMap.h"

#include "game/match3/Classes/level/CtlLevelData.h"
#include "game/match3/Classes/pieces/GameCandy.h"
#include "game/match3/Classes/tiles/GameTile.h"

using engine::Vec2;

void CtlGridMap::init() {
    exit();
    _attributes = CtlLevelData::getInstance()->getTileMap();
    for (int i = 0; i < m3::kCells; ++i)
        if (_attributes[i] & m3::kIsCell) _cells[i].emplace(m3::cellAt(i));
}

void CtlGridMap::exit() {
    endHurry();
    const Vec2 offset = _offset;   // for what still flies about
    *this = {};
    _offset = offset;
}

// --- Cells ---

const CtlGrid* CtlGridMap::getCtlGrid(LogicPos cell) const {
    if (!(cell.x > -1 && cell.x < m3::kColumns && cell.y > -1 && cell.y < m3::kRows)) return nullptr;
    const std::optional<CtlGrid>& found = _cells[m3::indexOf(cell)];
    return found ? &*found : nullptr;
}

GameTile* CtlGridMap::getTile(LogicPos cell) const {
    const CtlGrid* grid = getCtlGrid(cell);
    return grid ? grid->getTile() : nullptr;
}

GameCandy* CtlGridMap::getCandy(LogicPos cell) const {
    const CtlGrid* grid = getCtlGrid(cell);
    return grid ? grid->getCandy() : nullptr;
}

GRID_STATE CtlGridMap::getState(LogicPos cell) const {
    const CtlGrid* grid = getCtlGrid(cell);
    return grid ? grid->getState() : kGridEmpty;
}

bool CtlGridMap::canTouchMove(LogicPos cell) const {
    const CtlGrid* grid = getCtlGrid(cell);
    return grid && grid->canTouchMove();
}

bool CtlGridMap::isContainAttr(LogicPos cell, uint32_t mask) const {
    return m3::onBoard(cell) && _attributes[m3::indexOf(cell)] & mask;
}

const s_portal* CtlGridMap::isPortalBegin(LogicPos cell) const {
    const GameTile* tile = getTile(cell);
    return tile ? tile->isPortalBegin() : nullptr;
}

const s_portal* CtlGridMap::isPortalEnd(LogicPos cell) const {
    const GameTile* tile = getTile(cell);
    return tile ? tile->isPortalEnd() : nullptr;
}

void CtlGridMap::setTile(LogicPos cell, GameTile* tile) {
    if (CtlGrid* grid = getCtlGrid(cell); grid && m3::onBoard(cell)) grid->setTile(tile);
}

void CtlGridMap::setCandy(LogicPos cell, GameCandy* candy) {
    if (CtlGrid* grid = getCtlGrid(cell); grid && m3::onBoard(cell)) grid->setCandy(candy);
}

void CtlGridMap::setState(LogicPos cell, GRID_STATE state) {
    if (CtlGrid* grid = getCtlGrid(cell)) grid->setState(state);
}

Vec2 CtlGridMap::getGridPosition(LogicPos cell) const {
    return _offset + Vec2(cell.x + 0.5f, m3::kRows - cell.y - 0.5f) * m3::kCellSize;
}

// --- Hits ---

void CtlGridMap::beat(LogicPos cell, kFbBeatType how, bool ignoreChangeState) {
    const CtlGrid* grid = getCtlGrid(cell);
    if (!grid || !grid->canBeat()) return;
    if (grid->isTileLock()) return grid->getTile()->beat(how);
    if (GameCandy* candy = grid->getCandy()) {
        candy->setFbBeatType(how);
        candy->beat(ignoreChangeState);
    }
}

bool CtlGridMap::fakeBeat(LogicPos cell) {
    const CtlGrid* grid = getCtlGrid(cell);
    if (!grid || !grid->canFakeBeat() || !grid->getCandy()) return false;
    grid->getCandy()->fakeBeat();
    return true;
}

namespace {

// Null where a lock or a fixed piece keeps honey away.
GameTile* groundOpenToHoney(const CtlGrid* cell) {
    if (!cell || cell->isTileLock()) return nullptr;
    return !cell->getCandy() || cell->getCandy()->canMoveBase() ? cell->getTile() : nullptr;
}

}   // namespace

bool CtlGridMap::canInfectHoney(LogicPos cell) const {
    const GameTile* tile = groundOpenToHoney(getCtlGrid(cell));
    return tile && tile->hasHoney();
}

void CtlGridMap::honeyEffect(LogicPos cell, kFbBeatType how) {
    if (GameTile* tile = groundOpenToHoney(getCtlGrid(cell))) tile->honeyEffect(how);
}

void CtlGridMap::honeyEffect(LogicPos from, LogicPos to, kFbBeatType how) {
    if (canInfectHoney(from)) honeyEffect(to, how);
}

void CtlGridMap::playTouchAni(LogicPos cell) {
    if (GameTile* tile = getTile(cell); tile && tile->playTouchAni()) return;
    if (GameCandy* candy = getCandy(cell)) candy->playTouchAni();
}

void CtlGridMap::playLockIdelAni(LogicPos cell) {
    if (GameTile* tile = getTile(cell)) tile->playLockIdelAni();
}

void CtlGridMap::stopLockIdelAni(LogicPos cell) {
    if (GameTile* tile = getTile(cell)) tile->stopLockIdelAni();
}
