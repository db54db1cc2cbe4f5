/*
 * Picture buttons and the menu that presses them. The menu follows one finger at a time: a touch
 * that begins on an item selects it, sliding off and back switches the selection, and lifting on
 * the item activates it. An item chooses its picture anew whenever one of its frames or flags is
 * set. The pressed item is let go before its function runs, so that function finds the menu ready
 * for another touch.
 */
#include "engine/controls/Menu.h"

#include "engine/controls/ScrollView.h"

#include <utility>

namespace engine {

ImageItem* ImageItem::create(SpriteFrame* normal, SpriteFrame* selected, SpriteFrame* disabled) {
    ImageItem* item = createRef<ImageItem>();
    if (!item) return nullptr;
    item->setNormalFrame(normal);
    item->setSelectedFrame(selected);
    item->setDisabledFrame(disabled);
    return item;
}

ImageItem::ImageItem() {
    setAnchorPoint({0.5f, 0.5f});
    setCascadeOpacityEnabled(true);
    setCascadeColorEnabled(true);
}

bool ImageItem::init() {
    if (!Node::init()) return false;
    _picture = Sprite::create();
    add(_picture);
    return true;
}

void ImageItem::setNormalFrame(SpriteFrame* frame) {
    if (!frame) return;
    _normal = frame;
    setContentSize(frame->logicalSize());
    show();
}

void ImageItem::setSelectedFrame(SpriteFrame* frame) {
    if (!frame) return;
    _selectedFrame = frame;
    show();
}

void ImageItem::setDisabledFrame(SpriteFrame* frame) {
    if (!frame) return;
    _disabled = frame;
    show();
}

void ImageItem::setEnabled(bool enabled) {
    _enabled = enabled;
    show();
}

void ImageItem::setSelected(bool selected) {
    _selected = selected;
    show();
}

// Disabled goes before selected, and a missing frame falls back to normal: an item that is
// disabled and selected but has no disabled frame shows the normal one, not the selected one.
void ImageItem::show() {
    if (!_picture) return;
    SpriteFrame* frame = !_enabled ? _disabled : _selected ? _selectedFrame : _normal;
    if (!frame) frame = _normal;
    _picture->setSpriteFrame(frame);
    _picture->setPosition(Rect(Vec2(), getContentSize()).center());
}

void ImageItem::activate() {
    if (!_enabled || !_callback) return;
    // The function may drop the last other reference to this item, for instance by removing the
    // menu.
    const RefPtr<ImageItem> self(this);
    const auto callback = _callback;   // it may set another one
    callback(this);
}

Menu* Menu::create() {
    return createRef<Menu>();
}

bool Menu::init() {
    if (!Layer::init()) return false;
    setTouchSwallow(true);
    setTouchEnabled(true);
    return true;
}

// Later children are tried first and win where items overlap. Hidden and disabled ones are passed
// over, which leaves the touch to an enabled one below.
ImageItem* Menu::itemAt(const Touch* touch) const {
    const auto& children = getChildren();
    for (size_t i = children.size(); i-- > 0;) {
        auto* item = dynamic_cast<ImageItem*>(children[i]);
        if (!item || !item->isVisible() || !item->isEnabled()) continue;
        if (Rect(Vec2(), item->getContentSize()).contains(item->toLocal(touch))) return item;
    }
    return nullptr;
}

bool Menu::onTouchBegan(Touch* touch, TouchEvent*) {
    if (!_enabled || _picked || !isShown() || isClippedAway(this, touch->getLocation())) return false;
    _picked = itemAt(touch);
    if (!_picked) return false;
    _finger = touch;
    _picked->setSelected(true);
    return true;
}

void Menu::onTouchMoved(Touch* touch, TouchEvent*) {
    if (!_picked || touch != _finger) return;
    const bool onIt = itemAt(touch) == _picked;
    if (onIt != _picked->isSelected()) _picked->setSelected(onIt);
}

void Menu::onTouchEnded(Touch* touch, TouchEvent*) {
    if (!_picked || touch != _finger) return;
    // Taken before letGo, which empties `_picked`.
    const RefPtr<ImageItem> item = _picked;
    const bool onIt = _enabled && itemAt(touch) == item;
    letGo();
    if (onIt) item->activate();
}

void Menu::onTouchCancelled(Touch* touch, TouchEvent*) {
    if (touch == _finger) letGo();
}

void Menu::onExit() {
    letGo();
    Layer::onExit();
}

void Menu::letGo() {
    _finger = nullptr;
    if (const RefPtr<ImageItem> item = std::exchange(_picked, nullptr)) item->setSelected(false);
}

}   // namespace engine
