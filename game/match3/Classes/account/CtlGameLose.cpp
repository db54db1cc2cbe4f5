/*
 * Decides what happens when a level can't go on: an offer of more moves, or the loss itself.
 * showGameLose() is the common way in, and the continue panel comes back to it when the offer is
 * refused. While _loseFlowOpen is set, checkPopGameLoseLy() doesn't start the flow again.
 */
#include "game/match3/Classes/account/CtlGameLose.h"

#include "game/match3/Classes/M3Events.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/M3Sdk.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/account/CtlGameInput.h"
#include "game/match3/Classes/account/CtlLevelEnd.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/board/CtlGridMap.h"
#include "game/match3/Classes/player/PlayerData.h"

#include <utility>

bool CtlGameLose::checkPopGameLoseLy() {
    if (!_loseFlowOpen && CtlMoveLimit::getInstance()->getMoveLimit() <= 0) showGameLose(kOutOfMoves);
    return _loseFlowOpen;
}

bool CtlGameLose::isLost() const {
    return CtlLevelEnd::getInstance()->was(kM3LevelLost);
}

void CtlGameLose::gameLoseByReroll() {
    CtlGameInput::getInstance()->enableInput(false, m3::lock::kLoseByReroll);
    showGameLose(kNoMoveLeft);
}

void CtlGameLose::showGameLose(LOSE_TYPE why) {
    LyGame* game = M3GVar::_lyGame;
    if (isLost() || !game) return;
    // Something that was still under way may have won the level while the offer was shown.
    _loseFlowOpen = !CtlLevelEnd::getInstance()->hasEnded();
    if (!_loseFlowOpen) return;

    CtlGridMap::getInstance()->stopTip();
    engine::events().send(m3::event::kTutorialFinish);
    game->enableSetting(false);
    // The exchange runs before the reason is looked at, so the first call uses up the offer
    // whatever its reason. A refused offer therefore leads on to the loss.
    const bool mayGoOn = !std::exchange(_continueOffered, true) && why != kNoMoveLeft;
    if (mayGoOn && M3Sdk::getInstance()->hasVideo(M3Sdk::kContinueVideo)) return game->onGameContinue(why);

    // Recorded before the panel is scheduled, so isLost() already turns further calls away during
    // the wait.
    CtlLevelEnd::getInstance()->end(kM3LevelLost);
    PlayerData::getInstance()->updateLast10MoveRates(0);
    // doQuitAction() also gives the seconds to wait before the lose panel.
    game->once("SCHEDULE_ONCE_KEY_ONGAMELOSE", M3GVar::_IG_TileMap->doQuitAction(),
               [game, why](float) { game->onGameLose(why); });
}
