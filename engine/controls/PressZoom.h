#pragma once

#include "engine/math/Vec.h"

#include <optional>

namespace engine {

class Node;

// Lets a button grow while it is pressed, round the scale that the scene gave it. A member of that button.
class PressZoom {
public:
    explicit PressZoom(Node& button) : _button(button) {}

    void set(bool big, float ratio);
    // When the button leaves the stage: its actions may end there, and it must come back at its own size.
    void reset();

private:
    Node& _button;
    bool _big = false;
    std::optional<Vec2> _restScale;   // while it is big or on the way back
};

}   // namespace engine
