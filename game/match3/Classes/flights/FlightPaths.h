#pragma once

#include "game/match3/Classes/effects/ColBezierTo.h"

// A way that is flown the faster, the longer it gets: two stretches and the rest, each at its own speed.
struct SpeedProfile {
    float stretches[2];   // points
    float speeds[3];      // points a second

    float secondsFor(float distance) const;
};
inline constexpr SpeedProfile kMuncherSpeed{{300, 300}, {600, 1300, 1800}};
inline constexpr SpeedProfile kClamSpeed{{400, 200}, {700, 1200, 1700}};
inline constexpr SpeedProfile kGemSpeed{{400, 200}, {700, 1100, 1500}};

// Both by chance. The first bulges away from the side on which the goal lies, the second is blown about like a leaf.
Bend sideArc(engine::Vec2 from, engine::Vec2 to);
Bend paperCurve(engine::Vec2 from, engine::Vec2 to, int rowsDown);
