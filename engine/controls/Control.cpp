/*
 * Turns the touches of one finger into a highlight and events for the targets. onTouchBegan()
 * takes the finger, moves are compared with the highlight to tell entering from leaving, and an
 * end or cancel lets the finger go before it is reported. State changes go through virtual setters
 * that call requestLayout(), so subclasses can follow. A target's function may end the control or
 * change the list of targets, so sendEvents() holds a reference and works on a copy.
 */
#include "engine/controls/Control.h"

#include "engine/controls/ScrollView.h"

#include <algorithm>

namespace engine {

Control* Control::create() {
    return createRef<Control>();
}

bool Control::init() {
    if (!Layer::init()) return false;
    setTouchSwallow(true);
    setTouchEnabled(true);
    return true;
}

void Control::setEnabled(bool enabled) {
    _enabled = enabled;
    if (!enabled && _highlighted) setHighlighted(false);
    requestLayout();
}

void Control::setSelected(bool selected) {
    _selected = selected;
    requestLayout();
}

void Control::setHighlighted(bool highlighted) {
    _highlighted = highlighted;
    requestLayout();
}

// Disabled wins over highlighted; selected has no state of its own.
Control::State Control::getState() const {
    return !_enabled ? disabled : _highlighted ? State::highlighted : normal;
}

void Control::addTarget(Ref* target, ControlMember member, uint32_t events) {
    if (!target || !member) return;
    addTarget(
        target, [target, member](Ref* sender, uint32_t event) { (target->*member)(sender, event); }, events);
}

void Control::addTarget(Ref* target, std::function<void(Ref*, uint32_t)> f, uint32_t events) {
    // hasTarget tells an entry made without a target, which stays, from one whose target has
    // ended, which sendEvents() drops.
    if (f) _targets.push_back(std::make_shared<Entry>(Entry{target, target != nullptr, std::move(f), events}));
}

void Control::removeTarget(Ref* target) {
    // Marked first, because a sendEvents() under way goes through its own copy of the list and
    // must skip the entry.
    for (const auto& entry : _targets)
        if (entry->hasTarget && entry->target == target) entry->removed = true;
    std::erase_if(_targets, [](const auto& entry) { return entry->removed; });
}

void Control::sendEvents(uint32_t events) {
    const RefPtr<Control> self(this);
    std::erase_if(_targets, [](const auto& entry) { return entry->hasTarget && !entry->target; });
    for (uint32_t event = 1; event <= allEvents; event <<= 1) {
        if (!(events & event)) continue;
        // A target added during a call isn't in this copy and hears the next event at the
        // earliest.
        const auto called = _targets;
        for (const auto& entry : called) {
            // Held so that the target can't end in the midst of its own function.
            const RefPtr<Ref> target(entry->target.get());
            const bool isGone = entry->removed || (entry->hasTarget && !target);
            if (!isGone && (entry->events & event)) entry->function(this, event);
        }
    }
}

bool Control::touchInside(const Touch* touch) const {
    return Rect(Vec2(), getContentSize()).contains(toLocal(touch)) && !isClippedAway(this, touch->getLocation());
}

bool Control::onTouchBegan(Touch* touch, TouchEvent*) {
    if (!_enabled || !isShown() || !touchInside(touch)) return false;
    if (_finger) return true;
    _finger = touch;
    setHighlighted(true);
    sendEvents(down);
    return true;
}

void Control::onTouchMoved(Touch* touch, TouchEvent*) {
    if (touch != _finger) return;
    // The finger is kept, so lifting it still reports upInside or upOutside.
    if (!_enabled || _selected) {
        if (_highlighted) setHighlighted(false);
        return;
    }
    const bool inside = touchInside(touch);
    const bool was = _highlighted;
    if (inside != was) setHighlighted(inside);
    // A finger that slides out gives dragExit once, then dragOutside for further moves out there.
    sendEvents(inside ? (was ? dragInside : dragEnter) : (was ? dragExit : dragOutside));
}

void Control::onTouchEnded(Touch* touch, TouchEvent*) {
    if (touch != _finger) return;
    _finger = nullptr;
    setHighlighted(false);
    // The press was made while the control was on, so it counts also when a timeline has switched it off meanwhile.
    sendEvents(touchInside(touch) ? upInside : upOutside);
}

void Control::onTouchCancelled(Touch* touch, TouchEvent*) {
    if (touch != _finger) return;
    _finger = nullptr;
    setHighlighted(false);
    sendEvents(cancelled);
}

void Control::onExit() {
    // No event is sent, and a later end of this touch is ignored because it no longer matches
    // _finger.
    _finger = nullptr;
    if (_highlighted) setHighlighted(false);
    Layer::onExit();
}

}   // namespace engine
