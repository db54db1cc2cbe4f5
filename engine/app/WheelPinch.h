#pragma once

#include "engine/math/Vec.h"

namespace engine {

class Runner;

// Lets a mouse zoom: the wheel becomes two fingers that pinch round the pointer, and lift when they have followed it.
// Only where a view can be zoomed, and they are cancelled in the end. So the wheel never taps or drags a thing.
class WheelPinch {
public:
    explicit WheelPinch(Runner& runner) : _runner(runner) {}

    void turn(float notches, Vec2 pointer);   // away from the user zooms in
    void step(float seconds);
    void end();   // at once

private:
    void begin(Vec2 pointer);
    Vec2 reach() const;   // from the middle to one finger

    Runner& _runner;
    Vec2 _middle;
    float _goal = 0, _reached = 0;   // notches since the fingers came down
    bool _isDown = false;
};

}   // namespace engine
