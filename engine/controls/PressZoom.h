#pragma once

#include "engine/math/Vec.h"

namespace engine {

class Node;

// Lets a button grow while it is pressed: a factor on the scale that the scene gives it, also while a timeline changes
// that scale. A member of that button.
class PressZoom {
public:
    explicit PressZoom(Node& button) : _button(button) {}

    void set(bool big, float ratio);
    // When the button leaves the stage, where it doesn't shrink: it must come back at its own size.
    void reset();

private:
    void step(float seconds);
    void show();

    Node& _button;
    bool _big = false;
    float _factor = 1, _goal = 1;
    double _left = 0;     // seconds until the factor is at its goal
    Vec2 _rest, _shown;   // the scene's scale, and what we made of it
};

}   // namespace engine
