/*
 * Gives the node a new random offset on each update, measured from one fixed place, so the offsets
 * don't add up.
 */
#include "game/match3/Classes/effects/EfxShake.h"

#include "engine/nodes/Node.h"
#include "engine/time/Random.h"

using namespace engine;

EfxShake* EfxShake::createWithStrength(float seconds, float strengthX, float strengthY) {
    return createRef<EfxShake>(seconds, Vec2(strengthX, strengthY));
}

bool EfxShake::init(float seconds, Vec2 strength) {
    _strength = strength;
    return initWithDuration(seconds);
}

void EfxShake::startWithTarget(Node* target) {
    IntervalAction::startWithTarget(target);
    // The place that update and stop both use. Anything else that moves the node meanwhile is
    // overwritten by them.
    _startPos = target->getPosition();
}

void EfxShake::update(float progress) {
    // A draw of 2^29 gives 0.5 - 1 = -0.5, so a strength of 8 moves the node by -4 at full
    // progress.
    const auto within = [](float strength) { return strength * (float(rand31()) / float(1 << 30) - 1); };
    const float x = within(_strength.x), y = within(_strength.y);
    _target->setPosition(_startPos + Vec2(x, y) * progress);
}

void EfxShake::stop() {
    _target->setPosition(_startPos);
    IntervalAction::stop();
}
