#include "game/match3/Classes/tiles/GameTile.h"

#include "engine/render/ShapeNode.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/LevelMemory.h"
#include "game/match3/Classes/pieces/Shows.h"
#include "game/match3/Classes/regions/Outlines.h"
#include "game/match3/Classes/tiles/TileObjKinds.h"
#include "game/zyr_utils/tools/Chance.h"

#include <algorithm>

using namespace engine;
using shows::named;

namespace {

constexpr Color4 kEvenGround{57, 86, 111, 224}, kOddGround{57, 95, 120, 224};

}   // namespace

GameTile* GameTile::create() {
    return createRef<GameTile>();
}

void GameTile::tileInit(LogicPos cell, uint32_t attributes) {
    _logicPos = cell;
    _tileAttr = attributes;
    _isFake = attributes & m3::kNoGround;
    _hasHoney = _honeyFinish = attributes & m3::kHoney;
    for (const TileObjKind& kind : kTileObjKinds) {
        if (!(attributes & kind.bit)) continue;
        const int data = kind.data.of(attributes);
        TileObj* object = TileObjFactory::creatTileObj(cell, kind.bit, data);
        _objects.push(object);
        if (kind.role != TileObjKind::lies) _beatObjects.push(object);
        if (kind.role == TileObjKind::locks) ++_lockCount;
        if (kind.type == TileObj::kHorseRoad && data <= kRight) _horseRoadDir = ZYR_DIR(data);
    }
    if (!_isFake) drawBg();
}

void GameTile::drawBg() {
    IG_TileMap* view = M3GVar::_IG_TileMap;
    if (!view) return;
    const Vec2 middle = cells::pointOf(_logicPos), half(m3::kCellSize / 2, m3::kCellSize / 2);
    const bool isOdd = int(_logicPos.x + _logicPos.y) % 2;
    view->getTileBg()->setBlendFunc(BlendFunc::premultiplied());   // or it would pale in a shock wave's picture
    view->getTileBg()->solidRectangle(middle - half, middle + half, ColorF(isOdd ? kOddGround : kEvenGround));
}

TileObj* GameTile::find(TileObj::Type type) const {
    for (TileObj* object : _beatObjects)
        if (object->getObjType() == type) return object;
    return nullptr;
}

CtlGrid* GameTile::cell() const {
    CtlGrid* cell = cells::board().getCtlGrid(_logicPos);
    return cell && cell->getTile() == this ? cell : nullptr;
}

bool GameTile::hasPet() const {
    const TileObj* mask = find(TileObj::kPetMask);
    return mask && mask->hasPet();
}

bool GameTile::canMergeBase() const {
    return std::ranges::all_of(_objects, [](const TileObj* object) { return object->canMergeBase(); });
}

// --- Holding ---

void GameTile::hold() {
    ++_holds;
    if (CtlGrid* held = cell()) held->setState(kGridBeaten);
}

void GameTile::letGo() {
    if (_holds == 0 || --_holds > 0) return;
    if (CtlGrid* held = cell(); held && held->getState() == kGridBeaten) settle(*held);
}

void GameTile::holdFor(float seconds) {
    hold();
    once(named("hold", ++_timedHolds), seconds, [this](float) { letGo(); });
}

void GameTile::settle(CtlGrid& cell) {
    cell.setState(cell.getCandy() ? kGridIdle : kGridEmpty);
}

// --- Hits ---

void GameTile::beat(kFbBeatType type) {
    const bool shields = isLock();
    if (!_beatObjects.empty()) {
        const RefPtr<TileObj> first = _beatObjects.front();
        first->setFbBeatType(type);
        if (first->beat()) removeTileObj(first);
    }
    // The hit that a shielded piece has been marked for ends here.
    CtlGrid* shielded = shields ? cell() : nullptr;
    if (!shielded) return;
    if (GameCandy* piece = shielded->getCandy()) piece->setIsMerge(false);
    if (shielded->getState() == kGridPreHit || shielded->getState() == kGridCovered) settle(*shielded);
}

void GameTile::removeTileObj(TileObj* object) {
    _beatObjects.erase(object);
    _objects.erase(object);
}

void GameTile::reduceLockCount() {
    --_lockCount;
}

int GameTile::getBeatScore() const {
    return _beatObjects.empty() ? 0 : _beatObjects.front()->getBeatScore();
}

void GameTile::honeyEffect(kFbBeatType type) {
    if (isLock() || _hasHoney) return;
    _hasHoney = true;
    const std::string timeline = named("impact", zyrutils::randomInt(1, 2));
    shows::Scene* drop = shows::put(shows::scene("honey_build"), shows::Layer::candy, cells::pointOf(_logicPos), 20);
    shows::playOnce(drop, timeline);
    workLater(this, "honey_reBuild", std::max(drop->getAnimTime(timeline) - 0.1f, 0.05f), [this, type] {
        _honeyFinish = true;
        Outlines::get().honeyGrew();
        CtlWinCondition::getInstance()->checkWinCandyCondition(kGoalHoney, type);
    });
}

// --- Marks ---

shows::Scene* GameTile::addMark(const std::string& file) {
    if (!_marks) _marks = shows::put(shows::carrier(nullptr), shows::Layer::marks, cells::pointOf(_logicPos));
    return shows::put(shows::ownScene(file), _marks);
}

void GameTile::initPortal(const s_portal& portal) {
    if (m3::entranceOf(portal) == _logicPos) {
        _portalBegin = portal;
        if (portal.animated) addMark("efx_portal_A");
    }
    if (m3::exitOf(portal) == _logicPos) {
        _portalEnd = portal;
        if (portal.animated) addMark("efx_portal_B");
    }
}

void GameTile::initSpawnNd(int kind) {
    _spawnKind = kind | (_tileAttr & m3::kFilbertEntry ? 1 : 0);
    if (_spawnKind < 1) return;
    _sign = addMark("efx_signs");
    _sign->playAnim(named(_spawnKind, "_init"));
}

void GameTile::playDropAni() {
    if (_sign) _sign->playAnim(named(_spawnKind, "_drop"));
}

// --- What is seen ---

void GameTile::playInAni(float delay, float duration) {
    if (_marks) shows::fadeIn(_marks, delay, duration);
    for (TileObj* object : _objects) object->playInAni(delay);
}

void GameTile::playOutAni(float delay) {
    if (_marks) shows::fadeOut(_marks, delay);
    for (TileObj* object : _objects) object->playOutAni(delay);
}

bool GameTile::playTouchAni() {
    return std::ranges::any_of(_objects, [](TileObj* object) { return object->playTouchAni(); });
}

bool GameTile::playLockIdelAni() {
    return std::ranges::count_if(_objects, [](TileObj* object) { return object->playLockIdelAni(); }) > 0;
}

bool GameTile::stopLockIdelAni() {
    return std::ranges::count_if(_objects, [](TileObj* object) { return object->stopLockIdelAni(); }) > 0;
}

void GameTile::playHorseRoadLight() {
    for (TileObj* object : _objects) object->playHorseRoadLight();
}
