#include "kits/java/ads/AdCard.h"

#include "engine/app/Stage.h"
#include "engine/events/Events.h"
#include "engine/nodes/Layer.h"
#include "engine/render/ShapeNode.h"
#include "kits/java/ads/AdLook.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace javaside {

namespace {

using namespace adlook;

// Round the middle of the screen.
const Rect kCard({-260, -330}, Size(520, 660)), kButton({-120, -280}, Size(240, 84));
const Vec2 kClock(0, 40);
constexpr float kClockRadius = 110, kRingWidth = 9;
constexpr int kRingSteps = 72;

void addRoundedBox(ShapeNode* shapes, const Rect& box, float radius, Color3 color) {
    static constexpr int kSteps = 10;
    const float left = box.left() + radius, right = box.right() - radius;
    const float bottom = box.bottom() + radius, top = box.top() - radius;
    const Vec2 corners[] = {{right, top}, {left, top}, {left, bottom}, {right, bottom}};
    std::vector<Vec2> outline;
    for (int corner = 0; corner < 4; ++corner) {
        for (int step = 0; step <= kSteps; ++step) {
            outline.push_back(corners[corner] + Vec2(radius, 0).rotated(kPi / 2 * (corner + float(step) / kSteps)));
        }
    }
    shapes->solidPolygon(outline, ColorF(Color4(color)));
}

// Clockwise from the top.
void addArc(ShapeNode* shapes, float share, Color3 color) {
    const auto at = [share](int step) {
        return kClock + Vec2(0, kClockRadius).rotated(-2 * kPi * share * step / kRingSteps);
    };
    for (int step = 0; step < kRingSteps; ++step)
        shapes->segment(at(step), at(step + 1), kRingWidth, ColorF(Color4(color)));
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

    auto* shapes = ShapeNode::create();
    addRoundedBox(shapes, Rect({kCard.left() - 8, kCard.bottom() - 14}, Size(536, 682)), 52, kSand);
    addRoundedBox(shapes, kCard, 44, kCream);
    addRoundedBox(shapes, kButton, 40, kCoral);
    addArc(shapes, 1, kSand);
    _panel->add(shapes);
    _panel->add(_ring = ShapeNode::create());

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
    if (scheduler().getTimeScale() == 0) scheduler().setTimeScale(_gameTimeScale);
    Node::onExit();
}

// A speed that the game sets meanwhile is for afterwards.
void AdCard::stopGame() {
    if (_passed == 0 || scheduler().getTimeScale() != 0) _gameTimeScale = scheduler().getTimeScale();
    scheduler().setTimeScale(0);
}

void AdCard::update(float) {
    if (_passed == 0) events().cancelTouches();   // a finger that is down would go on playing under the card
    _passed += std::max(stage().getDelta(), 1e-6f);
    stopGame();
    _passed < _seconds ? showTime() : close(true);
}

void AdCard::showTime() {
    const float left = std::max(_seconds - _passed, 0.f);
    _count->setString(std::to_string(std::lround(std::ceil(left))));
    _ring->clearShapes();
    if (left > 0) addArc(_ring, left / _seconds, kPlum);
}

void AdCard::close(bool wasWatched) {
    leave();
    onClosed(wasWatched);
}

}   // namespace javaside
