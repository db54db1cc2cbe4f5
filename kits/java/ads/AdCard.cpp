/*
 * Shows a card with a countdown in place of an advertisement and holds the game still meanwhile.
 * `init` builds the picture, then `update` counts real time and redraws the clock until it runs
 * out. Both that and the button end in `close`, which reports whether the time was up. `stopGame`
 * and `onExit` work as a pair through `_gameTimeScale`: one sets the game's speed aside, the other
 * gives it back.
 */
#include "kits/java/ads/AdCard.h"

#include "engine/app/Stage.h"
#include "engine/base/Bytes.h"
#include "engine/events/Events.h"
#include "engine/nodes/Layer.h"
#include "engine/sprites/NineSlice.h"
#include "engine/sprites/ProgressNode.h"
#include "kits/java/ads/AdLook.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace javaside {

namespace {

using namespace adlook;

// Round the middle of the screen.
const Rect kCard({-260, -330}, Size(520, 660)), kButton({-120, -280}, Size(240, 84));
// In the units of the panel, whose origin is the middle of the screen.
const Vec2 kClock(0, 40);
constexpr int kClockRadius = 110, kRing = 9;   // half of its width

// A white disc, to be tinted. Its edges are smooth at any size of the window.
Texture* discOf(int radius, int hole = -1) {
    // A pixel's alpha is its distance to the nearer edge plus a half, cut to 0 to 1, so one
    // exactly on the rim gets 127. All four bytes are equal, which is white in premultiplied form.
    // The default hole of -1 leaves even the middle full.
    const int side = 2 * radius;
    Bytes pixels;
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) {
            const float distance = Vec2(float(x - radius) + 0.5f, float(y - radius) + 0.5f).length();
            const float inside = std::min(float(radius) - distance, distance - float(hole)) + 0.5f;
            pixels.insert(pixels.end(), 4, uint8_t(255 * std::clamp(inside, 0.f, 1.f)));
        }
    }
    return Texture::fromPixels(pixels.data(), side, side, Size(float(side), float(side)), true);
}

// Clockwise from the top.
Vec2 ringAt(float share) {
    // A quarter turns (0, 110) into (110, 0), the rightmost point of the ring.
    return kClock + Vec2(0, kClockRadius).rotated(-2 * kPi * share);
}

void addRoundedBox(Node* parent, const Rect& box, int radius, Color3 color) {
    auto* shape = NineSlice::create();
    shape->setTexture(discOf(radius));
    // A radius of 44 makes a texture 88 wide with insets of 43, so only the 2 pixels between them
    // stretch and the corners keep their shape.
    const float inset = float(radius - 1);   // the middle is stretched
    shape->setInsets(inset, inset, inset, inset);
    shape->setPreferredSize(box.size);
    shape->setPosition(box.center());
    shape->setColor(color);
    parent->add(shape);
}

}   // namespace

bool AdCard::init(float seconds, bool isVideo, const AdWords& words) {
    if (!Node::init()) return false;
    _seconds = seconds;
    setName("adCard");
    setContentSize(stage().getVisibleSize());
    setPosition(stage().getVisibleOrigin());
    add(ColorLayer::create({0x2B, 0x1B, 0x33, 0xD0}, getContentSize()));
    addPanel(isVideo, words);
    // Needs the label and the ring that addPanel made, and `_seconds`.
    showTime();
    takeTouches();
    updateEachFrame();
    return true;
}

void AdCard::addPanel(bool isVideo, const AdWords& words) {
    const Size screen = getContentSize();
    _panel = Node::create();
    _panel->setPosition(screen.width / 2, screen.height / 2);
    _panel->setScale(std::min(screen.width / kScreen.width, screen.height / kScreen.height));
    add(_panel);

    // Sticks out by 8 at the sides and the top and by 14 below.
    addRoundedBox(_panel, Rect({kCard.left() - 8, kCard.bottom() - 14}, Size(536, 682)), 52, kSand);
    addRoundedBox(_panel, kCard, 44, kCream);
    addRoundedBox(_panel, kButton, 40, kCoral);
    Texture* ring = discOf(kClockRadius + kRing, kClockRadius - kRing);
    // The same field is set twice on purpose: the sand ring stays full as a track, and `_ring`
    // ends up as the plum one that showTime shortens. The two ring ends below work likewise: the
    // first stays at the top, the second moves.
    for (const Color3 color : {kSand, kPlum}) {
        _ring = ProgressNode::create(Sprite::fromTexture(ring));
        _ring->setPosition(kClock);
        _ring->setColor(color);
        _ring->setPercentage(100);
        _panel->add(_ring);
    }
    for (int end = 0; end < 2; ++end) {
        _ringEnd = Sprite::fromTexture(discOf(kRing));
        _ringEnd->setPosition(ringAt(0));
        _ringEnd->setColor(kPlum);
        _panel->add(_ringEnd);
    }

    addText(_panel, words.title, 50, {0, 245});
    _count = addText(_panel, "", 120, kClock, kPlum);
    Label* hint = addText(_panel, isVideo ? words.duringVideo : words.duringBreak, 26, {0, -135});
    hint->setDimensions(kCard.size.width - 60, 0);
    hint->setHorizontalAlignment(HAlign::center);
    addText(_panel, words.close, 40, kButton.center(), kCream);
}

void AdCard::takeTouches() {
    TouchListener* listener = TouchListener::create(this, true);
    listener->began = [](Touch*, TouchEvent*) { return true; };
    listener->ended = [this](Touch* touch, TouchEvent*) {
        // Both ends of the touch count. A finger that slides from the button onto the card is a
        // click on the advertisement, and one that begins or ends outside the card does nothing.
        const Vec2 from = _panel->toLocal(touch->getStartLocation()), to = _panel->toLocal(touch);
        if (kButton.contains(from) && kButton.contains(to)) return close(false);
        if (kCard.contains(from) && kCard.contains(to)) onClicked();
    };
}

void AdCard::onEnter() {
    Node::onEnter();
    stopGame();
}

void AdCard::onExit() {
    // A speed other than 0 was set by the game after the last stopGame, so it is left alone.
    if (scheduler().getTimeScale() == 0) scheduler().setTimeScale(_gameTimeScale);
    Node::onExit();
}

// A speed that the game sets meanwhile is for afterwards.
void AdCard::stopGame() {
    // On the first call any speed is kept, even 0, so a game that was paused stays paused
    // afterwards. Later a 0 is the card's own and must not replace the kept one.
    if (_passed == 0 || scheduler().getTimeScale() != 0) _gameTimeScale = scheduler().getTimeScale();
    scheduler().setTimeScale(0);
}

void AdCard::update(float) {
    if (_passed == 0) events().cancelTouches();   // a finger that is down would go on playing under the card
    // The parameter is ignored because the stopped scheduler has no time to give. The minimum
    // makes `_passed` leave 0 even in a frame without length; otherwise stopGame would take the
    // card's own 0 for the game's speed.
    _passed += std::max(stage().getDelta(), 1e-6f);
    stopGame();
    if (_passed < _seconds)
        showTime();
    else
        close(true);
}

void AdCard::showTime() {
    const float left = std::max(_seconds - _passed, 0.f);
    // Rounded up, so with 4.2 seconds left it shows 5, and 0 appears only at the end.
    _count->setString(std::to_string(std::lround(std::ceil(left))));
    // The test also avoids dividing 0 by 0 when the card was given no time.
    const float share = left > 0 ? left / _seconds : 0;
    _ring->setPercentage(100 * share);
    _ringEnd->setPosition(ringAt(share));
}

// `wasWatched` is true only when update ran out of time; the button gives false, even in the last
// second.
void AdCard::close(bool wasWatched) {
    leave();
    onClosed(wasWatched);
}

}   // namespace javaside
