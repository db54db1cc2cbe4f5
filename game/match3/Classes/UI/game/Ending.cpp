// The ways out of a level.

#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/Match3GameSystem.h"
#include "game/match3/Classes/UI/Members.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/UI/game/AppLoading.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/UI/panels/LyGameLose.h"
#include "game/match3/Classes/UI/panels/LyGameWin.h"
#include "game/match3/Classes/UI/panels/lyGameContinue.h"
#include "game/match3/Classes/account/CtlGameLose.h"
#include "game/match3/Classes/account/CtlLevelEnd.h"
#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/level/CtlLevelData.h"
#include "game/match3/Classes/player/CtlAudioMgr.h"

#include <utility>

using namespace engine;

namespace {

constexpr int kFirstLevelWithSkip = 11;
constexpr int kSkipZ = 100, kWinZ = 101;

}   // namespace

void LyGame::showSkipBtn() {
    // A player whose highest level before this one was 10 gets no button; from 11 on it appears.
    if (CtlLevelEnd::getInstance()->getMaxLevelBefore() < kFirstLevelWithSkip) return;
    TarnixLayer* layer = TarnixLayer::Layer("efx_BonusTime2.zyream");
    if (!layer) return;
    _skipLayer = layer;
    add(layer, kSkipZ);
    layer->playAnim("in");
    m3::member::onClick(*layer, "skipBtn", [] { CtlWinCondition::getInstance()->skipBonusTime(); });
}

void LyGame::removeSkipBtn() {
    // Only hidden: the layer stays a child of this one.
    if (_skipLayer) _skipLayer->setVisible(false);
}

void LyGame::onGameWin(int stars) {
    CtlLevelEnd::getInstance()->settle();
    // Shared by both ways below. Without a panel the player goes back to the map instead of being
    // stuck in a finished level.
    const auto open = [this, stars](float) {
        LyGameWin* panel = LyGameWin::Layer();
        if (!panel) return backToMap();
        add(panel, kWinZ);
        panel->initGameWin(stars);
        panel->playAnimIn();
    };
    // After a skip the panel opens at once, while the bar is still going out. Otherwise `open` is
    // handed to `playAnim`, to follow the bar's animation.
    if (CtlWinCondition::getInstance()->isSkip()) {
        playAnim("out1");   // meanwhile: the panel's counter takes the bar's place
        return open(0);
    }
    waterPlayAniDown();
    CtlAudioMgr::getInstance()->playEffect("Play_sound_ccb_lygame_out");
    playAnim("out1", open, "LyGame_onGameWin");
}

void LyGame::onGameLose(LOSE_TYPE) {
    // Settled before the panel is made, so the level's end doesn't depend on whether the panel
    // opens.
    CtlLevelEnd::getInstance()->settle();
    waterPlayAniDown();
    if (Node* panel = LyGameLose::Layer())
        add(panel);
    else
        backToMap();
}

void LyGame::onGameContinue(LOSE_TYPE why) {
    lyGameContinue* panel = lyGameContinue::Layer();
    // If no continuation can be offered the level is lost at once, for the same reason.
    if (!panel) return CtlGameLose::getInstance()->showGameLose(why);
    panel->setLoseType(why);
    add(panel);
}

void LyGame::backToMapAndRetry(int levelId) {
    if (M3GVar::_isMiniGame) return leave();   // its scene is the host's
    // The level is ended as left before it is settled, and both happen before the curtain starts
    // to close.
    CtlLevelEnd::getInstance()->end(kM3LevelLeft);
    CtlLevelEnd::getInstance()->settle();
    if (AppLoading* loading = AppLoading::open(kLoadMap)) loading->setPopLevelId(levelId);
}

void LyGame::restartMiniGame() {
    // Taken before `leave`, which parts this node from its parent.
    const RefPtr<Node> parent = getParent();
    leave();
    match3::Match3GameSystem::getInstance()->createAdM3Game(parent, CtlLevelData::getInstance()->getLvId(),
                                                            _miniGameWon);
}

void LyGame::miniGameWin() {
    // `leave` may drop the last reference to this node while the method is still running.
    const RefPtr<Node> held(this);
    M3GVar::_IG_TileMap->doQuitAction();
    // Moved out of the member, so that the callback can't run a second time and is at hand after
    // `leave`. It may be empty.
    const std::function<void()> won = std::exchange(_miniGameWon, {});
    leave();   // first, so that the host may open the next level at once
    if (won) won();
}
