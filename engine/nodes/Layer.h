#pragma once

#include "engine/events/Touch.h"
#include "engine/nodes/Node.h"
#include "engine/textures/Holders.h"

namespace engine {

// A node as big as the window, placed by its corner, scaled round its middle. Can take touches itself.
class Layer : public Node {
public:
    static Layer* create();
    Layer();
    bool init() override;

    // While on, the four functions below are called.
    virtual void setTouchEnabled(bool enabled);
    bool isTouchEnabled() const { return _touchListener != nullptr; }
    virtual bool onTouchBegan(Touch* touch, TouchEvent* event) { return false; }
    virtual void onTouchMoved(Touch* touch, TouchEvent* event) {}
    virtual void onTouchEnded(Touch* touch, TouchEvent* event) {}
    virtual void onTouchCancelled(Touch* touch, TouchEvent* event) {}

    // Accepted, without effect on this platform.
    void setAccelerometerEnabled(bool enabled) { _accelerometer = enabled; }
    bool isAccelerometerEnabled() const { return _accelerometer; }

protected:
    // Whether the touches that this layer claims are kept from those behind it. Off for plain layers, on for controls.
    void setTouchSwallow(bool swallow) {
        _touchSwallow = swallow;
        if (_touchListener) _touchListener->setSwallow(swallow);
    }

private:
    RefPtr<TouchListener> _touchListener;
    bool _touchSwallow = false;   // of the present listener and the next
    bool _accelerometer = false;
};

// A plain rectangle of one colour.
class ColorLayer : public Layer, public BlendHolder {
public:
    static ColorLayer* create(Color4 color = {0, 0, 0, 0});
    static ColorLayer* create(Color4 color, Size size);
    bool init() override { return init(Color4(0, 0, 0, 0)); }
    bool init(Color4 color);

    BlendFunc getBlendFunc() const override { return _blend; }
    void setBlendFunc(BlendFunc blend) override { _blend = blend; }
    void draw(Renderer& renderer, const Mat4& transform, uint32_t flags) override;

protected:
    // Of the four corners, as a quad stores them: top left, bottom left, top right, bottom right.
    virtual void cornerColors(Color4 (&colors)[4]) const;

private:
    BlendFunc _blend = BlendFunc::straight();
};

// A rectangle that fades from one colour into another.
class GradientLayer : public ColorLayer {
public:
    static GradientLayer* create(Color4 start = {0, 0, 0, 255}, Color4 end = {0, 0, 0, 255}, Vec2 direction = {0, -1});
    bool init() override { return ColorLayer::init(Color4()); }   // colour and opacity tint the whole

    void setStartColor(Color3 color) { _start = Color4(color, _start.a); }
    Color3 getStartColor() const { return _start.rgb(); }
    void setEndColor(Color3 color) { _end = Color4(color, _end.a); }
    Color3 getEndColor() const { return _end.rgb(); }
    void setStartOpacity(uint8_t opacity) { _start.a = opacity; }
    uint8_t getStartOpacity() const { return _start.a; }
    void setEndOpacity(uint8_t opacity) { _end.a = opacity; }
    uint8_t getEndOpacity() const { return _end.a; }
    void setVector(Vec2 direction) { _direction = direction; }
    Vec2 getVector() const { return _direction; }

protected:
    void cornerColors(Color4 (&colors)[4]) const override;

private:
    Color4 _start{0, 0, 0, 255}, _end{0, 0, 0, 255};
    Vec2 _direction{0, -1};
};

}   // namespace engine
