#include "game/match3/Classes/Match3GameSystem.h"

#include "engine/files/Settings.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/UI/game/AppLoading.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/UI/panels/LyPopupLevel.h"
#include "game/match3/Classes/level/CtlLevelData.h"
#include "game/match3/Classes/player/CtlAudioMgr.h"
#include "game/match3/Classes/player/PlayerData.h"
#include "game/match3/Classes/pools/ResAsyncMgr.h"
#include "game/match3/Classes/pools/ResCoreInit.h"
#include "game/match3/Classes/tutorial/TriggerManager.h"
#include "game/zyr_utils/tools/Platform.h"

#include <utility>

namespace match3 {

namespace {

bool levelRuns() {
    return M3GVar::_lyGame && M3GVar::_lyGame->isOnStage();
}

}   // namespace

Match3GameSystem::~Match3GameSystem() {
    M3GVar::reset();
}

void Match3GameSystem::preloadRes() {
    ResAsyncMgr::getInstance()->preLoadInitRes();
}

void Match3GameSystem::loadM3GameRes() {
    if (std::exchange(_resLoaded, true)) return;
    TriggerManager::getInstance()->initConfigs();
    CtlAudioMgr::getInstance()->preloadAduioBank();
}

void Match3GameSystem::popLevelBoard(engine::Node* parent, kLyPopupLevelTriggerType trigger,
                                     std::function<void()> onPlay) {
    if (!parent || isLevelBoardOpen() || (levelRuns() && trigger != kPopupRestart)) return;
    const int level = PlayerData::getInstance()->getMaxLevel();
    if (!CtlLevelData::getInstance()->initLvMesById(level, kMainLevel)) return;
    M3GVar::_lvId = level;

    LyPopupLevel* popup = LyPopupLevel::Layer(trigger);
    if (!popup) return;
    _popup = popup;
    popup->setCallBack(std::move(onPlay));
    parent->add(popup);
}

void Match3GameSystem::removeLevelBoard() {
    if (engine::Node* popup = std::exchange(_popup, nullptr)) popup->leave();
}

bool Match3GameSystem::isLevelBoardOpen() const {
    return _popup && _popup->getParent();
}

void Match3GameSystem::createMainM3Game(engine::Node* parent) {
    zyrutils::Platform::getInstance()->reportLog("开始关卡: " + std::to_string(M3GVar::_lvId));
    M3GVar::_isMiniGame = false;
    loadM3GameRes();
    parent->add(AppLoading::Layer(kLoadLevel));
}

void Match3GameSystem::createAdM3Game(engine::Node* parent, int level, std::function<void()> onWin) {
    if (!parent || levelRuns() || !CtlLevelData::getInstance()->initLvMesById(level, kMiniLevel)) return;
    M3GVar::_isMiniGame = true;
    loadM3GameRes();
    ResCoreInit::getInstance()->loadRes();
    engine::settings().setInt(kMiniGameLevelKey, level);

    LyGame* game = LyGame::Layer();
    if (!game) return;
    game->setMiniGameWinCallback(std::move(onWin));
    game->playAnim("in");
    IG_TileMap& board = *M3GVar::_IG_TileMap;
    board.initTileMap();
    board.drawTileMap();
    board.startUpdate();
    parent->add(game);
}

}   // namespace match3
