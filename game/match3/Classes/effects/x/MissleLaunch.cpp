/*
 * Flies a node along a curve and sends a separate trail along the same course. bendOf picks the
 * two control points by the direction of the target, and start shifts them to the node's place.
 * Node and trail share end, bend, duration and easing, which keeps them together although each
 * runs an action of its own.
 */
#include "game/match3/Classes/effects/x/MissleLaunch.h"

#include "engine/actions/act.h"
#include "engine/particles/QuadEmitter.h"
#include "game/match3/Classes/effects/light/ParticleTool.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Shows.h"

#include <cmath>

using namespace engine;

namespace {

constexpr float kFlying = 0.8f;
constexpr float kTakeOff = 0.785f, kQuarter = 1.57f, kHalf = 3.14f;   // radians

Vec2 polar(float length, float angle) {
    return Vec2(std::cos(angle), std::sin(angle)) * length;
}

Bend upAndRight(float length, float angle) {
    const float reach = std::min(length, 300.f);
    // Even a level flight climbs first: at angle 0 and length 300 the first point is about (212,
    // 424).
    if (angle < kTakeOff) {
        const float first = angle / 3 + kTakeOff;
        return {{reach * std::cos(first), 2 * reach * std::sin(first)},
                polar(2 * reach, std::lerp(angle, first, 0.7f))};
    }
    // A steep way sets off 45 degrees flatter than the target lies, so straight up starts at 45
    // degrees and bends upwards.
    const float first = kTakeOff - (kQuarter - angle);
    return {polar(reach, first), polar(2 * length, std::lerp(first, angle, 0.4f))};
}

Node* makeTrail() {
    Node* trail = Node::create();
    for (const char* file : {"p_candy_4_light.plist", "p_candy_4_light01.plist"}) {
        if (QuadEmitter* sparks = shows::put(QuadEmitter::create(file), trail)) {
            sparks->resetSystem();
            // As long as the flight, so that no sparks are born after the landing.
            sparks->setDuration(kFlying);
        }
    }
    ParticleTool::playCandyXParticle(trail);
    return trail;
}

}   // namespace

Bend MissleLaunch::bendOf(Vec2 way, bool nearLeftSide, bool atRightSide) {
    const float angle = std::abs(way.angle());
    if (way.x >= 0 && way.y >= 0) return upAndRight(way.length(), angle);

    const Vec2 first = polar(300, kTakeOff);
    if (way.y > 0) {
        const float second = (angle + kTakeOff) / 2;
        // Folded into the first quarter, so that the minus below puts the point on the left: angle
        // 3 gives 1.89, folded 1.25, and a point near (-191, 569).
        const Vec2 swing = polar(600, second < kQuarter ? second : kHalf - second);
        return {first, {-swing.x, swing.y}};
    }
    if (way.x <= 0) {
        const float rest = kHalf - angle;
        // For a target straight below, the usual second point lies 600 to the left. Near the left
        // side it is 300 to the right and about 212 down instead.
        if (nearLeftSide) return {first, Vec2(std::sin(rest), std::cos(kHalf - angle / 2)) * 300};
        return {first, Vec2(-std::sin(rest), std::cos(rest)) * 600};
    }
    // A drop of up to 2 still counts as level.
    if (way.y >= -2 && !atRightSide) return {first, Vec2(std::cos(kTakeOff / 2), std::sin(kTakeOff / 4)) * 600};
    return {first, polar(300, kTakeOff / 2)};
}

void MissleLaunch::start(Node* node, Vec2 target, LogicPos from, bool easeIn, std::function<void()> arrived) {
    const Vec2 start = node->getPosition();
    const cells::Area used = cells::used();
    // The + 1 lets the second column count as near the left side too.
    Bend bend = bendOf(target - start, from.x <= float(used.left + 1), from.x >= float(used.right));
    bend = {start + bend.first, start + bend.second};
    const auto eased = [easeIn](FiniteAction* move) { return easeIn ? act::ease(Ease::in, move, 1.8f) : move; };

    node->setLocalZ(100);
    node->run(act::sequence(eased(ColBezierTo::create(kFlying, target, bend, 45)), act::delay(kSeconds - kFlying),
                            act::call(std::move(arrived))));
    shows::put(makeTrail(), node->getParent(), start)
        ->run(eased(act::bezierTo(kFlying, target, bend.first, bend.second)));
}
