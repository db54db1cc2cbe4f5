#include "game/match3/Classes/account/CtlMoveLimit.h"

#include "engine/actions/act.h"
#include "engine/time/Clock.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/Match3GameSystem.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/account/CtlGameInput.h"
#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/level/CtlLevelData.h"
#include "game/match3/Classes/player/CtlAudioMgr.h"
#include "game/match3/Classes/pools/ResAsyncMgr.h"
#include "game/match3/Classes/statistics/M3LevelEventStatisticalCenter.h"

using namespace engine;
using zyrutils::TarnixLayer;

namespace {

// Moves more than the level's file says, for the levels up to an id.
int allowanceOf(int level) {
    if (level <= 100) return 0;
    if (level <= 1600) return 2;
    if (level < 3200) return 1;
    return level < 6400 ? 0 : -1;
}

void showMoves() {
    if (M3GVar::_lyGame) M3GVar::_lyGame->updateMove();
}

// The new moves appear in the middle of the screen and fly to their counter.
void flyMovesIn(LyGame& game) {
    const auto arrive = [] {
        showMoves();
        CtlGameInput::getInstance()->enableInput(true, m3::lock::kMoveLimit);
    };
    TarnixLayer* scene = TarnixLayer::Layer("efx_addMoveLimit_1.zyream");
    TarnixLayer* circle = scene ? scene->getCoreLayer("circle") : nullptr;
    if (!circle) return arrive();

    game.add(scene);
    const Vec2 target = circle->getParent()->toLocal(game.getLimitPos()) + Vec2(20, 20);
    const auto fly = [=](float) {
        circle->playAnim("out");
        circle->run(act::sequence(act::ease(Ease::in, act::moveTo(0.35f, target), 2), act::call(arrive),
                                  act::call([scene] { scene->leave(); })));
    };
    circle->playAnim("in", fly, "CtlMoveLimit_addMoveLimit1");
}

}   // namespace

void CtlMoveLimit::init() {
    match3::Match3GameDelegate* host = match3::Match3GameSystem::getInstance()->getMatch3GameDelegate();
    _left = CtlLevelData::getInstance()->getMoveLimit() + allowanceOf(M3GVar::_lvId) +
            (host ? host->getInitMoveLimitChangedCnt() : 0);
    if (M3GVar::_isMiniGame) _left = std::max(_left, 2);
    _shown = _left;
    _used = 0;
    _startTime = engine::clock().seconds();
}

int CtlMoveLimit::getPlayTime() const {
    return int(engine::clock().seconds() - _startTime);
}

void CtlMoveLimit::changeFakeMoveNum(int delta) {
    if (M3GVar::_isMiniGame && _shown > 1) _shown += delta;
    CtlGameInput::getInstance()->enableInput(_shown > 0, m3::lock::kMoveLimit);
}

void CtlMoveLimit::reduceMoveNum() {
    if (M3GVar::_isMiniGame && _left == 2) return;
    --_left;
    ++_used;
    showMoves();
    match3::ResAsyncMgr::getInstance()->onRoundOver(_left, CtlWinCondition::getInstance()->getConditionNum());
    m3::goalStatistics().settleStepDataInfos();
}

void CtlMoveLimit::reduceMoveNumScore() {
    --_left;
    showMoves();
}

void CtlMoveLimit::addMoveLimit(int moves) {
    _shown = _left = moves;
    m3::operationStatistics().addExtraSteps(moves);
    CtlAudioMgr::getInstance()->playEffect("Play_sound_lyContinue_on_retry");
    if (M3GVar::_lyGame) flyMovesIn(*M3GVar::_lyGame);
}
