/*
 * Records where a finger is, was and began, and files touch listeners for nodes with the events.
 */
#include "engine/events/Touch.h"

#include "engine/events/Events.h"
#include "engine/nodes/Node.h"

namespace engine {

void Touch::moveTo(Vec2 location) {
    // The first call makes all three places one point, so its delta is zero.
    if (!_placed) _start = _location = location;
    _placed = true;
    _previous = _location;
    _location = location;
}

TouchListener* TouchListener::create(Node* node, bool swallow) {
    if (!node) return nullptr;
    auto* listener = new TouchListener;
    listener->autorelease();
    listener->_node = node;
    listener->_swallow = swallow;
    events().add(listener);
    return listener;
}

TouchListener* TouchListener::cover(Node* node) {
    TouchListener* listener = create(node, true);
    if (!listener) return nullptr;
    listener->_isCover = true;
    // Asked when a touch begins, so hiding the node is enough to let new ones through.
    listener->began = [node](Touch*, TouchEvent*) { return node->isShown(); };
    return listener;
}

void TouchListener::remove() {
    events().remove(this);
}

}   // namespace engine
