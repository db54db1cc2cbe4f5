/*
 * Lets plain nodes react to touches by giving them listeners, all made by one function. Switching
 * a node off adds an invisible child that swallows the touches inside its parent; switching it on
 * takes that child away.
 */
#include "game/merge6/Classes/merge6/scene/NodeTouches.h"

#include <limits>
#include <utility>

using namespace engine;

namespace {

constexpr int kBlockerTag = 8989;

}   // namespace

bool isTouchedInNode_TarnixLoader(const Node* node, const Touch* touch, bool useSize, Size size) {
    // The touch is converted to the node's own space, where its area begins at (0, 0).
    return Rect({}, useSize ? size : node->getContentSize()).contains(node->toLocal(touch));
}

void addSingleTouchListener_TarnixLoader(Node* node, NodeTouchBegan began, NodeTouchFollowed moved,
                                         NodeTouchFollowed ended, NodeTouchFollowed cancelled, bool swallow) {
    TouchListener* listener = TouchListener::create(node, swallow);
    listener->began = std::move(began);
    listener->moved = std::move(moved);
    listener->ended = std::move(ended);
    listener->cancelled = std::move(cancelled);
}

void addSwallowTouchToNode_TarnixLoader(Node* node, NodeTouchBegan began, NodeTouchFollowed ended, bool onlyInside,
                                        NodeTouchFollowed cancelled) {
    const auto claims = [began = std::move(began), onlyInside](Touch* touch, TouchEvent* event) {
        const bool isClaimed = !onlyInside || isTouchedInNode_TarnixLoader(event->getNode(), touch);
        // `began` also hears of touches outside the node, which are then not claimed if
        // `onlyInside` is set.
        if (began) began(touch, event);
        return isClaimed;
    };
    addSingleTouchListener_TarnixLoader(node, claims, {}, std::move(ended), std::move(cancelled), true);
}

void setNodeUserEnable_TarnixLoader(Node* node, bool enable) {
    Node* blocker = node->childTagged(kBlockerTag);
    if (enable && blocker) blocker->leave();
    // The tag finds an earlier blocker, so switching off twice adds only one.
    if (enable || blocker) return;
    blocker = Node::create();
    const auto isInside = [](Touch* touch, TouchEvent* event) {
        // The blocker gets no size of its own, so the parent's area decides.
        return isTouchedInNode_TarnixLoader(event->getNode()->getParent(), touch);
    };
    addSingleTouchListener_TarnixLoader(blocker, isInside, {}, {}, {}, true);
    // The highest order puts the blocker in front of the other children.
    node->add(blocker, std::numeric_limits<int>::max(), kBlockerTag);
}
