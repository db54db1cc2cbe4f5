#include "game/match3/Classes/UI/panels/LyGameLose.h"

#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/M3Sdk.h"
#include "game/match3/Classes/Match3GameSystem.h"
#include "game/match3/Classes/UI/Members.h"
#include "game/match3/Classes/UI/game/AppLoading.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/boosters/IG_BoostGiftEgg.h"
#include "game/match3/Classes/level/CtlLevelData.h"
#include "game/match3/Classes/player/CtlAudioMgr.h"
#include "game/match3/Classes/statistics/M3LevelBoardEvents.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"

LyGameLose* LyGameLose::Layer() {
    using zyrutils::screenClass;
    return zyrutils::readScreen<LyGameLose>(
        "lyGameLose.zyream", {screenClass<LyGameLose>("LyGameLose"), screenClass<IG_BoostGiftEgg>("IG_BoostGiftEgg")});
}

void LyGameLose::onNodeLoaded(engine::Node* node, zyream::NodeLoader* loader) {
    EggPanel::onNodeLoaded(node, loader);
    CtlAudioMgr::getInstance()->stopBGM();
    CtlAudioMgr::getInstance()->playEffect("Play_sound_game_lose");
}

void LyGameLose::onEnter() {
    EggPanel::onEnter();
    playIntro(false);
    if (M3GVar::_isMiniGame) m3::member::showNumber(*this, "lbLevel", CtlLevelData::getInstance()->getLvId());
    M3Sdk::getInstance()->showGameOverAd();
    M3LevelBoardEventStatisticalManager::getInstance()->m3LevelBoardOpen(kPopupRestart);
}

void LyGameLose::onCloseClick() {
    M3GVar::_lyGame->backToMap();
}

void LyGameLose::onPlayClick() {
    if (M3GVar::_isMiniGame)
        M3GVar::_lyGame->restartMiniGame();
    else
        AppLoading::open(kLoadLevel);
}
