/*
 * Shows the result of a won level, then sends the centre star into the counter before the game
 * goes back to the map. Score, level number and star count are read from the level's singletons
 * and M3GVar when the panel is loaded and entered, so those must still hold the won level by then.
 * Both buttons lead to onContinue(), which picks between the star's flight and leaving at once.
 * Either way ends in leaveLevel().
 */
#include "game/match3/Classes/UI/panels/LyGameWin.h"

#include "engine/actions/act.h"
#include "engine/app/Stage.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/M3Sdk.h"
#include "game/match3/Classes/UI/Members.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/account/CtlGameScore.h"
#include "game/match3/Classes/account/CtlLevelEnd.h"
#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/player/CtlAudioMgr.h"
#include "game/match3/Classes/player/PlayerData.h"
#include "game/zyr_utils/CorvaneAd/CorvaneGameOverIconAdLayer.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"

#include <utility>

using namespace engine;

namespace {

constexpr float kDigitShift = 15;   // the level's number is laid out for four digits

// Seconds until the star's sound. The skip is asked first and gives about 0.47. Otherwise a
// _passLv of 3 with a former highest level of 21 gives 1/6, while a former highest level of 20
// still gives 0.4.
float starSoundDelay() {
    if (CtlWinCondition::getInstance()->isSkip()) return 7 / 15.f;
    const bool inARun = M3GVar::_passLv > 2 && CtlLevelEnd::getInstance()->getMaxLevelBefore() > 20;
    return inARun ? 1 / 6.f : 0.4f;
}

// Out to the left of the straight way, and into the counter from behind it.
FiniteAction* flight(Vec2 from, Vec2 to) {
    // aside is way after a quarter turn to the left. From (0, 0) to (0, 100) it is (-100, 0), so
    // the two control points become (-70, 50) and (-10, 110), the second lying beyond the target.
    const Vec2 way = to - from, aside(-way.y, way.x);
    return act::ease(Ease::in, act::bezierTo(0.8f, to, from + way * 0.5f + aside * 0.7f, to + (way + aside) * 0.1f), 2);
}

// Hands over the next level just when this win has opened it: after level 12 with a highest level
// of 13 that is 13. A replay of level 5 hands over 0.
void leaveLevel() {
    const int next = PlayerData::getInstance()->getMaxLevel();
    M3GVar::_lyGame->backToMapAndRetry(next == M3GVar::_lvId + 1 ? next : 0);
}

}   // namespace

LyGameWin* LyGameWin::Layer() {
    using zyrutils::screenClass;
    return zyrutils::readScreen<LyGameWin>(
        "lyGameWin.zyream", {screenClass<LyGameWin>("LyGameWin"),
                             screenClass<zyrutils::CorvaneGameOverIconAdLayer>("CorvaneGameOverIconAdLayer")});
}

void LyGameWin::initGameWin(int) {
    once("star_action1", starSoundDelay(),
         [](float) { CtlAudioMgr::getInstance()->playEffect("Play_sound_ccb_matchNewStar3"); });
}

void LyGameWin::playAnimIn() {
    once("播放插屏广告", 0.2f, [](float) { M3Sdk::getInstance()->showGameOverAd(); });
    playAnim("in");
    m3::member::play(*this, "shouzi", "Default Timeline");
}

void LyGameWin::onNodeLoaded(Node*, zyream::NodeLoader*) {
    for (const char* button : {"btnContinue", "btnX"}) m3::member::onClick(*this, button, [this] { onContinue(); });
    m3::member::showNumber(*this, "bmf_score", CtlGameScore::getInstance()->getScore());
    m3::member::showNumber(*this, "lbLevel", M3GVar::_lvId);
    m3::member::setVisible(*this, "nd_captions", true);
}

void LyGameWin::onEnter() {
    TarnixLayer::onEnter();
    if (Node* number = getByName("nd_level")) {
        // Level 7 lacks three digits and moves by 45, level 123 by 15. The lower bound of 0 keeps
        // a five-digit level from moving the other way.
        const int missingDigits = std::max(4 - int(std::to_string(M3GVar::_lvId).size()), 0);
        number->setPositionX(number->getPositionX() + kDigitShift * float(missingDigits));
    }
    // The win is booked before the panel opens, so the counter has to start from the count saved
    // before it.
    if (const TarnixLayer* counter = getCoreLayer("topStar"))
        m3::member::showNumber(*counter, "starNum", CtlLevelEnd::getInstance()->getStarsBefore());
    if (stage().getContentScaleFactor() < 0.9f) m3::member::setVisible(*this, "nd_corvaneAd", false);
}

void LyGameWin::submitScore() {
    PlayerData::getInstance()->bookScore(M3GVar::_lvId, CtlGameScore::getInstance()->getScore());
}

int LyGameWin::maxStar() const {
    return PlayerData::getInstance()->getLevelMes(M3GVar::_lvId)->star;
}

void LyGameWin::onClose() {
    CtlAudioMgr::getInstance()->playEffect("Play_sound_lysetting_close");
    M3GVar::_lyGame->backToMap();
}

void LyGameWin::onContinue() {
    // The flight takes 0.8 seconds, and a second tap on either button during it would start
    // another one.
    if (std::exchange(_leaving, true)) return;
    CtlAudioMgr::getInstance()->playEffect("Play_sound_game_buttonclick");
    TarnixLayer *star = getCoreLayer("centerStar"), *counter = getCoreLayer("topStar");
    const Node* place = counter ? counter->getByName("star") : nullptr;
    // Without a star or a place to fly to the panel still has to be left, only with no flight.
    if (!star || !place) return leaveLevel();

    for (const char* sparks : {"particle1", "particle2"}) m3::member::setVisible(*star, sparks, false);
    star->playAnim("fei");
    // The star moves in its parent's space and the place is given in the counter's, so the point
    // goes through world space.
    const Vec2 target = star->getParent()->toLocal(counter->toWorld(place->getPosition()));
    // leaveLevel() follows as soon as "feidao" has been started and does not wait for its end.
    star->run(act::sequence(flight(star->getPosition(), target), act::hide(),
                            act::call([counter] { counter->playAnim("feidao"); }), act::call(leaveLevel)));
}
