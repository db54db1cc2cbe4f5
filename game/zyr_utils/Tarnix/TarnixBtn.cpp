/*
 * Turns the touch events of a scene file's control into timelines and one delayed call to the
 * owner. A down event plays the tap timeline and notes where the button stands. The up event plays
 * the release timeline and, if the button has hardly moved, shuts out further touches and starts a
 * timer that ends in `_cbClick`. Touches count again once `ResetButton` or `setTouchEnable` lets
 * them.
 */
#include "game/zyr_utils/Tarnix/TarnixBtn.h"

#include "engine/controls/Control.h"
#include "engine/particles/QuadEmitter.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"

#include <cmath>

using namespace engine;

namespace zyrutils {

namespace {

constexpr float kClickDelay = 0.02f;
constexpr float kStillAClick = 50;   // that far may the button move between down and up
constexpr char kReleaseOutside[] = "tap copy";

}   // namespace

TarnixBtn* TarnixBtn::Layer(const std::string& fileName) {
    return readScreen<TarnixBtn>(fileName, {});
}

TarnixBtn* TarnixBtn::create() {
    return createRef<TarnixBtn>();
}

void TarnixBtn::setTimelines(const char* tap, const char* release) {
    _tapTimeline = tap;
    _releaseTimeline = release;
}

void TarnixBtn::resetParticle(const std::string& name) {
    if (QuadEmitter* particle = getParticle(name)) particle->resetSystem();
}

ControlMember TarnixBtn::onResolveZYRQxControlSelector(Ref* target, const std::string& name) {
    if (target != static_cast<Ref*>(this) || name != "OnClickCCBButton") return nullptr;
    return member<ControlMember>(&TarnixBtn::OnClickCCBButton);
}

// Touches count only from here on: a button from `create` that no loader has gone through stays
// deaf until `setTouchEnable(true)`.
void TarnixBtn::onNodeLoaded(Node* node, zyream::NodeLoader* loader) {
    _touchEnable = true;
    setTimelines("tap", "release");
    TarnixLayer::onNodeLoaded(node, loader);
}

void TarnixBtn::OnClickCCBButton(Ref* sender, uint32_t event) {
    if (auto* control = dynamic_cast<Node*>(sender)) _senderTag = control->getTag();
    if (!_touchEnable) return;
    switch (event) {
    case Control::down:
        _releasePlayed = false;
        playAnim(_tapTimeline);
        _touchDownPos = toWorld({});
        break;
    case Control::dragExit: break;
    case Control::upInside: {
        playRelease(_releaseTimeline);
        const Vec2 way = toWorld({}) - _touchDownPos;
        // Each axis counts by itself: a way of (30, -60) is no click, as 60 > 50, while exactly 50
        // still is one.
        if (std::abs(way.x) > kStillAClick || std::abs(way.y) > kStillAClick) break;
        _touchEnable = false;
        once("clickBtnSechel", kClickDelay, [this](float seconds) { clickBtnSechel(seconds); });
        break;
    }
    case Control::upOutside: playRelease(getAnimTime(kReleaseOutside) != 0 ? kReleaseOutside : _releaseTimeline); break;
    default: playRelease(_releaseTimeline);
    }
}

void TarnixBtn::playRelease(const std::string& timeline) {
    // The flag starts as true and only a down event clears it, so an up without a down plays
    // nothing.
    if (!std::exchange(_releasePlayed, true)) playAnim(timeline);
}

void TarnixBtn::clickBtnSechel(float) {
    click(_senderTag);
}

void TarnixBtn::clScheduOnce(float delay) {
    once("scheduOnce", delay, [this](float) { click(-1); });
}

void TarnixBtn::click(int tag) {
    // The owner may drop the button or set another `_cbClick` inside the call, hence the reference
    // and the copy.
    const RefPtr<TarnixBtn> held(this);
    if (const auto clicked = _cbClick) clicked(this, tag);
}

}   // namespace zyrutils
