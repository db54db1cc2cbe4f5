#pragma once

#include "engine/actions/Moves.h"

// The two points that bend a way; absolute, like its end.
struct Bend {
    engine::Vec2 first, second;
};

// A move along a curve that turns its node the way it goes.
class ColBezierTo : public engine::BezierMove {
public:
    // `nose`: where the node's picture points, in degrees counterclockwise from the right.
    static ColBezierTo* create(float seconds, engine::Vec2 end, const Bend& bend, float nose = 90);

    void update(float progress) override;

private:
    float _nose = 90;
};
