/*
 * Drives the gear button and the tray behind it. Taps on the gear and on close pass through
 * showOrCloseClick(), which may refuse them, while the code itself calls showOrCloseLy(), which
 * flips the tray without asking. Both end in play(), which picks the timeline for the kind of
 * scene. The scene type therefore has to be set before the layer enters, or the first timeline is
 * that of the default type.
 */
#include "game/match3/Classes/UI/panels/LySettings.h"

#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/Match3GameSystem.h"
#include "game/match3/Classes/UI/Members.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/UI/panels/MySwitchBtn.h"
#include "game/match3/Classes/account/CtlLevelEnd.h"
#include "game/match3/Classes/player/CtlAudioMgr.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"

using m3::member::Clicks;
using m3::member::onClick;

namespace {

constexpr char kBusy[] = "reset_touchedKeyBack";
constexpr char kOpens[] = "Play_sound_lysetting_open", kCloses[] = "Play_sound_lysetting_close";

}   // namespace

LySettings* LySettings::Layer() {
    using zyrutils::screenClass;
    return zyrutils::readScreen<LySettings>(
        "lySettings.zyream", {screenClass<LySettings>("LySettings"), screenClass<MySwitchBtn>("MySwitchBtn")});
}

void LySettings::setCanTouch(bool can) {
    _canTouch = can;
    if (can) return;
    // _canTouch is already false here, so showOrCloseClick() would refuse to close the tray.
    if (_isOpen) showOrCloseLy(true);
    match3::Match3GameSystem::getInstance()->removeLevelBoard();
}

void LySettings::onNodeLoaded(engine::Node*, zyream::NodeLoader*) {
    // The layout has two gears. One is wired and the other hidden, depending on whether a level is
    // there at loading time.
    const char* gear = M3GVar::_lyGame ? "btnMenu1" : "btnMenu2";
    m3::member::setVisible(*this, M3GVar::_lyGame ? "btnMenu2" : "btnMenu1", false);
    onClick(
        *this, gear, [this] { showOrCloseClick(); }, Clicks::repeat);
    const auto close = [this, gear] {
        showOrCloseClick();
        m3::member::play(*this, gear, "release copy");
    };
    onClick(*this, "btnClose", close, Clicks::repeat);

    // Only the music switch is told what it is, since a MySwitchBtn stands for sound by default.
    if (auto* music = getMember<MySwitchBtn>("btnSwitchMusic")) music->setMusic(true);
    for (const char* flips : {"btnSwitchMusic", "btnSwitchSound"})   // by themselves, and then again
        onClick(
            *this, flips, [] {}, Clicks::repeat);
    if (hasChileByName("btnBackToMap"))
        onClick(
            *this, "btnBackToMap", [this] { onBackToMap(); }, Clicks::repeat);
    if (hasChileByName("btnRetry"))
        onClick(
            *this, "btnRetry", [this] { onRetry(); }, Clicks::repeat);
}

void LySettings::onEnter() {
    TarnixLayer::onEnter();
    play("Default Timeline");
}

void LySettings::showOrCloseClick(bool silent) {
    // The timer does nothing when it fires. Its key is the gate: a tap within 0.2 seconds of the
    // last accepted one is dropped.
    if (_canTouch && once(kBusy, 0.2f, [](float) {})) showOrCloseLy(silent);
}

void LySettings::showOrCloseLy(bool silent) {
    // Flipped first, because the sound and the timeline are both chosen by the new state.
    _isOpen = !_isOpen;
    if (!silent) CtlAudioMgr::getInstance()->playEffect(_isOpen ? kOpens : kCloses);
    play(_isOpen ? "in" : "out");
}

void LySettings::play(const std::string& timeline) {
    // Opening plays "in" in a level and "in2" elsewhere.
    playAnim(_sceneType == kSceneLevel ? timeline : timeline + "2");
}

void LySettings::onBackToMap() {
    if (!M3GVar::_lyGame || !_canTouch) return;
    CtlAudioMgr::getInstance()->playEffect(kCloses);
    M3GVar::_lyGame->stopLoopAudio();
    M3GVar::_lyGame->backToMap();
}

void LySettings::onRetry() {
    // The tray closes even when the retry is then refused.
    if (_isOpen) showOrCloseLy(true);
    // The pop-up is for the highest level, which is another one after a win and in a mini-game.
    if (!_canTouch || M3GVar::_isMiniGame) return;
    match3::Match3GameSystem::getInstance()->popLevelBoard(M3GVar::_lyGame, kPopupRestart, [] {
        CtlAudioMgr::getInstance()->stopBGM();
        // The end has to be recorded before settle(), which returns at once without one.
        CtlLevelEnd::getInstance()->end(kM3LevelRestarted);
        CtlLevelEnd::getInstance()->settle();
    });
}
