#include "game/match3/Classes/pieces/GameCandy.h"

#include "engine/actions/act.h"
#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/effects/EfxShake.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Shows.h"
#include "game/match3/Classes/player/CtlAudioMgr.h"
#include "game/match3/Classes/rules/CtlSpawnRate.h"
#include "game/match3/Classes/tiles/CellHold.h"
#include "game/zyr_utils/tools/Chance.h"

using namespace engine;
using cells::board;

namespace {

constexpr int kTrembleTag = 3101;

CANDY_COLOR drawColor() {
    const auto ofLevel = cells::anyOf(CtlSpawnRate::getInstance()->getInitColorArray());
    return ofLevel ? *ofLevel : CANDY_COLOR(zyrutils::randomInt(kColorRed, kColorOrange));
}

}   // namespace

void GameCandy::candyInit(LogicPos cell, CANDY_TYPE type, CANDY_COLOR color, int data, bool displayOnly) {
    _kind = CandyKind::of(type);
    _logicPos = cell;
    _data = data;
    _isDisplayOnly = displayOnly;
    setCascadeOpacityEnabled(true);
    if (can(CandyKind::colour)) _candyColor = color >= kColorRed && color <= kColorOrange ? color : drawColor();
    countColor(_colorCount);
    initUI();
}

void GameCandy::countColor(Ticket& ticket) const {
    if (_candyColor == kNoColor || _isDisplayOnly) return;
    CtlSpawnRate::getInstance()->addExistColor(_candyColor);
    ticket.take([color = _candyColor](bool) { CtlSpawnRate::getInstance()->reduceExistColor(color); });
}

// --- For the X ---

bool GameCandy::helps(WIN_CANDY goal) const {
    return goal == getGoal() && goal != kGoalX && goal != kGoalRainbow;
}

Vec2 GameCandy::getXBeatPos() const {
    return cells::pointOf(_logicPos);
}

// --- Hits ---

void GameCandy::beatBySpe(EFX_TYPE efx, LogicPos from) {
    _beatEfxType = efx;
    _beatEfxPos = from;
}

void GameCandy::beat(bool ignoreChangeState) {
    _ignoreChangeState = ignoreChangeState;
    if (Action* trembling = actionTagged(kTrembleTag)) {
        halt(trembling);
        setPosition(cells::pointOf(_logicPos));
    }
    const GameTile* tile = board().getTile(_logicPos);
    if (tile && !tile->isHeld()) board().setState(_logicPos, kGridIdle);
    beatSelf();
    _beatEfxType = kNoEfx;
}

void GameCandy::fakeBeat() {
    board().setState(_logicPos, kGridPreHit);
}

void GameCandy::tremble(float seconds, float strength) {
    haltTagged(CtlGridMap::kNudgeTag);
    setPosition(cells::pointOf(_logicPos));
    run(EfxShake::create(seconds, strength))->setTag(kTrembleTag);
}

void GameCandy::die(const Death& how) {
    const CellHold meanwhile(_logicPos);
    dead();
    if (how.hide) setVisible(false);
    if (how.beside && _needBeatNaber) beatNaberByDead();
    leaveCell(how.seconds);
    if (how.remove) once("GameCandy_dead", how.seconds, [this](float) { removeSelf(); });
}

void GameCandy::dead() {
    _colorCount.spend();
    _allowance.spend();
    CtlAudioMgr* audio = CtlAudioMgr::getInstance();
    if (_beatEfxType == kNoEfx) audio->playFallEffect();
    if (std::exchange(_touchMerge, false) || _beatEfxType != kNoEfx) audio->playMergeEffect();

    _isGoalCounted = countGoal(true);
    if (_isMerge)
        showMoveEfx();
    else
        showDeadEfx();
    if (GameTile* tile = board().getTile(_logicPos); tile && canBeatTile()) tile->beat(_fbBeatType);
}

bool GameCandy::countGoal(bool fly) {
    return CtlWinCondition::getInstance()->checkCandyCondition(this, _fbBeatType, fly);
}

void GameCandy::beatNaberByDead() {
    for (const ZYR_DIR dir : m3::kDirections) {
        const LogicPos beside = m3::neighbour(_logicPos, dir);
        const GameTile* tile = m3::onBoard(beside) ? board().getTile(beside) : nullptr;
        if (!tile) continue;
        GameCandy* piece = board().getCandy(beside);
        if (tile->getObjCurtain() || (!tile->isLock() && piece && piece->takesHitBeside(_candyColor)))
            board().beat(beside, _fbBeatType, false);
    }
}

void GameCandy::leaveCell(float seconds) {
    if (board().getCandy(_logicPos) != this) return;
    const CellHold meanwhile(_logicPos);
    board().setCandy(_logicPos, nullptr);
    if (!_ignoreChangeState) holdCellFor(seconds);
}

void GameCandy::holdCellFor(float seconds) {
    cells::holdFor(_logicPos, seconds);
}

void GameCandy::removeSelf() {
    _colorCount.giveBack();
    _allowance.giveBack();
    leave();
    clear();
}

// --- What is seen ---

void GameCandy::resetJumpCount() {
    _jumpCount = 0;
    setPosition(cells::pointOf(_logicPos));
    setScale(1);
}

void GameCandy::playInAni(float delay) {
    shows::fadeIn(this, delay);
}

void GameCandy::playOutAni(float delay) {
    shows::fadeOut(this, delay);
}

void GameCandy::spawnDropAni() {
    setOpacity(0);
    run(act::ease(Ease::in, act::fadeIn(0.1f), 3));
}

void GameCandy::playIdelAni() {
    const GameTile* tile = board().getTile(_logicPos);
    if (tile && tile->isLock()) board().playLockIdelAni(_logicPos);
}

void GameCandy::stopIdelAni() {
    board().stopLockIdelAni(_logicPos);
}
