/*
 * Puts the offer to go on to the player and carries out the answer. Close, the end of the "in"
 * timeline and the video's two callbacks all lead to decide(), which takes the panel away and
 * either resumes the level or hands it back to CtlGameLose.
 */
#include "game/match3/Classes/UI/panels/lyGameContinue.h"

#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/M3Sdk.h"
#include "game/match3/Classes/UI/Members.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/account/CtlGameLose.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/player/CtlAudioMgr.h"
#include "game/match3/Classes/statistics/M3LevelEventStatisticalCenter.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"

namespace {

constexpr int kMoreMoves = 5;
constexpr char kTimeOut[] = "lyGameContinue_onEnter";

}   // namespace

lyGameContinue* lyGameContinue::Layer() {
    return zyrutils::readScreen<lyGameContinue>("lyGameContinue.zyream",
                                                {zyrutils::screenClass<lyGameContinue>("lyGameContinue")});
}

void lyGameContinue::onNodeLoaded(engine::Node*, zyream::NodeLoader*) {
    // While another ad shows, the video never answers: then the player may ask again.
    m3::member::onClick(
        *this, "btnRetry", [this] { onRetry(); }, m3::member::Clicks::repeat);
    m3::member::onClick(*this, "btnClose", [this] { decide(false); });
}

void lyGameContinue::onEnter() {
    TarnixLayer::onEnter();
    // The end of the timeline counts as a refusal. Its key lets onRetry() call that off.
    playAnim(
        "in", [this](float) { decide(false); }, kTimeOut);
    m3::member::play(*this, "shouzi", "Default Timeline");
}

void lyGameContinue::onRetry() {
    CtlAudioMgr::getInstance()->playEffect("Play_sound_game_buttonclick");
    // Without this the timeline could end during the video and lose the level.
    cancel(kTimeOut);
    // The video may answer after the panel has gone, so the callbacks hold it weakly.
    const auto answer = [panel = engine::WeakPtr(this)](bool goOn) {
        return [=] {
            if (panel) panel->decide(goOn);
        };
    };
    M3Sdk::getInstance()->showVideo(M3Sdk::kContinueVideo, answer(true), answer(false));
}

void lyGameContinue::decide(bool goOn) {
    // After the first answer the panel has left the stage, which turns later ones away.
    if (!isOnStage()) return;
    leave();
    if (!goOn) return CtlGameLose::getInstance()->showGameLose(_loseType);

    CtlGameLose::getInstance()->resetPopLoseLy();
    M3GVar::_lyGame->enableSetting(true);
    // Moves are added from 0 to 4 left. With 5 or more the limit stays as it is.
    if (CtlMoveLimit::getInstance()->getMoveLimit() < kMoreMoves) CtlMoveLimit::getInstance()->addMoveLimit(kMoreMoves);
    M3LevelEventStatisticalCenter::getInstance()->m3LevelResurge(kM3ResurgeByVideo, 0, kMoreMoves);
}
