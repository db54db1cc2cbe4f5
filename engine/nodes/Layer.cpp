#include "engine/nodes/Layer.h"

#include "engine/app/Stage.h"

namespace engine {

Layer* Layer::create() {
    return createRef<Layer>();
}

Layer::Layer() {
    Node::setAnchorPoint({0.5f, 0.5f});
    Node::setIgnoreAnchorPointForPosition(true);
}

bool Layer::init() {
    setContentSize(stage().getVisibleSize());
    return Node::init();
}

void Layer::setTouchEnabled(bool enabled) {
    if (enabled == isTouchEnabled()) return;
    if (!enabled) {
        _touchListener->remove();
        _touchListener = nullptr;
        return;
    }
    _touchListener = TouchListener::create(this, _touchSwallow);
    _touchListener->began = [this](Touch* touch, TouchEvent* event) { return onTouchBegan(touch, event); };
    _touchListener->moved = [this](Touch* touch, TouchEvent* event) { onTouchMoved(touch, event); };
    _touchListener->ended = [this](Touch* touch, TouchEvent* event) { onTouchEnded(touch, event); };
    _touchListener->cancelled = [this](Touch* touch, TouchEvent* event) { onTouchCancelled(touch, event); };
}

}   // namespace engine
