#pragma once

#include "engine/base/Ref.h"
#include "engine/math/Vec.h"

#include <functional>

namespace engine {

class Node;

// One finger from its first contact to its end; the mouse is finger 0. Places are world points.
class Touch : public Ref {
public:
    explicit Touch(int id) : _id(id) {}

    int getId() const { return _id; }
    Vec2 getLocation() const { return _location; }
    Vec2 getPreviousLocation() const { return _previous; }
    Vec2 getStartLocation() const { return _start; }
    Vec2 getDelta() const { return _location - _previous; }

    // For the sender: where the finger is now. The first call also sets the start.
    void moveTo(Vec2 location);

private:
    int _id;
    bool _placed = false;
    Vec2 _location, _previous, _start;
};

// What a touch listener is told besides the touch.
class TouchEvent {
public:
    explicit TouchEvent(Node* node) : _node(node) {}
    Node* getNode() const { return _node; }   // the listener's own

private:
    Node* _node;
};

// Listens for touches at its node's place in the drawing order: front-most nodes are asked first, wherever their
// bounds are and whether they are shown or not.
//
// `began` answers whether the listener claims the touch. Only a claimed one brings `moved`, then `ended` or
// `cancelled`. A touch that a swallowing listener claims reaches nobody behind it.
// A listener sleeps while its node is off stage and ends with the node. When the node leaves the stage in the middle
// of a touch, the touch is forgotten without a call.
class TouchListener : public Ref {
public:
    // Files the listener at once.
    static TouchListener* create(Node* node, bool swallow);
    // While the node is shown, nothing behind it can be touched: it swallows new touches, and those that were there
    // before it are cancelled. So no button that is still held acts from behind a window.
    static TouchListener* cover(Node* node);

    std::function<bool(Touch*, TouchEvent*)> began;
    std::function<void(Touch*, TouchEvent*)> moved;
    std::function<void(Touch*, TouchEvent*)> ended;
    std::function<void(Touch*, TouchEvent*)> cancelled;

    void setSwallow(bool swallow) { _swallow = swallow; }
    bool isSwallow() const { return _swallow; }
    void setEnabled(bool enabled) { _enabled = enabled; }
    bool isEnabled() const { return _enabled; }
    Node* getNode() const { return _node; }

    // Takes it off its node for good.
    void remove();

private:
    friend class Events;
    Node* _node = nullptr;   // told when the node ends
    bool _swallow = false, _enabled = true, _isCover = false;
};

}   // namespace engine
