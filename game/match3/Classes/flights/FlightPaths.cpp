#include "game/match3/Classes/flights/FlightPaths.h"

#include "game/zyr_utils/tools/Chance.h"

#include <algorithm>

using engine::Vec2;
using zyrutils::randomInt;

namespace {

// The line from start to goal, to measure along and across it in hundredths of its length.
struct Line {
    Vec2 from, way;

    Vec2 at(int along, int left) const { return from + (way * float(along) + Vec2(-way.y, way.x) * float(left)) / 100; }
};

}   // namespace

float SpeedProfile::secondsFor(float distance) const {
    const float first = std::min(distance, stretches[0]), second = std::min(distance - first, stretches[1]);
    return first / speeds[0] + second / speeds[1] + (distance - first - second) / speeds[2];
}

Bend sideArc(Vec2 from, Vec2 to) {
    constexpr float kFar = 270;
    const Line line{from, to - from};
    if (line.way.x >= kFar) {
        const int out = randomInt(20, 30), along = randomInt(15, 25), height = randomInt(55, 67);
        return {line.at(along, -out), {to.x, line.at(height, 0).y}};
    }
    const int side = line.way.x <= -kFar || randomInt(1, 2) == 2 ? 1 : -1;
    const int out = randomInt(15, 35), along = randomInt(25, 40), lateOut = randomInt(3, 10), late = randomInt(62, 75);
    return {line.at(along, side * out), line.at(late, lateOut)};
}

Bend paperCurve(Vec2 from, Vec2 to, int rowsDown) {
    const Line line{from, to - from};
    // From the top rows it mostly just swings out; from further down it mostly bulges, or makes an S.
    const bool isUsual = randomInt(1, 100) < 80;
    const bool swingsOut = isUsual == (rowsDown < 3);
    const int side = randomInt(1, 2) == 2 ? 1 : -1;
    const int out = randomInt(40, 65);
    if (swingsOut) return {line.at(randomInt(8, 20), side * out), to};
    const int along = randomInt(35, 50);
    return {line.at(along, side * out), line.at(along, randomInt(out, 70))};
}
