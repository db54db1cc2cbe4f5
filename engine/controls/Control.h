#pragma once

#include "engine/controls/Members.h"
#include "engine/nodes/Layer.h"

#include <functional>
#include <memory>
#include <vector>

namespace engine {

// Something to press: a layer that claims touches in its box and tells its targets what happened.
// It takes a touch only while it is enabled and shown, and swallows it even without any target.
class Control : public Layer {
public:
    enum Event : uint32_t {
        down = 1,
        dragInside = 2,
        dragOutside = 4,
        dragEnter = 8,
        dragExit = 16,
        upInside = 32,
        upOutside = 64,
        cancelled = 128,
        valueChanged = 256,
        allEvents = 511,
    };
    enum State { normal = 1, highlighted = 2, disabled = 4 };

    static Control* create();
    bool init() override;

    virtual void setEnabled(bool enabled);
    bool isEnabled() const { return _enabled; }
    virtual void setSelected(bool selected);
    bool isSelected() const { return _selected; }
    virtual void setHighlighted(bool highlighted);
    bool isHighlighted() const { return _highlighted; }
    State getState() const;

    // Several targets, called in the order added; not retained: a target that ends is forgotten.
    void addTarget(Ref* target, ControlMember member, uint32_t events);
    template <class T> void addTarget(T* target, void (T::*function)(Ref*, uint32_t), uint32_t events) {
        addTarget(static_cast<Ref*>(target), static_cast<ControlMember>(function), events);
    }
    void addTarget(Ref* target, std::function<void(Ref* sender, uint32_t event)> f, uint32_t events);
    void removeTarget(Ref* target);
    // Calls the targets of these events now. Any of them may end the control, its ancestors or the scene.
    void sendEvents(uint32_t events);

    // False outside the box of a clipping ancestor, so that rows scrolled out of view take nothing.
    virtual bool touchInside(const Touch* touch) const;
    virtual void requestLayout() {}

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchMoved(Touch* touch, TouchEvent* event) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;
    void onTouchCancelled(Touch* touch, TouchEvent* event) override;
    void onExit() override;

private:
    struct Entry {
        WeakPtr<Ref> target;
        bool hasTarget;
        std::function<void(Ref*, uint32_t)> function;
        uint32_t events;
        bool removed = false;
    };
    std::vector<std::shared_ptr<Entry>> _targets;
    bool _enabled = true, _selected = false, _highlighted = false;
    RefPtr<Touch> _finger;   // the one that presses it; others are claimed and ignored
};

}   // namespace engine
