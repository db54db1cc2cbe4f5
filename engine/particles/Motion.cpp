// The life of the particles: how an emitter throws them out, moves them and lets them go.
//
// Each loop walks one attribute of all particles. The order of the random draws is part of the look: effects that
// were tuned with one seed must repeat.
#include "engine/app/EngineConfig.h"
#include "engine/particles/Emitter.h"
#include "engine/particles/EmitterBatch.h"
#include "engine/particles/Spread.h"
#include "engine/time/Random.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {
constexpr float kRadians = 0.017453292f, kDegrees = 57.29578f;
}   // namespace

// New particles are thrown out before the ageing, so they already lose this step's seconds and
// move with the rest. When age() returns false, the emitter has finished and left, so nothing more
// is done with it.
void Emitter::update(float seconds) {
    // With this option a hidden emitter stands still: it neither emits nor ages, and goes on from
    // the same state once it is visible.
    if (EngineConfig::isParticleUpdateOptimize() && !isVisible()) return;
    emit(seconds);
    if (!age(seconds)) return;
    move(seconds);
    updateParticleQuads();
    if (isVisible() && !_batch) postStep();
}

// Turns time into whole particles: _emitCounter collects seconds, and one interval pays for one
// particle. At a rate of 50 the interval is 0.02, so 0.05 collected seconds give 2 particles and
// leave 0.01 for the next update.
void Emitter::emit(float seconds) {
    const bool canEmit = _emissionRate > 0 && !std::isnan(_life) && !std::isnan(_lifeVar);
    if (!_active || !canEmit) return;

    const float interval = 1 / _emissionRate;
    const float room = _countFactor * _totalParticles;
    const int limit = room > 0 ? int(std::min(room, float(_totalParticles))) : 0;
    // Once the limit is reached the counter stops growing, however long the emitter stays full.
    if (_particleCount < limit) _emitCounter = std::max(_emitCounter + seconds, 0.f);
    // The room is negative when _countFactor has fallen below what already lives; the count then
    // becomes 0 and the surplus dies out by itself.
    const float due = std::min(_emitCounter / interval, float(limit - _particleCount));
    const int count = due > 0 ? int(due) : 0;
    addParticles(count);
    // Taken off even when addParticles() returned early for a pause, so emission that falls into a
    // pause is dropped and not made up for later.
    _emitCounter -= interval * count;

    _elapsed = std::max(_elapsed + seconds, 0.f);
    if (_duration != kEndless && _duration < _elapsed) stopSystem();
}

// Appends particles behind the living ones, one attribute after another over the range from first
// to end. It does not check for room: the caller must have limited the count, as emit() does.
void Emitter::addParticles(int count) {
    if (_emissionPaused) return;
    const int first = _particleCount, end = first + count;
    _particleCount = end;

    // One number is taken from rand31() even for a count of 0, so skipping empty calls would shift
    // all later random numbers.
    Spread spread{uint32_t(rand31())};
    ParticleData& p = _particles;
    const auto fill = [&](float* attribute, auto value) {
        for (int i = first; i < end; ++i) attribute[i] = value(i);
    };
    // A variance of 0 still uses up one number for each particle, which keeps the numbers of the
    // later attributes the same.
    const auto draw = [&](float* attribute, float middle, float variance) {
        fill(attribute, [&](int) { return middle + variance * spread(); });
    };
    const auto drawChannel = [&](float* attribute, float middle, float variance) {
        fill(attribute, [&](int) { return std::clamp(middle + variance * spread(), 0.f, 1.f); });
    };

    // The life comes first because the changes per second below divide by it. A life of 0 makes
    // them infinite or NaN, but age() removes such a particle in the same update, before move()
    // can use them.
    fill(p.timeToLive, [&](int) { return std::max(_life + _lifeVar * spread(), 0.f); });
    draw(p.x, 0, _posVar.x);
    draw(p.y, 0, _posVar.y);

    drawChannel(p.r, _startColor.r, _startColorVar.r);
    drawChannel(p.g, _startColor.g, _startColorVar.g);
    drawChannel(p.b, _startColor.b, _startColorVar.b);
    drawChannel(p.a, _startColor.a, _startColorVar.a);
    drawChannel(p.deltaR, _endColor.r, _endColorVar.r);
    drawChannel(p.deltaG, _endColor.g, _endColorVar.g);
    drawChannel(p.deltaB, _endColor.b, _endColorVar.b);
    drawChannel(p.deltaA, _endColor.a, _endColorVar.a);
    // Until here the delta arrays hold the end colours. Now they become changes per second: from
    // 0.2 to 1 in a life of 2 seconds is 0.4.
    for (const auto& [delta, start] : {std::pair(p.deltaR, p.r), {p.deltaG, p.g}, {p.deltaB, p.b}, {p.deltaA, p.a}})
        fill(delta, [&, delta = delta, start = start](int i) { return (delta[i] - start[i]) / p.timeToLive[i]; });

    fill(p.size, [&](int) { return std::max(_startSize + _startSizeVar * spread(), 0.f); });
    // This case draws no numbers, so changing _endSize to or from kAsAtStart also changes every
    // attribute drawn after it.
    if (_endSize == kAsAtStart) {
        fill(p.deltaSize, [](int) { return 0.f; });
    } else {
        fill(p.deltaSize,
             [&](int i) { return (std::max(_endSize + _endSizeVar * spread(), 0.f) - p.size[i]) / p.timeToLive[i]; });
    }
    draw(p.rotation, _startSpin, _startSpinVar);
    fill(p.deltaRotation, [&](int i) { return (_endSpin + _endSpinVar * spread() - p.rotation[i]) / p.timeToLive[i]; });

    // fillQuads() compares this place with the emitter's present one, to leave the particles
    // behind when it moves. In the remaining position type they travel with the emitter.
    const Vec2 start = _positionType == kFree ? toWorld(Vec2()) : _positionType == kRelative ? getPosition() : Vec2();
    fill(p.startX, [&](int) { return start.x; });
    fill(p.startY, [&](int) { return start.y; });

    // Only the arrays of the current mode are filled. Those of the other mode hold whatever was in
    // the memory and must not be read.
    if (_emitterMode == kGravity) {
        draw(p.radialAccel, _radialAccel, _radialAccelVar);
        draw(p.tangentialAccel, _tangentialAccel, _tangentialAccelVar);
        // Angle and speed are drawn in turn for each particle; two separate loops would hand out
        // the same numbers differently.
        for (int i = first; i < end; ++i) {
            const float angle = (_angle + _angleVar * spread()) * kRadians;
            const float speed = _speed + _speedVar * spread();
            p.dirX[i] = std::cos(angle) * speed;
            p.dirY[i] = std::sin(angle) * speed;
            // Replaces the rotation drawn above. It is negative because rotation counts clockwise:
            // a particle flying straight up, at 90°, gets -90.
            if (_rotationIsDir) p.rotation[i] = std::atan2(p.dirY[i], p.dirX[i]) * -kDegrees;
        }
        return;
    }
    // The x and y drawn above have no effect in this mode, since moveByRadius() computes both anew
    // from angle and radius.
    draw(p.radius, _startRadius, _startRadiusVar);
    fill(p.angle, [&](int) { return (_angle + _angleVar * spread()) * kRadians; });
    fill(p.angularSpeed, [&](int) { return (_rotatePerSecond + _rotatePerSecondVar * spread()) * kRadians; });
    if (_endRadius == kAsAtStart) {
        fill(p.deltaRadius, [](int) { return 0.f; });
    } else {
        fill(p.deltaRadius,
             [&](int i) { return (_endRadius + _endRadiusVar * spread() - p.radius[i]) / p.timeToLive[i]; });
    }
}

// Shortens the lives and closes the gaps of the dead with particles from the end. The living stay
// packed from index 0 on, but their order changes.
bool Emitter::age(float seconds) {
    float* left = _particles.timeToLive;
    for (int i = 0; i < _particleCount; ++i) left[i] -= seconds;

    const int before = _particleCount;
    for (int i = 0; i < _particleCount; ++i) {
        // Both tests ask for "not above 0" so that a NaN life also counts as dead.
        if (left[i] > 0) continue;
        while (_particleCount - 1 > i && !(left[_particleCount - 1] > 0)) --_particleCount;
        // With lives of 1, 0, 2, 0 the dead last one is dropped first, then particle 2 moves to
        // index 1 and the count is 2. If the dead one is itself the last, there is nothing to
        // copy.
        if (--_particleCount > i) copyParticle(i, _particleCount);
    }
    // A batch draws its whole array, so quads that are no longer used must be blanked there.
    // Alone, the emitter draws just the first _particleCount quads.
    clearQuads(_particleCount, before);

    // The end is the update in which the last particle dies; an emitter that has not thrown out
    // any yet stays.
    if (!before || _particleCount || !_autoRemoveOnFinish) return true;
    stopUpdates();
    leave();
    return false;
}

void Emitter::clearQuads(int first, int end) {
    if (!_batch) return;
    for (int i = first; i < end; ++i) _batch->disableQuad(_atlasIndex + i);
}

void Emitter::move(float seconds) {
    if (_emitterMode == kGravity)
        moveByGravity(seconds);
    else
        moveByRadius(seconds);

    ParticleData& p = _particles;
    const int count = _particleCount;
    const auto advance = [&](float* attribute, const float* delta) {
        for (int i = 0; i < count; ++i) attribute[i] += delta[i] * seconds;
    };
    // Colours are not clamped here as the size is; toByte() cuts what slips out of range when the
    // quads are filled.
    advance(p.r, p.deltaR);
    advance(p.g, p.deltaG);
    advance(p.b, p.deltaB);
    advance(p.a, p.deltaA);
    for (int i = 0; i < count; ++i) p.size[i] = std::max(p.size[i] + p.deltaSize[i] * seconds, 0.f);
    advance(p.rotation, p.deltaRotation);
}

// Changes the velocities first and then moves by the new ones. The radial pull acts along the unit
// vector (ux, uy), the tangential one along (-uy, ux), a quarter turn further: at (3, 4) these are
// (0.6, 0.8) and (-0.8, 0.6).
void Emitter::moveByGravity(float seconds) {
    ParticleData& p = _particles;
    for (int i = 0; i < _particleCount; ++i) {
        // Towards the particle from the emitter; nowhere for one that sits on it.
        const float length = std::sqrt(p.x[i] * p.x[i] + p.y[i] * p.y[i]);
        const float share = length < 2e-37f ? 0 : 1 / length;
        const float ux = p.x[i] * share, uy = p.y[i] * share;
        p.dirX[i] += (_gravity.x + ux * p.radialAccel[i] - uy * p.tangentialAccel[i]) * seconds;
        p.dirY[i] += (_gravity.y + uy * p.radialAccel[i] + ux * p.tangentialAccel[i]) * seconds;
    }
    const float step = seconds * _yFlip;
    for (int i = 0; i < _particleCount; ++i) p.x[i] += p.dirX[i] * step;
    for (int i = 0; i < _particleCount; ++i) p.y[i] += p.dirY[i] * step;
}

// The place follows from angle and radius alone, so rounding errors do not add up in x and y. The
// minus signs put the particle opposite its angle: angle 0 with radius 10 lies at x = -10.
void Emitter::moveByRadius(float seconds) {
    ParticleData& p = _particles;
    for (int i = 0; i < _particleCount; ++i) p.angle[i] += p.angularSpeed[i] * seconds;
    for (int i = 0; i < _particleCount; ++i) p.radius[i] += p.deltaRadius[i] * seconds;
    for (int i = 0; i < _particleCount; ++i) p.x[i] = -std::cos(p.angle[i]) * p.radius[i];
    for (int i = 0; i < _particleCount; ++i) p.y[i] = -std::sin(p.angle[i]) * p.radius[i] * _yFlip;
}

}   // namespace engine
