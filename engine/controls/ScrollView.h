#pragma once

#include "engine/nodes/Layer.h"
#include "engine/render/Renderer.h"

#include <vector>

namespace engine {

class ScrollView;

class ScrollDelegate {
public:
    virtual ~ScrollDelegate() = default;
    virtual void scrolled(ScrollView* view) {}
    virtual void zoomed(ScrollView* view) {}
};

// A window onto something bigger. `add` puts children into the container, `setContentSize` sizes the container (the
// scroll range), the view size is apart. The offset is the container's position.
//
// The content follows the finger, glides on with friction, returns from beyond the edge; two fingers zoom. Subclasses
// may replace the touch handling; what they need is protected.
class ScrollView : public Layer {
public:
    enum Direction { horizontal = 0, vertical = 1, both = 2 };

    static ScrollView* create();
    static ScrollView* create(Size viewSize, Node* container = nullptr);
    bool init() override;
    bool init(Size viewSize, Node* container);

    void setContainer(Node* container);   // range and offset come from the new one
    Node* getContainer() const { return _container; }
    void setContentSize(Size size) override;   // of the container
    Size getContainerSize() const;
    virtual void setViewSize(Size size);
    Size getViewSize() const { return _viewSize; }

    // Animated: 0.15 s. Without bounce the offset is clamped, the minimum winning.
    virtual void setContentOffset(Vec2 offset, bool animated = false);
    Vec2 getContentOffset() const;
    virtual void setContentOffsetInDuration(Vec2 offset, float seconds);
    virtual Vec2 minContainerOffset() const;
    virtual Vec2 maxContainerOffset() const;

    // Clamped to the limits. Keeps the map point under the pinch's start midpoint while two fingers are down, else the
    // one at the view's centre.
    virtual void setZoom(float zoom, bool animated = false);
    float getZoom() const;
    void setZoomLimits(float min, float max);
    float getMinZoom() const { return _minZoom; }
    float getMaxZoom() const { return _maxZoom; }

    virtual void setDirection(int direction) { _direction = direction; }
    int getDirection() const { return _direction; }
    void setBounceable(bool bounce) { _bounce = bounce; }
    bool isBounceable() const { return _bounce; }
    void setClipping(bool clip) { _clipping = clip; }
    bool isClipping() const { return _clipping; }
    void setDelegate(ScrollDelegate* delegate) { _delegate = delegate; }
    ScrollDelegate* getDelegate() const { return _delegate; }
    void setSwallowTouches(bool swallow) { setTouchSwallow(swallow); }
    // How far the content can be pulled beyond its edges while it bounces: a part of the view size.
    void updateInset();

    bool isDragging() const { return _dragging; }
    bool isTouchMoved() const { return _moved; }
    Rect viewRectInWorld() const;

    // Further limits of the offset; -1 = none. Asked by the offset's setter while bounce is on.
    void setMapMinOffset(Vec2 offset) { _mapMinOffset = offset; }
    void setMapMaxOffset(Vec2 offset) { _mapMaxOffset = offset; }
    virtual bool checkIsCanMove(Vec2 offset) const;   // true refuses the move

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchMoved(Touch* touch, TouchEvent* event) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;
    void onTouchCancelled(Touch* touch, TouchEvent* event) override;
    void onExit() override;
    void visit(Renderer& renderer, const Mat4& parentTransform, uint32_t flags) override;

protected:
    void insert(Node* child) override;
    void takeOut(Node* child, bool cleanUp) override;
    Vec2 clamped(Vec2 offset) const;   // to the range
    void stopScrolling();              // glide, return and animated changes
    virtual void offsetChanged() {}    // by the view's own moves; before the delegate hears of it

    RefPtr<Node> _container;
    Size _viewSize;
    std::vector<RefPtr<Touch>> _touches;   // active, in order of arrival
    Vec2 _touchPoint;
    float _touchDistance = 0;   // between two fingers
    bool _dragging = false, _moved = false;
    int _direction = both;
    bool _bounce = true, _clipping = true;
    float _minZoom = 1, _maxZoom = 1;
    ScrollDelegate* _delegate = nullptr;
    Vec2 _mapMinOffset{-1, -1}, _mapMaxOffset{-1, -1};

private:
    // What moves the content without a finger on it.
    struct Glide {
        bool on = false;
        float seconds = 0, elapsed = 0;   // of an animated change; 0 seconds: free, by speed
        Vec2 fromOffset, toOffset;
        float fromZoom = 0, toZoom = 0;   // toZoom 0: no change
    };
    void start(const Glide& glide);
    void step(float seconds);
    void stepFreely(float seconds);
    void stepAnimated(float seconds);

    Vec2 alongDirection(Vec2 way) const;
    void place(Vec2 offset);
    void drag(Vec2 way);
    void pinch();
    void startPinch();
    void liftLastFinger();
    void returnInside();

    Glide _glide;
    Vec2 _speed, _lastOffset, _inset;
    DrawGroup _group;
    DrawCall _beforeChildren, _afterChildren;
    Rect _clip;                  // of the drawing under way, in the world
    uint32_t _missedFlags = 0;   // while the view lay outside the picture
};

// Whether two fingers at this point of the world can zoom a view that is shown there.
bool canZoomAt(Vec2 point);

// Whether this point of the world lies outside the view of a clipping ancestor, so that nothing is seen or touched
// there.
bool isClippedAway(const Node* node, Vec2 point);

}   // namespace engine
