// A frame of the board: falls, matches, the player's swaps, and what is due at rest.

#include "engine/schedule/Scheduler.h"
#include "game/match3/Classes/M3Events.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/account/CtlGameInput.h"
#include "game/match3/Classes/account/CtlGameLose.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/board/CtlGridMap.h"
#include "game/match3/Classes/pieces/GameCandy.h"
#include "game/match3/Classes/pieces/LevelPieces.h"
#include "game/match3/Classes/player/CtlAudioMgr.h"
#include "game/match3/Classes/rules/CtlCandyIdel.h"
#include "game/match3/Classes/rules/CtlCandyMerge.h"
#include "game/match3/Classes/rules/CtlCandyReroll.h"
#include "game/match3/Classes/statistics/M3LevelEventStatisticalCenter.h"
#include "game/match3/Classes/tutorial/CtlTutorial.h"

#include <algorithm>
#include <utility>

namespace {

constexpr float kHintAfter = 5;
constexpr float kStuckAfter = 3;     // without any change, a level may end although a cell is busy
constexpr float kLongestWork = 15;   // or an effect, which may send its beams to a whole board before one cell changes
constexpr float kLongestCover = 2;   // a special's effect has long passed by then

// After a win, from so many seconds on everything runs another tenth faster.
constexpr float kHurrySteps[] = {1, 1.5f, 2, 2.5f, 3.5f, 4.5f};

}   // namespace

void CtlGridMap::update(float seconds) {
    const CtlWinCondition& goals = *CtlWinCondition::getInstance();
    if (goals.isPopGameWinLy() || CtlGameLose::getInstance()->isPopGameLose()) return endHurry();
    _quietTime += seconds;
    if (goals.isGameWin()) hurry(seconds);

    eachCell([&](CtlGrid& cell) {
        checkForgotten(cell, seconds);
        checkJumpMove(cell);
        checkNeedFill(cell);
        checkDropPosition(cell, seconds);
        checkFilbertCollect(cell);
    });
    checkMerge();
    checkExchangeCandy();

    if (!_moveRulesDone && isGridMapStable()) {
        _moveRulesDone = true;
        levelpieces::countMove();
        levelpieces::boardRested();
    }
    levelpieces::step();
    checkTipAndRello(seconds);
}

void CtlGridMap::resetSpecialCandyRun() {
    if (!std::exchange(_moveRulesDone, false)) levelpieces::countMove();   // the move before, which never came to rest
    CtlMoveLimit::getInstance()->reduceMoveNum();
    eachCell([](CtlGrid& cell) { cell.forgetGapsWay(); });
}

bool CtlGridMap::isGridMapStable() {
    _stable = std::ranges::all_of(_cells, [](const std::optional<CtlGrid>& cell) {
        return !cell || cell->getState() == kGridEmpty || cell->getState() == kGridIdle;
    });
    if (_stable) engine::events().send(m3::event::kGridStable);
    return _stable;
}

void CtlGridMap::stopTip() {
    _idleTime = 0;
    _tipShown = false;
    CtlCandyIdel::getInstance()->stopTip();
}

// Only what it has set itself: an ad may hold the time still meanwhile.
void CtlGridMap::endHurry() {
    if (std::exchange(_speed, 1.f) != 1) engine::scheduler().setTimeScale(1);
}

void CtlGridMap::hurry(float seconds) {
    _winTime += seconds;
    const float speed =
        1 + 0.1f * float(std::ranges::count_if(kHurrySteps, [&](float from) { return _winTime >= from; }));
    if (std::exchange(_speed, speed) != speed) engine::scheduler().setTimeScale(speed);
}

// Two states wait for somebody else, who may have been kept from coming.
void CtlGridMap::checkForgotten(CtlGrid& cell, float seconds) {
    if (cell.getState() == kGridPassing) return cell.getCandy() ? land(cell) : cell.setState(kGridEmpty);
    if (cell.getState() != kGridCovered || cell.wait(seconds) < kLongestCover) return;
    cell.setState(cell.getCandy() ? kGridIdle : kGridEmpty);
    beat(cell.getLogicPos(), kBeatByMatch, false);
}

void CtlGridMap::checkFilbertCollect(CtlGrid& cell) {
    if (isContainAttr(cell.getLogicPos(), m3::kFilbertExit) && cell.canTouchMove() &&
        cell.getCandy()->getType() == kCandyFilbert)
        cell.getCandy()->collect();
}

void CtlGridMap::checkMerge() {
    CtlCandyMerge::getInstance()->startCheckMerge(std::exchange(_checkMerge, {}));
}

void CtlGridMap::checkExchangeCandy() {
    for (size_t i = 0; i < _swaps.size();) {
        if (judge(s_grid_exchange(_swaps[i])))
            _swaps.erase(_swaps.begin() + long(i));
        else
            ++i;
    }
}

bool CtlGridMap::judge(const s_grid_exchange& swap) {
    const auto bothAre = [&](GRID_STATE state) { return getState(swap.from) == state && getState(swap.to) == state; };
    if (bothAre(kGridSwapping)) return false;
    const bool unmatched = bothAre(kGridSwapped);
    // Its match waits for a piece that still falls.
    if (unmatched && (_checkMerge[m3::indexOf(swap.from)] || _checkMerge[m3::indexOf(swap.to)])) return false;

    for (const LogicPos cell : {swap.from, swap.to}) {
        if (getState(cell) != kGridSwapping && getState(cell) != kGridSwapped) continue;
        GameCandy* candy = getCandy(cell);
        if (candy) candy->setUserOp(false);
        if (candy) candy->setTouchMerge(false);
        if (!unmatched) setState(cell, candy ? kGridIdle : kGridEmpty);
    }
    if (!unmatched) {
        resetSpecialCandyRun();
        return true;
    }
    m3::operationStatistics().addInvaildStep();
    M3GVar::_IG_TileMap->playTouchMoveNormal(swap.from, swap.to, true);
    CtlMoveLimit::getInstance()->changeFakeMoveNum(1);
    return true;
}

void CtlGridMap::checkTipAndRello(float seconds) {
    const bool atRest = isGridMapStable() && _checkMerge.none() && !levelpieces::isBusy();
    if (!atRest) _rerollCheckPending = true;
    if (atRest) _idleTime += seconds;

    if (atRest && M3GVar::_IG_TileMap->canSwap() && std::exchange(_rerollCheckPending, false)) {
        CtlAudioMgr::getInstance()->resetFallEffectCombo();
        if (!CtlCandyIdel::getInstance()->checkHaveEffectiveCandyExchange()) {
            stopTip();
            CtlCandyReroll::getInstance()->startReroll();
        }
    }
    if (atRest && _idleTime > kHintAfter && CtlGameInput::getInstance()->canInput() && !std::exchange(_tipShown, true))
        if (!CtlTutorial::getInstance()->getCurrentTutorial()) CtlCandyIdel::getInstance()->startTip();

    if (!atRest && _quietTime <= (levelpieces::isBusy() ? kLongestWork : kStuckAfter)) return;
    if (!CtlWinCondition::getInstance()->checkPopGameWinLy()) CtlGameLose::getInstance()->checkPopGameLoseLy();
}
