/*
 * Implements a touchable base node and two controls on it, a check box and a slider. The base
 * listens for touches, follows one finger at a time in _finger and passes its course to the
 * virtual touch methods; the controls turn that into _pressed and their value, redraw through show
 * or layout, and report through tell. Pictures are protected children, created when their first
 * frame arrives, so each may be missing. Callbacks may release the widget or take it off the
 * stage, so state is set before tell is called and little is done after it.
 */
#include "engine/controls/Widgets.h"

#include "engine/controls/ScrollView.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

// An empty name gives null before any lookup, and the picture setters ignore null, so loading an
// empty name leaves the present picture as it is.
SpriteFrame* findPicture(const std::string& name, PictureKind kind) {
    if (name.empty()) return nullptr;
    if (kind == PictureKind::spriteFrame) return spriteFrames().find(name);
    return SpriteFrame::whole(textures().addImage(name));
}

// --- Widget ---

Widget::Widget() {
    setAnchorPoint({0.5f, 0.5f});
    setCascadeOpacityEnabled(true);
    setCascadeColorEnabled(true);
}

// Somebody may keep a child longer than the widget lives.
Widget::~Widget() {
    for (Node* child : _protected) disown(child, false);
}

bool Widget::init() {
    return Node::init();
}

void Widget::setTouchEnabled(bool enabled) {
    if (enabled == _touchEnabled) return;
    _touchEnabled = enabled;
    // The listener exists just while touch is enabled; the early return above keeps this exchange
    // from meeting a null one.
    if (!enabled) {
        _finger = nullptr;
        std::exchange(_listener, nullptr)->remove();
        return;
    }
    _listener = TouchListener::create(this, true);
    _listener->began = [this](Touch* touch, TouchEvent*) {
        // A second finger is refused while one is followed, as is a touch on a hidden widget,
        // outside its area or on a part that is clipped away.
        if (_finger || !isShown() || !isInside(touch) || isClippedAway(this, touch->getLocation())) return false;
        _finger = touch;
        // The touch-down function may drop the last other reference to the widget, and members are
        // still read after it.
        const RefPtr<Widget> self(this);
        const auto touchDown = _touchDown;
        if (touchDown) touchDown(this);
        // If the function took the widget off the stage, onExit has cleared _finger and touchBegan
        // is skipped. A widget with a touch-down function claims the touch even when touchBegan
        // declines.
        const bool claims = (_finger && touchBegan(touch)) || touchDown;
        if (!claims) _finger = nullptr;
        return claims;
    };
    _listener->moved = [this](Touch* touch, TouchEvent*) {
        if (touch == _finger) touchMoved(touch);
    };
    _listener->ended = [this](Touch* touch, TouchEvent*) {
        if (touch != _finger) return;
        // Cleared before the call, so that leaving the stage inside touchEnded doesn't count as a
        // forgotten touch as well.
        _finger = nullptr;
        touchEnded(touch);
    };
    _listener->cancelled = [this](Touch* touch, TouchEvent*) {
        if (touch != _finger) return;
        _finger = nullptr;
        touchCancelled(touch);
    };
}

void Widget::tell(int kind) {
    if (!_callback) return;
    const RefPtr<Widget> self(this);
    const auto callback = _callback;   // it may set another one
    callback(this, kind);
}

void Widget::addProtectedChild(Node* child, int z) {
    if (!child) return;
    // Leaving its old parent could otherwise drop the last reference to the child.
    const RefPtr<Node> held(child);
    child->detach();
    child->setLocalZ(z);
    // The child goes before the first one with a higher z, so those of equal z stay in the order
    // they were added. With z values 0, 1, 2, a new 1 lands between 1 and 2.
    const auto isAbove = [z](const RefPtr<Node>& other) { return other->getLocalZ() > z; };
    const auto place = std::find_if(_protected.begin(), _protected.end(), isAbove);
    _protected.insert(place - _protected.begin(), child);
    adopt(child);
}

void Widget::removeProtectedChild(Node* child) {
    if (_protected.contains(child)) takeOut(child, true);
}

void Widget::takeOut(Node* child, bool cleanUp) {
    // Keeps the child alive while both the base class and _protected let go of it.
    const RefPtr<Node> held(child);
    Node::takeOut(child, cleanUp);
    _protected.erase(child);
}

bool Widget::isInside(const Touch* touch) const {
    return Rect(Vec2(), getContentSize()).contains(toLocal(touch));
}

void Widget::onExit() {
    // Runs before the base class leaves the stage. The exchange empties _finger first, so later
    // events of this touch no longer match it.
    if (const RefPtr<Touch> finger = std::exchange(_finger, nullptr)) touchForgotten();
    Node::onExit();
}

// --- CheckBox ---

CheckBox* CheckBox::create() {
    return createRef<CheckBox>();
}

bool CheckBox::init() {
    if (!Widget::init()) return false;
    setTouchEnabled(true);
    return true;
}

void CheckBox::loadPicture(Picture which, const std::string& name, PictureKind kind) {
    setPicture(which, findPicture(name, kind));
}

void CheckBox::setPicture(Picture which, SpriteFrame* frame) {
    if (!frame) return;
    RefPtr<Sprite>& picture = _pictures[which];
    if (!picture) {
        picture = Sprite::create();
        // Relies on the order of the Picture enum: both crosses come last and so lie above the
        // backgrounds.
        addProtectedChild(picture, which >= frontCross ? 1 : 0);
    }
    picture->setSpriteFrame(frame);
    // The plain background alone sets the size; the other pictures are centred on it by show.
    if (which == background) setContentSize(frame->logicalSize());
    show();
}

void CheckBox::setSelected(bool selected) {
    _selected = selected;
    show();
}

void CheckBox::setBright(bool bright) {
    Widget::setBright(bright);
    show();
}

// Picks one background and one cross from the state and hides the rest. A missing variant falls
// back to the plain picture: a box that isn't bright, with just background and frontCross loaded,
// looks like a bright one.
void CheckBox::show() {
    const auto orElse = [&](Picture wanted, Picture otherwise) { return _pictures[wanted] ? wanted : otherwise; };
    const Picture back = !isBright() ? orElse(backgroundDisabled, background)
                         : _pressed  ? orElse(backgroundSelected, background)
                                     : background;
    const Picture cross = isBright() ? frontCross : orElse(frontCrossDisabled, frontCross);
    for (int i = 0; i < pictureCount; ++i) {
        if (!_pictures[i]) continue;
        _pictures[i]->setVisible(i == back || (_selected && i == cross));
        _pictures[i]->setPosition(Rect(Vec2(), getContentSize()).center());
    }
}

bool CheckBox::touchBegan(Touch*) {
    _pressed = true;
    show();
    return true;
}

void CheckBox::touchMoved(Touch* touch) {
    // Sliding off releases the box and sliding back presses it again; only the place where the
    // finger lifts decides.
    _pressed = isInside(touch);
    show();
}

void CheckBox::touchEnded(Touch* touch) {
    _pressed = false;
    if (!isInside(touch)) {
        show();
        return;
    }
    // Switched before tell, so that the callback already reads the new state from isSelected. A
    // finger lifted outside changes nothing and tells nobody.
    setSelected(!_selected);
    tell(_selected ? Kind::selected : deselected);
}

void CheckBox::touchCancelled(Touch*) {
    touchForgotten();
}

void CheckBox::touchForgotten() {
    _pressed = false;
    show();
}

// --- Slider ---

Slider* Slider::create() {
    return createRef<Slider>();
}

bool Slider::init() {
    if (!Widget::init()) return false;
    setTouchEnabled(true);
    return true;
}

void Slider::loadBar(const std::string& name, PictureKind kind) {
    setBar(findPicture(name, kind));
}

void Slider::setBar(SpriteFrame* frame) {
    if (!frame) return;
    if (!_bar) {
        _bar = NineSlice::create();
        addProtectedChild(_bar, 0);
    }
    _bar->setSpriteFrame(frame);
    // With adapting off, the picture still gives the size as long as none has been set. The base
    // version is called because layout follows anyway.
    if (_adaptSize || getContentSize() == Size()) Widget::setContentSize(frame->logicalSize());
    layout();
}

void Slider::loadProgressBar(const std::string& name, PictureKind kind) {
    setProgressBar(findPicture(name, kind));
}

void Slider::setProgressBar(SpriteFrame* frame) {
    if (!frame) return;
    if (!_progressBar) {
        _progressBar = NineSlice::create();
        // Anchored at the middle of its left edge, so that a wider bar grows to the right from x =
        // 0.
        _progressBar->setAnchorPoint({0, 0.5f});
        addProtectedChild(_progressBar, 1);
    }
    _progressBar->setSpriteFrame(frame);
    layout();
}

void Slider::loadBall(Ball which, const std::string& name, PictureKind kind) {
    setBall(which, findPicture(name, kind));
}

void Slider::setBall(Ball which, SpriteFrame* frame) {
    if (!frame) return;
    if (!_balls[which]) {
        _balls[which] = Sprite::create();
        addProtectedChild(_balls[which], 2);
    }
    _balls[which]->setSpriteFrame(frame);
    layout();
}

// Falls back to the normal ball when the one for the state has no picture; null if that is missing
// too.
Sprite* Slider::ball() const {
    const Ball wanted = !isBright() ? ballDisabled : _pressed ? ballPressed : ballNormal;
    return _balls[wanted] ? _balls[wanted] : _balls[ballNormal];
}

void Slider::setPercent(int percent) {
    _percent = std::clamp(percent, 0, 100);
    layout();
}

void Slider::setAdaptSize(bool adapt) {
    _adaptSize = adapt;
    if (adapt && _bar && _bar->getSpriteFrame()) Widget::setContentSize(_bar->getSpriteFrame()->logicalSize());
    layout();
}

void Slider::setContentSize(Size size) {
    Widget::setContentSize(size);
    layout();
}

void Slider::setBright(bool bright) {
    Widget::setBright(bright);
    layout();
}

// Every setter that affects the look ends here. With a width of 200 and 25 percent, done is 50:
// the progress bar is 50 wide and the ball stands at x = 50.
void Slider::layout() {
    const Size size = getContentSize();
    const float done = size.width * float(_percent) / 100;
    if (_bar) {
        _bar->setPreferredSize(size);
        _bar->setPosition(size.width / 2, size.height / 2);
    }
    if (_progressBar) {
        _progressBar->setVisible(_percent > 0);
        _progressBar->setPreferredSize(Size(done, size.height));
        _progressBar->setPosition(0, size.height / 2);
    }
    for (const auto& each : _balls) {
        if (!each) continue;
        each->setVisible(each == ball());
        each->setPosition(done, size.height / 2);
    }
}

bool Slider::isInside(const Touch* touch) const {
    const Vec2 point = toLocal(touch);
    return Widget::isInside(touch) || (ball() && ball()->boxInParent().contains(point));
}

void Slider::follow(const Touch* touch) {
    const float width = getContentSize().width;
    // At x = 75 of 200 the share is 0.375, or 37.5 percent, which lround makes 38. Points beyond
    // the ends give 0 or 100, and a slider without width gives 0 instead of dividing by zero.
    const int percent = width > 0 ? int(std::lround(std::clamp(toLocal(touch).x / width, 0.f, 1.f) * 100)) : 0;
    // Small moves within the same percent tell nobody.
    if (percent == _percent) return;
    setPercent(percent);
    tell(changed);
}

bool Slider::touchBegan(Touch* touch) {
    _pressed = true;
    layout();
    tell(down);
    // The callback for down may have taken the slider off the stage; touchForgotten has then
    // cleared _pressed and the value stays. Otherwise down is told before the first change.
    if (_pressed) follow(touch);
    return true;
}

void Slider::touchMoved(Touch* touch) {
    follow(touch);
}

void Slider::touchEnded(Touch*) {
    // Shares the visual reset with the forgotten touch, then reports up. The percent stays as the
    // last follow left it.
    touchForgotten();
    tell(up);
}

void Slider::touchCancelled(Touch*) {
    touchForgotten();
    tell(cancelled);
}

void Slider::touchForgotten() {
    _pressed = false;
    layout();
}

}   // namespace engine
