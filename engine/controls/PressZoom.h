#pragma once

#include "engine/math/Mat4.h"

#include <cstdint>

namespace engine {

class Node;

// Lets a button grow while it is pressed. It only looks bigger: its scale stays the scene's, whatever timelines do with
// that meanwhile. A member of that button.
class PressZoom {
public:
    explicit PressZoom(Node& button) : _button(button) {}

    void set(bool big, float ratio);
    // When the button leaves the stage, where it doesn't shrink: it must come back at its own size.
    void reset();

    // For the button's `visit`: what its parent tells it, with the growth round the button's anchor.
    void apply(Mat4& parentTransform, uint32_t& flags);

private:
    void step(float seconds);

    Node& _button;
    bool _big = false, _changed = false;   // the second since the last drawing
    float _factor = 1, _goal = 1;
    double _left = 0;   // seconds until the factor is at its goal
};

}   // namespace engine
