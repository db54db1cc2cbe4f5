#include "game/match3/Classes/account/CtlGameLose.h"

#include "engine/base/Single.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/M3Sdk.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/account/CtlGameInput.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/board/CtlGridMap.h"
#include "game/match3/Classes/player/PlayerData.h"
#include "game/match3/Classes/statistics/M3LevelEventStatisticalCenter.h"

#include <utility>

CtlGameLose* CtlGameLose::getInstance() {
    return engine::Single<CtlGameLose>::get();
}

bool CtlGameLose::checkPopGameLoseLy() {
    if (!_loseFlowOpen && CtlMoveLimit::getInstance()->getMoveLimit() <= 0 &&
        !CtlWinCondition::getInstance()->isGameWin())
        showGameLose(kOutOfMoves);
    return _loseFlowOpen;
}

void CtlGameLose::gameLoseByReroll() {
    CtlGameInput::getInstance()->enableInput(false, m3::lock::kLoseByReroll);
    showGameLose(kNoMoveLeft);
}

void CtlGameLose::showGameLose(LOSE_TYPE why) {
    LyGame* game = M3GVar::_lyGame;
    if (_lost || !game) return;
    // Something that was still under way has won the level while the offer was shown.
    _loseFlowOpen = !CtlWinCondition::getInstance()->isGameWin();
    if (!_loseFlowOpen) return;

    CtlGridMap::getInstance()->stopTip();
    game->enableSetting(false);
    const bool mayGoOn = !std::exchange(_continueOffered, true) && why != kNoMoveLeft;
    if (mayGoOn && M3Sdk::getInstance()->hasVideo(M3Sdk::kContinueVideo)) return game->onGameContinue(why);

    _lost = true;
    M3LevelEventStatisticalCenter::getInstance()->m3LevelEnd(kM3LevelLost);
    PlayerData::getInstance()->updateLast10MoveRates(0);
    game->once("SCHEDULE_ONCE_KEY_ONGAMELOSE", M3GVar::_IG_TileMap->doQuitAction(),
               [game, why](float) { game->onGameLose(why); });
}
