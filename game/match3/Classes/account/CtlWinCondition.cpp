#include "game/match3/Classes/account/CtlWinCondition.h"

#include "game/match3/Classes/M3Events.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/UI/game/CellGoal.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/account/CtlGameInput.h"
#include "game/match3/Classes/account/CtlLevelEnd.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/board/CtlGridMap.h"
#include "game/match3/Classes/flights/ColEfx.h"
#include "game/match3/Classes/level/CtlLevelData.h"
#include "game/match3/Classes/pieces/GameCandy.h"
#include "game/match3/Classes/player/PlayerData.h"
#include "game/match3/Classes/statistics/M3LevelEventStatisticalCenter.h"

#include <algorithm>

namespace {

CellGoal* cellOf(int index) {
    return M3GVar::_lyGame ? M3GVar::_lyGame->getCellGoal(index) : nullptr;
}

void countAtOnce(int index) {
    if (CellGoal* cell = cellOf(index)) cell->updateLbGoal(1);
}

}   // namespace

void CtlWinCondition::init() {
    *this = {};
    for (const s_win_condition& goal : CtlLevelData::getInstance()->getWinCondition()) {
        _goals.push_back(goal.type);
        _remaining.push_back(goal.count);
    }
    _flights.resize(std::max(_flights.size(), _goals.size()));
}

void CtlWinCondition::exit() {
    _winFlowOpen = _skip = false;
}

// --- Counting ---

WIN_CANDY CtlWinCondition::getCandyConditionName(GameCandy* candy) const {
    return candy->getGoal();
}

template <class Show> bool CtlWinCondition::collect(WIN_CANDY goal, kFbBeatType how, Show show) {
    const int index = getConditionIndex(goal);
    if (index < 0 || _remaining[size_t(index)] <= 0) return false;
    const bool complete = --_remaining[size_t(index)] == 0;
    m3::goalStatistics().addCollectNum(goal, 1, how);
    show(index);
    if (complete) checkAllConditionDone();
    return true;
}

bool CtlWinCondition::checkCandyCondition(GameCandy* candy, kFbBeatType how, bool fly) {
    const WIN_CANDY goal = candy->getGoal();
    if (!fly) return checkWinCandyCondition(goal, how);
    return collect(goal, how, [&](int) { ColEfxFactory::create(goal)->startFlyAnim(candy); });
}

bool CtlWinCondition::checkTileCondition(TileObj* object, WIN_CANDY goal, kFbBeatType how) {
    return collect(goal, how, [&](int) { ColEfxFactory::create(goal)->startFlyAnim(object, goal); });
}

bool CtlWinCondition::checkWinCandyCondition(WIN_CANDY goal, kFbBeatType how) {
    return collect(goal, how, countAtOnce);
}

int CtlWinCondition::getConditionIndex(WIN_CANDY goal) const {
    const auto found = std::ranges::find(_goals, goal);
    return found == _goals.end() ? -1 : int(found - _goals.begin());
}

int CtlWinCondition::getNeedCollectNum(WIN_CANDY goal) const {
    const int index = getConditionIndex(goal);
    return index < 0 ? 0 : _remaining[size_t(index)];
}

std::vector<WIN_CANDY> CtlWinCondition::getNeedColWinType() const {
    std::vector<WIN_CANDY> open;
    for (size_t i = 0; i < _goals.size(); ++i)
        if (_remaining[i] > 0) open.push_back(_goals[i]);
    return open;
}

int CtlWinCondition::getConditionNum() const {
    int sum = 0;
    for (const int count : _remaining) sum += std::max(count, 0);
    return sum;
}

engine::Vec2 CtlWinCondition::getGoalPosition(int index) const {
    const CellGoal* cell = cellOf(index);
    if (cell) return cell->getParent()->toWorld(cell->getPosition());
    return M3GVar::_lyGame ? M3GVar::_lyGame->getLimitPos() : engine::Vec2();
}

// --- The win ---

bool CtlWinCondition::isGameWin() const {
    return CtlLevelEnd::getInstance()->was(kM3LevelWon);
}

void CtlWinCondition::checkAllConditionDone() {
    if (getConditionNum() == 0 && CtlLevelEnd::getInstance()->end(kM3LevelWon))
        CtlGameInput::getInstance()->enableInput(false, m3::lock::kWin);
}

bool CtlWinCondition::checkPopGameWinLy() {
    if (!isGameWin() || _winFlowOpen) return _winFlowOpen;
    giveUpFlightsLater();
    if (ColEfx::getEfxCount() > 0) return false;

    const CtlMoveLimit& moves = *CtlMoveLimit::getInstance();
    const int left = std::max(moves.getMoveLimit(), 0), all = left + moves.getUseMoveLimit();
    PlayerData::getInstance()->updateLast10MoveRates(all > 0 ? float(left) / float(all) : 0);
    CtlGridMap::getInstance()->endHurry();
    CtlGridMap::getInstance()->stopTip();
    engine::events().send(m3::event::kTutorialFinish);
    M3GVar::_lyGame->stopLoopAudio();
    _winFlowOpen = true;
    if (M3GVar::_isMiniGame)
        M3GVar::_lyGame->miniGameWin();
    else
        playBonusTime();
    return true;
}

// A flight that never lands mustn't keep the win away for good.
void CtlWinCondition::giveUpFlightsLater() {
    M3GVar::_IG_TileMap->once("resetEfxCount1", 3.5f, [](float) { ColEfx::resetEfxCount(); });
}
