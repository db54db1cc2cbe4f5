#pragma once

#include "engine/actions/Composites.h"
#include "engine/math/Vec.h"

#include <functional>

// Moves of the camera that take a set time. They run on the map's scroll view.
namespace base_story {

// Whatever its updates were, it leaves the view as it should be in the end, and then calls back.
class CameraAction : public engine::IntervalAction {
public:
    using Finished = std::function<void()>;

    void stop() final;

protected:
    bool begin(float duration, Finished onFinish);
    virtual void showEnd() = 0;

private:
    Finished _onFinish;
};

// Zooms as a camera does that rises or sinks at an even pace.
class CameraFocus : public CameraAction {
public:
    bool init(float duration, float zoomScale, Finished onFinish);   // a scale of 0 or less leaves the zoom alone
    void startWithTarget(engine::Node* target) override;
    void update(float progress) override;

private:
    void showEnd() override;

    float _zoomScale = 1, _startZoomScale = 1;
};

// Brings a point of the map to the middle of the view.
class CameraMove : public CameraAction {
public:
    bool init(float duration, engine::Vec2 endPos, Finished onFinish);
    void startWithTarget(engine::Node* target) override;
    void update(float progress) override;

private:
    void showEnd() override { update(1); }

    engine::Vec2 _startCenterPos, _endPos;
};

// Throws the map about, in each frame by up to the amplitude along each axis.
class CameraShake : public CameraAction {
public:
    bool init(float duration, float amplitude, Finished onFinish);
    void startWithTarget(engine::Node* target) override;
    void update(float progress) override;

private:
    void showEnd() override { displace({}); }
    void displace(engine::Vec2 way);

    float _amplitude = 0;
    engine::Vec2 _originPos, _shownPos;
};

// Lets another action begin fast and end softly. It gets as far as the rate says, at most all the way.
class CameraEaseOut : public engine::EaseAction {
public:
    bool init(engine::FiniteAction* inner, float rate);
    void update(float progress) override;

private:
    float _rate = 1;
};

}   // namespace base_story
