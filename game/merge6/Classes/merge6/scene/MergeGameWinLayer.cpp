/*
 * Runs the panel of a won level: reads it from its scene file, shows the counter without the new
 * stars, and on either button flies the central star to the counter before the scene closes.
 * initGameWin has to come before onEnter, which takes its number off the total that the host
 * reports. Layers, labels and buttons are looked up by name and may be absent; a missing star or
 * goal only costs the flight.
 */
#include "game/merge6/Classes/merge6/scene/MergeGameWinLayer.h"

#include "engine/actions/act.h"
#include "engine/app/Stage.h"
#include "engine/text/Label.h"
#include "game/merge6/Classes/merge6/config/SceneNames.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"
#include "game/zyr_utils/CorvaneAd/CorvaneGameOverIconAdLayer.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"
#include "game/zyr_utils/Tarnix/SoundSwitches.h"

using namespace engine;
using zyrutils::TarnixBtn;
using zyrutils::TarnixLayer;

namespace {

constexpr char kButtonSound[] = "MergeRemoveRes_按钮音效.mp3";
constexpr float kFlightSeconds = 0.8f;
constexpr float kLowResolution = 0.9f;   // a content scale below leaves no room for the ads of other games

merge6::Merge6GameDelegate* host() {
    return merge6::Merge6GameSystem::getInstance()->getMerge6GameDelegate();
}

// In a bow to its left, and into the other stars from above.
FiniteAction* flight(Vec2 from, Vec2 to) {
    // `left` is the way turned by a right angle and just as long, so the bow grows with the
    // distance. From (0, 0) to (100, 0) it is (0, 100), and the control points are (50, 70) and
    // (110, 10).
    const Vec2 way = to - from, left(-way.y, way.x);
    return act::bezierTo(kFlightSeconds, to, from + way * 0.5f + left * 0.7f, to + way * 0.1f + left * 0.1f);
}

}   // namespace

MergeGameWinLayer* MergeGameWinLayer::Layer() {
    return zyrutils::readScreen<MergeGameWinLayer>(
        std::string(merge6::scene::kWin),
        {zyrutils::screenClass<MergeGameWinLayer>("MergeGameWinLayer"),
         zyrutils::screenClass<zyrutils::CorvaneGameOverIconAdLayer>("CorvaneGameOverIconAdLayer")});
}

void MergeGameWinLayer::initGameWin(int stars) {
    _starCount = stars;
}

void MergeGameWinLayer::playAnimIn() {
    playAnim("in");
    if (TarnixLayer* hand = getCoreLayer("shouzi")) hand->playAnim("Default Timeline");
}

void MergeGameWinLayer::onNodeLoaded(Node* node, zyream::NodeLoader* loader) {
    TarnixLayer::onNodeLoaded(node, loader);
    if (TarnixBtn* button = getCoreBtn("btnContinue")) button->ingroPlayEffect();
    for (const char* name : {"btnContinue", "btnX"})
        if (TarnixBtn* button = getCoreBtn(name))
            button->_cbClick = [this](TarnixBtn* clicked, int tag) { onContinue(clicked, tag); };
}

void MergeGameWinLayer::onEnter() {
    TarnixLayer::onEnter();
    TarnixLayer* counter = getCoreLayer("topStar");
    // The host's total already includes the new stars: with 12 owned and 1 just won, the label
    // reads 11. Without a host it keeps the text it has.
    if (Label* number = counter ? counter->getLabel("starNum") : nullptr; number && host())
        number->setString(std::to_string(host()->getPropNum(merge6::kStars) - _starCount));
    Node* otherGames = getByName("nd_corvaneAd");
    if (otherGames && stage().getContentScaleFactor() < kLowResolution) otherGames->setVisible(false);
}

void MergeGameWinLayer::onContinue(TarnixBtn*, int) {
    if (std::exchange(_hasContinued, true)) return;   // both buttons lead here, and one scene closes
    zyrutils::playSound(kButtonSound);

    TarnixLayer* counter = getCoreLayer("topStar");
    TarnixLayer* star = getCoreLayer("centerStar");
    const Node* goal = counter ? counter->getByName("star") : nullptr;
    if (_starCount == 0 || !star || !goal) return stage().pop();   // the room lets its star fly there

    // The goal's position counts in the counter's space, but the star moves in that of its parent,
    // so it is converted by way of the world.
    const Vec2 target = star->getParent()->toLocal(counter->toWorld(goal->getPosition()));
    for (const char* name : {"particle1", "particle2"})
        if (Node* particles = star->getByName(name)) particles->setVisible(false);
    star->playAnim("fei");
    // The order matters: the star hides on arrival, then the counter answers with its animation.
    // The pop stays last because it closes the scene to which the star and the counter belong.
    star->run(act::sequence(act::ease(Ease::in, flight(star->getPosition(), target), 2), act::hide(),
                            act::call([counter] { counter->playAnim("feidao"); }), act::call([] { stage().pop(); })));
}
