/*
 * Scrolls and zooms a container node behind a fixed window. Fingers move it directly, and a single
 * timer does the rest: while one finger drags it measures the speed, afterwards it carries the
 * free glide, the animated changes and the return from beyond an edge. Offsets end in `place`,
 * which moves the container and then tells the subclass and the delegate. Since those calls can
 * start a new glide or release the view, steps finish their own state first and hold a reference.
 * Drawing is clipped to the window and skipped where the window lies outside the picture.
 */
#include "engine/controls/ScrollView.h"

#include "engine/app/Device.h"
#include "engine/app/Stage.h"
#include "engine/time/Clock.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

// One name for measuring a drag and for all glides, so a single cancel ends whichever is running.
constexpr const char* kTimer = "engine.scroll";
constexpr float kAnimated = 0.15f, kReturn = 0.3f;   // seconds
constexpr float kDragInches = 0.04f;                 // a finger that moves less only presses
constexpr float kFriction = 3, kFrictionOutside = 20;
constexpr float kSlowest = 15;   // points a second
constexpr float kInset = 0.2f;   // of the view size

// Unlike std::clamp this allows min above max, which happens when the content is smaller than the
// view: with a view of 300 and content of 200 the range is 100 to 0, and the result is 100.
float onAxis(float offset, float min, float max) {
    return std::max(std::min(offset, max), min);
}

}   // namespace

ScrollView* ScrollView::create() {
    return createRef<ScrollView>();
}

ScrollView* ScrollView::create(Size viewSize, Node* container) {
    return createRef<ScrollView>(viewSize, container);
}

bool ScrollView::init() {
    return init(stage().getVisibleSize(), nullptr);
}

bool ScrollView::init(Size viewSize, Node* container) {
    if (!Layer::init()) return false;
    setContainer(container);
    setViewSize(viewSize);
    setTouchSwallow(true);
    setTouchEnabled(true);
    return true;
}

// --- Container, size and place ---

void ScrollView::setContainer(Node* container) {
    if (container && container == _container) return;
    // A glide under way aims at an offset worked out for the old container.
    stopScrolling();
    const RefPtr<Node> old = _container;
    _container = container ? container : Node::create();
    if (old) Node::takeOut(old, true);
    Node::add(_container);
}

// Only the current container becomes a child of the view itself, so `_container` must already name
// a new one when it is added.
void ScrollView::insert(Node* child) {
    if (child == _container || !_container)
        Node::insert(child);
    else
        _container->add(child);
}

// Clearing the view clears what it shows; the container itself only moves to another parent.
void ScrollView::takeOut(Node* child, bool cleanUp) {
    if (child != _container) {
        Node::takeOut(child, cleanUp);
    } else if (cleanUp) {
        _container->clear();
    } else {
        // Emptied first, so that setContainer finds no old container to take out with clean-up. It
        // then puts an empty node in its place.
        _container = nullptr;
        Node::takeOut(child, false);
        setContainer(nullptr);
    }
}

void ScrollView::setContentSize(Size size) {
    if (_container) _container->setContentSize(size);
}

Size ScrollView::getContainerSize() const {
    return _container ? _container->getContentSize() : Size();
}

void ScrollView::setViewSize(Size size) {
    _viewSize = size;
    // Goes past this class's own setContentSize, which would size the container instead.
    Layer::setContentSize(size);
    updateInset();
}

void ScrollView::updateInset() {
    _inset = _viewSize.toVec() * kInset;
}

Rect ScrollView::viewRectInWorld() const {
    return boxInWorld(Rect(Vec2(), _viewSize));
}

// The offset at which the content's right and top edges meet those of the view. With a view of
// 300, content of 1000 at scale 0.5 and anchor 0 it is 300 - 500 = -200, and the maximum is 0;
// with anchor 0.5 the two are 50 and 250.
Vec2 ScrollView::minContainerOffset() const {
    if (!_container) return {};
    const Vec2 anchor = _container->isIgnoreAnchorPointForPosition() ? Vec2() : _container->getAnchorPoint();
    const Size size = _container->getContentSize();
    return {_viewSize.width - (1 - anchor.x) * size.width * _container->getScaleX(),
            _viewSize.height - (1 - anchor.y) * size.height * _container->getScaleY()};
}

Vec2 ScrollView::maxContainerOffset() const {
    if (!_container) return {};
    const Vec2 anchor = _container->isIgnoreAnchorPointForPosition() ? Vec2() : _container->getAnchorPoint();
    const Size size = _container->getContentSize();
    return {anchor.x * size.width * _container->getScaleX(), anchor.y * size.height * _container->getScaleY()};
}

Vec2 ScrollView::getContentOffset() const {
    return _container ? _container->getPosition() : Vec2();
}

Vec2 ScrollView::clamped(Vec2 offset) const {
    const Vec2 min = minContainerOffset(), max = maxContainerOffset();
    return {onAxis(offset.x, min.x, max.x), onAxis(offset.y, min.y, max.y)};
}

// Looks at one axis only, and with direction `both` refuses nothing. With a view of 300 and
// content of 1000 the room is -700, so a maximum limit of 50 refuses offsets below -750, while a
// minimum limit of 50 refuses those above 50. The content size is taken without its scale.
bool ScrollView::checkIsCanMove(Vec2 offset) const {
    if (_direction != horizontal && _direction != vertical) return false;
    const bool isX = _direction == horizontal;
    const float least = isX ? _mapMinOffset.x : _mapMinOffset.y, most = isX ? _mapMaxOffset.x : _mapMaxOffset.y;
    const float place = isX ? offset.x : offset.y;
    const Size content = getContainerSize();
    const float room = isX ? _viewSize.width - content.width : _viewSize.height - content.height;
    return (least != -1 && place > least) || (most != -1 && place < room - most);
}

void ScrollView::setContentOffset(Vec2 offset, bool animated) {
    // A refused move leaves the offset as it is, and the delegate hears nothing.
    if (_bounce && checkIsCanMove(offset)) return;
    if (animated)
        setContentOffsetInDuration(offset, kAnimated);
    else
        place(_bounce ? offset : clamped(offset));
}

void ScrollView::setContentOffsetInDuration(Vec2 offset, float seconds) {
    Glide glide;
    // Never 0, because a glide of 0 seconds counts as free and would run by speed.
    glide.seconds = std::max(seconds, 0.0001f);
    glide.fromOffset = getContentOffset();
    glide.toOffset = _bounce ? offset : clamped(offset);
    start(glide);
}

void ScrollView::place(Vec2 offset) {
    if (!_container) return;
    _container->setPosition(offset);
    offsetChanged();
    if (_delegate) _delegate->scrolled(this);
}

// --- Zoom ---

void ScrollView::setZoomLimits(float min, float max) {
    _minZoom = min;
    // Keeps the limits in order, as std::clamp needs: 2 and 1 become 2 and 2. The present zoom is
    // then brought within them at once.
    _maxZoom = std::max(min, max);
    setZoom(getZoom());
}

float ScrollView::getZoom() const {
    return _container ? _container->getScaleX() : 1;
}

void ScrollView::setZoom(float zoom, bool animated) {
    zoom = std::max(std::clamp(zoom, _minZoom, _maxZoom), 0.001f);   // at 0 no point could be kept
    if (!_container || zoom == getZoom()) return;
    if (animated) {
        Glide glide;
        glide.seconds = kAnimated;
        glide.fromZoom = getZoom();
        glide.toZoom = zoom;
        start(glide);
        return;
    }
    const Vec2 middle = _touches.size() == 2 ? _touchPoint : Rect(Vec2(), _viewSize).center();
    // Remembers which point of the content lies at the middle, scales, and moves the content back
    // by as far as that point went. With offset 0, middle 150 and zoom from 1 to 2, the point goes
    // to 300 and the offset becomes -150. The offset setter may still clamp or refuse this.
    const Vec2 fixed = _container->toLocal(toWorld(middle));
    _container->setScale(zoom);
    const Vec2 moved = toLocal(_container->toWorld(fixed));
    // The delegate may release the view, which is still needed for the offset.
    const RefPtr<ScrollView> self(this);
    if (_delegate) _delegate->zoomed(this);
    setContentOffset(getContentOffset() + middle - moved, false);
}

// --- Moves without a finger ---

void ScrollView::start(const Glide& glide) {
    // This clears the speed too, so a free glide must get its speed after the start.
    stopScrolling();
    _glide = glide;
    _glide.on = true;
    every(kTimer, 0, [this](float seconds) { step(seconds); });
}

void ScrollView::stopScrolling() {
    _glide = {};
    _speed = {};
    cancel(kTimer);
}

void ScrollView::step(float seconds) {
    const RefPtr<ScrollView> self(this);
    // A finger on the view goes before any glide.
    if (_dragging) {
        // A finger that rests before it lifts leaves no speed.
        const Vec2 offset = getContentOffset();
        // Half old speed, half new, which evens out jerky touches: from rest, 10 points in 0.02 s
        // are 500 a second and give 250, the same step again 375.
        if (seconds > 0) _speed = _speed * 0.5f + (offset - _lastOffset) / seconds * 0.5f;
        _lastOffset = offset;
    } else if (_glide.on && _glide.seconds > 0) {
        stepAnimated(seconds);
    } else if (_glide.on) {
        stepFreely(seconds);
    } else {
        stopScrolling();   // the view left the stage under the finger
        returnInside();
    }
}

void ScrollView::stepAnimated(float seconds) {
    _glide.elapsed += seconds;
    // A copy, because stopScrolling clears the glide. It stops before the last move, so that a
    // glide started by the delegate during that move lives on.
    const Glide now = _glide;
    const bool ends = now.elapsed >= now.seconds - float(kSlack);
    if (ends) stopScrolling();
    const float rest = 1 - now.elapsed / now.seconds;
    // Fast at first, slowing towards the end: after half the time three quarters of the way are
    // done.
    const float progress = ends ? 1 : 1 - rest * rest;
    // Zooms are kept at 0.001 or more, so 0 is free to mean a glide of the offset.
    if (now.toZoom > 0)
        setZoom(now.fromZoom + (now.toZoom - now.fromZoom) * progress);
    else
        place(ends ? now.toOffset : now.fromOffset.lerp(now.toOffset, progress));
}

void ScrollView::stepFreely(float seconds) {
    const Vec2 offset = getContentOffset() + _speed * seconds, inside = clamped(offset);
    const bool isOutside = offset.distance(inside) > 0.5f;
    // The exponential makes the braking independent of the step length: two steps of 0.01 s slow
    // as much as one of 0.02 s. Inside the range about 5% of the speed is left after a second.
    _speed *= std::exp(-(isOutside ? kFrictionOutside : kFriction) * seconds);
    // Without bounce, reaching an edge ends the glide at once, whatever speed is left.
    const bool ends = _speed.length() < kSlowest || (isOutside && !_bounce);
    if (ends) stopScrolling();
    if (_bounce && checkIsCanMove(offset)) return;
    place(_bounce ? offset : inside);
    // The delegate may have started another glide during the move, and the return must not replace
    // it.
    if (ends && !_glide.on) returnInside();
}

void ScrollView::returnInside() {
    const Vec2 offset = getContentOffset(), inside = clamped(offset);
    if (_bounce && offset.distance(inside) > 0.01f) setContentOffsetInDuration(inside, kReturn);
}

// --- Touches ---

Vec2 ScrollView::alongDirection(Vec2 way) const {
    return _direction == horizontal ? Vec2(way.x, 0) : _direction == vertical ? Vec2(0, way.y) : way;
}

bool ScrollView::onTouchBegan(Touch* touch, TouchEvent*) {
    const Vec2 point = touch->getLocation();
    if (!isShown() || !viewRectInWorld().contains(point) || isClippedAway(this, point)) return false;
    // Claimed all the same, so that a further finger presses nothing behind the view.
    const size_t fingers = _minZoom < _maxZoom ? 2 : 1;
    if (_touches.size() >= fingers) return true;

    stopScrolling();
    _touches.emplace_back(touch);
    // One finger drags and two pinch. The second one ends the drag, and its stopScrolling above
    // has already ended the speed measurement.
    _dragging = _touches.size() == 1;
    if (_dragging) {
        _touchPoint = toLocal(touch);
        _touchDistance = 0;
        _lastOffset = getContentOffset();
        every(kTimer, 0, [this](float seconds) { step(seconds); });
    } else {
        startPinch();
    }
    return true;
}

void ScrollView::onTouchMoved(Touch* touch, TouchEvent*) {
    if (!isShown() || std::find(_touches.begin(), _touches.end(), touch) == _touches.end()) return;
    if (_touches.size() == 2) {
        pinch();
        return;
    }
    if (!_dragging) return;
    const Vec2 point = toLocal(touch);
    const Vec2 way = alongDirection(point - _touchPoint);
    if (!_moved) {
        const Vec2 pixels = stage().getPixelsPerPoint();
        // At 200 dots per inch and 2 pixels per point, 3 points are 0.03 inches and still a press,
        // 5 points are 0.05 and a move. Until then `_touchPoint` stays at the start, so slow small
        // moves add up.
        const float inches = way.length() * (pixels.x + pixels.y) / 2 / float(device().getDotsPerInch());
        if (inches < kDragInches) return;
        _moved = true;
    }
    _touchPoint = point;
    drag(way);
}

// Beyond the edge the content follows half as far, and stops at the inset.
void ScrollView::drag(Vec2 way) {
    const Vec2 offset = getContentOffset();
    if (!_bounce) {
        setContentOffset(offset + way);
        return;
    }
    const Vec2 inside = clamped(offset);
    if (offset.x != inside.x) way.x /= 2;
    if (offset.y != inside.y) way.y /= 2;
    // Each axis is limited by itself. With a range of -700 to 0 and an inset of 60, a finger
    // moving 30 at offset 20 brings the content to 35, and no pull takes it past 60.
    const Vec2 goal = offset + way, goalInside = clamped(goal);
    setContentOffset({std::clamp(goal.x, goalInside.x - _inset.x, goalInside.x + _inset.x),
                      std::clamp(goal.y, goalInside.y - _inset.y, goalInside.y + _inset.y)});
}

void ScrollView::startPinch() {
    const Vec2 a = toLocal(_touches[0]), b = toLocal(_touches[1]);
    // Set only when the pinch starts; setZoom keeps the content under this point fixed while both
    // fingers are down.
    _touchPoint = (a + b) / 2;
    _touchDistance = a.distance(b);
}

void ScrollView::pinch() {
    const float distance = toLocal(_touches[0]).distance(toLocal(_touches[1]));
    // Each move is compared with the one before: from 100 to 150 apart multiplies the zoom by 1.5.
    // The distance is stored even when the zoom is at a limit, so turning back takes effect at
    // once. Fingers at the same point give no ratio and are skipped.
    const float before = std::exchange(_touchDistance, distance);
    if (before > 0 && distance > 0) setZoom(getZoom() * distance / before);
}

void ScrollView::onTouchEnded(Touch* touch, TouchEvent*) {
    const auto found = std::find(_touches.begin(), _touches.end(), touch);
    if (found == _touches.end()) return;
    _touches.erase(found);
    if (_touches.empty()) {
        liftLastFinger();
        return;
    }
    // The finger that stays drags on from where it is.
    _dragging = true;
    _touchPoint = toLocal(_touches.front());
    _lastOffset = getContentOffset();
    // The second finger's arrival cancelled this timer, and without it the drag would have no
    // speed to glide on with.
    every(kTimer, 0, [this](float seconds) { step(seconds); });
}

void ScrollView::onTouchCancelled(Touch* touch, TouchEvent* event) {
    // Named with its class, so a subclass's own onTouchEnded doesn't run for a cancelled touch.
    ScrollView::onTouchEnded(touch, event);
}

void ScrollView::liftLastFinger() {
    // Read before stopScrolling clears it. A finger that never passed the drag threshold leaves no
    // speed, however much it trembled.
    const Vec2 speed = std::exchange(_moved, false) ? alongDirection(_speed) : Vec2();
    _dragging = false;
    stopScrolling();
    if (speed.length() < kSlowest) {
        returnInside();
        return;
    }
    start({});
    _speed = speed;
}

void ScrollView::onExit() {
    // Later moves and ends of these touches find nothing here and do nothing.
    _touches.clear();
    _dragging = _moved = false;
    Layer::onExit();
}

// --- Drawing ---

void ScrollView::visit(Renderer& renderer, const Mat4& parentTransform, uint32_t flags) {
    if (!isVisible() || !_clipping) {
        Layer::visit(renderer, parentTransform, flags);
        return;
    }
    const Mat4 transform = parentTransform * nodeToParent();
    const Rect view(Vec2(), _viewSize);
    _clip = transform.transformBox(view);   // a turned view clips by the upright box round it
    _group.set(getGlobalZ());
    renderer.push(&_group);
    // Reads `_clip` from the view when the command runs, so the rectangle must stay a member.
    _beforeChildren.set(0, [this, &renderer] { renderer.clip(_clip); });
    renderer.add(&_beforeChildren);

    // What lies outside the view needs no commands at all.
    const Rect whole = renderer.getVisibleRect();
    const Vec2 low(std::max(_clip.left(), whole.left()), std::max(_clip.bottom(), whole.bottom()));
    const Vec2 high(std::min(_clip.right(), whole.right()), std::min(_clip.top(), whole.top()));
    if (low.x < high.x && low.y < high.y) {
        // Narrows what the children take for visible, so a view nested in this one can only narrow
        // it further. It is restored right after.
        renderer.setVisibleRect(Rect(low, Size(high - low)));
        // Changes that arrived while the view was outside the picture are handed on at the first
        // visit that draws again; otherwise the children would miss them.
        Layer::visit(renderer, parentTransform, flags | std::exchange(_missedFlags, 0));
        renderer.setVisibleRect(whole);
    } else {
        _missedFlags |= flags;
    }

    // Added even if the children were skipped, because the clip above was added as well.
    _afterChildren.set(0, [&renderer] { renderer.unclip(); });
    renderer.add(&_afterChildren);
    renderer.pop();
}

namespace {

// A hidden node hides everything below it from the search. A view whose limits are equal doesn't
// count itself, but those inside it still may.
bool canZoomBelow(const Node* node, Vec2 point) {
    if (!node || !node->isVisible()) return false;
    const auto* view = dynamic_cast<const ScrollView*>(node);
    if (view && view->getMinZoom() < view->getMaxZoom() && view->viewRectInWorld().contains(point)) return true;
    return std::ranges::any_of(node->getChildren(), [point](const Node* child) { return canZoomBelow(child, point); });
}

}   // namespace

bool canZoomAt(Vec2 point) {
    return device().isMultiTouch() && canZoomBelow(stage().scene(), point);
}

// Starts at the parent, so a view that asks about itself must test its own rectangle separately,
// as onTouchBegan does.
bool isClippedAway(const Node* node, Vec2 point) {
    for (const Node* parent = node->getParent(); parent; parent = parent->getParent()) {
        const auto* view = dynamic_cast<const ScrollView*>(parent);
        if (view && view->isClipping() && !view->viewRectInWorld().contains(point)) return true;
    }
    return false;
}

}   // namespace engine
