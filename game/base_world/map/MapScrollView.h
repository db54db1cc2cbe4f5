#pragma once

#include "engine/controls/ScrollView.h"

#include <cstdint>
#include <deque>
#include <optional>

namespace bworld {

// How the map feels under the fingers. It follows one finger exactly and, let go, glides on as fast as the last few
// moves were, ever slower. Two fingers zoom within the scales of the world's delegate, and a little beyond the greatest
// while they stay down.
class MapScrollView : public engine::ScrollView {
public:
    static MapScrollView* create();
    static MapScrollView* create(engine::Size viewSize, engine::Node* container = nullptr);

    // So many points of the map's rim, on all four sides, are never shown.
    void setMapBoundaryOffset(int points) { _mapBoundaryOffset = points; }
    // The middle of the view stays over this part of the map, whatever the zoom and the window's shape.
    void setFocusArea(std::optional<engine::Rect> area) { _focusArea = area; }
    engine::Vec2 minContainerOffset() const override;
    engine::Vec2 maxContainerOffset() const override;

    // Ends a glide where it is.
    virtual void stopAutoScroll() { _glide.isOn = false; }
    bool isAutoScrolling() const { return _glide.isOn; }

    bool onTouchBegan(engine::Touch* touch, engine::TouchEvent* event) override;
    void onTouchMoved(engine::Touch* touch, engine::TouchEvent* event) override;
    void onTouchEnded(engine::Touch* touch, engine::TouchEvent* event) override;
    void onTouchCancelled(engine::Touch* touch, engine::TouchEvent* event) override;

    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

protected:
    // Within the delegate's scales; the greatest may be passed by `overshoot`.
    static float limitedZoom(float zoom, float overshoot = 0);

    virtual void handlePressLogic(engine::Touch* touch);
    virtual void handleMoveLogic(engine::Touch* touch);
    virtual void handleReleaseLogic(engine::Touch* touch);
    virtual void scrollChildren(engine::Vec2 delta);
    virtual void moveInnerContainer(engine::Vec2 delta, bool reachedEnd);
    // The way back inside from the offset plus `addition`; zero when that lies inside.
    virtual engine::Vec2 getHowMuchOutOfBoundary(engine::Vec2 addition = {}) const;
    virtual void startAttenuatingAutoScroll(engine::Vec2 delta, engine::Vec2 initialVelocity);

private:
    struct Move {
        engine::Vec2 way;
        float seconds;
    };
    struct Glide {
        bool isOn = false, isBraking = false;
        engine::Vec2 start, way, brakingStart;
        float seconds = 0, elapsed = 0;
    };

    engine::Vec2 leastOffsetWithinRim() const;
    engine::Vec2 greatestOffsetWithinRim() const;
    engine::Vec2 offsetToLookAt(engine::Vec2 place) const;   // as nearly as the map's rim allows

    void dragWith(engine::Touch* touch);
    void beginPinch();
    void pinchAlong();
    float fingerDistance() const;
    engine::Vec2 lastWayOf(const engine::Touch* touch) const;

    void gatherTouchMove(engine::Vec2 delta);
    engine::Vec2 calculateTouchMoveVelocity() const;
    void startInertiaScroll(engine::Vec2 velocity);
    void startAutoScroll(engine::Vec2 delta, float duration);
    bool startBounceBackIfNeeded();
    bool isNecessaryAutoScrollBrake();
    void processAutoScrolling(float seconds);

    std::deque<Move> _moves;         // the last few, oldest first
    int64_t _previousMoveTime = 0;   // milliseconds
    Glide _glide;
    bool _isOutOfBoundary = false;   // at the last step of a glide
    int _mapBoundaryOffset = 0;
    std::optional<engine::Rect> _focusArea;
};

}   // namespace bworld
