#pragma once

#include "game/match3/Classes/M3Types.h"
#include "game/match3/Classes/effects/ColBezierTo.h"

#include <functional>

// The flight of an X: it sets off up and to the right, swings round to its target nose first, and draws a trail.
struct MissleLaunch {
    static constexpr float kSeconds = 0.81f;

    // From the node's place to `target`, both in its parent, where the trail goes too.
    static void start(engine::Node* node, engine::Vec2 target, LogicPos from, bool easeIn,
                      std::function<void()> arrived);

    // Relative to the start. Near the board's sides it swings less wide, so as to stay in sight.
    static Bend bendOf(engine::Vec2 way, bool nearLeftSide, bool atRightSide);
};
