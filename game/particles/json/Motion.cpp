// The life of the particles of a JSON system. All draws of one particle come before those of the next: effects that
// were tuned with one seed must repeat.
#include "game/particles/json/NoiseModule.h"
#include "game/particles/json/QPLParticleSystem.h"
#include "game/particles/json/TextureSheetAnimationModule.h"

#include "engine/time/Random.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {
// Factors between degrees and radians: 180 times kRadians is about 3.1416, and 3.1416 times
// kDegrees is about 180.
constexpr float kRadians = 0.017453292f, kDegrees = 57.29578f;
constexpr float kAlmostNothing = 1.1920929e-7f;

// The whole part; 0 for what is below or no number.
int whole(float v) {
    // The comparison is false for a NaN too, so that gives 0, and the cap keeps the cast within
    // the range of int. 2.9 gives 2.
    return v > 0 ? int(std::min(v, 1e9f)) : 0;
}

// Counted from the x axis towards the y axis: (0, 1) gives 90, (0, -1) gives -90.
float degreesOf(float x, float y) {
    return std::atan2(y, x) * kDegrees;
}
}   // namespace

// New particles come first, so they already age, move and get their look in the update that made
// them. Motion, look and frames have to be done before the quads are filled from them.
void QPLParticleSystem::update(float seconds) {
    emitByTime(seconds);
    // At a life of 2 seconds the rate is 50, so an update of 0.1 seconds adds 5 percent. The clamp
    // keeps what the curves are asked for within 0 to 100.
    for (int i = 0; i < _particleCount; ++i)
        _more.progress[i] = std::clamp(_more.progress[i] + _more.progressRate[i] * seconds, 0.f, 100.f);
    // When `age` returns false, everything below is left out, the quads and `postStep` too.
    if (!age(seconds)) return;

    if (_emitterMode == kGravity)
        fly(seconds);
    else
        circle(seconds);
    changeLook(seconds);
    chooseFrames();
    updateParticleQuads();
    if (isVisible() && !_batch) postStep();
}

// Works like a purse of time: `_emitCounter` gathers seconds, and each particle that is due costs
// 1 / `_emissionRate` of them. At a rate of 10 with 0.25 seconds gathered, 2 particles are due and
// 0.05 seconds stay for the next update.
void QPLParticleSystem::emitByTime(float seconds) {
    if (!_active || !(_emissionRate > 0)) return;
    // The phase is a percentage of the wind's cycle. It stands still while nothing is emitted,
    // because of the return above.
    _windPhase += 100 / _windCycle * seconds;
    _emitCounter = std::max(_emitCounter + seconds, 0.f);

    const int limit = whole(float(_totalParticles) * _countFactor);
    // The room left caps what is due. If more particles live than `limit` allows, the difference
    // is negative and `whole` makes it 0.
    const int due = whole(std::min(_emissionRate * _emitCounter, float(limit - _particleCount)));
    if (_explosiveness <= kAlmostNothing) {
        addParticles(due);
    } else if (_elapsed < kAlmostNothing) {
        // `_elapsed` grows further down, so the burst comes while that is still 0 and isn't
        // repeated by the updates after it. A ratio of 0.5 with a limit of 40 throws out 20 at
        // once.
        addParticles(whole(_explosiveness * float(limit)));
    }
    _emitCounter -= float(due) / _emissionRate;

    _elapsed = std::max(_elapsed + seconds, 0.f);
    // Checked after the emission, so the update that passes the end still throws out its share.
    if (_duration != kEndless && _duration < _elapsed) stopSystem();
}

// Takes the next free places at the end of the arrays and draws a whole beginning for each.
// Returning early leaves `_lastPlace` alone, so the next batch spreads over all the way made since
// the last one.
void QPLParticleSystem::addParticles(int count) {
    count = std::min(count, _allocatedParticles - _particleCount);
    if (_emissionPaused || count < 1) return;
    const int first = _particleCount;
    _particleCount += count;

    Vec2 place, back;   // `back`: the way to the next particle's place, along that of the emitter
    if (_positionType == kFree) {
        place = toWorld(Vec2());
        // If the emitter went from x = 0 to x = 40 and throws out 4, `back` is -10 and they start
        // at 40, 30, 20 and 10. The first batch has no place before it, so all of it starts at the
        // emitter.
        if (_lastPlace != kNowhere) back = (_lastPlace - place) * float(1.0 / count);
        _lastPlace = place;
    } else if (_positionType == kRelative) {
        place = getPosition();
    }

    // One seed serves the whole batch. The generator goes by reference through the draw methods,
    // so each particle carries on where the one before stopped.
    Spread spread{uint32_t(rand31())};
    for (int i = first; i < _particleCount; ++i) {
        drawLook(i, spread);
        const Vec2 start = place + back * float(i - first);
        _particles.startX[i] = start.x;
        _particles.startY[i] = start.y;
        if (_emitterMode == kGravity)
            drawFlight(i, spread);
        else
            drawCircling(i, spread);
    }
}

// A draw that is added, dropped or moved here shifts all values drawn after it, also those of the
// later particles in the batch.
void QPLParticleSystem::drawLook(int i, Spread& spread) {
    ParticleData& p = _particles;
    QPLParticleDataExpansion& more = _more;
    const auto draw = [&](float middle, float variance) { return middle + variance * spread(); };
    const auto drawChannel = [&](float middle, float variance) { return std::clamp(draw(middle, variance), 0.f, 1.f); };

    p.timeToLive[i] = more.lifetime[i] = std::max(draw(_life, _lifeVar), 0.f);
    more.progress[i] = 0;
    more.progressRate[i] = 100 / more.lifetime[i];

    const auto* sheet = static_cast<TextureSheetAnimationModule*>(getModule(kTextureSheetAnimationModule));
    // Without the sheet module a random first frame is the rule; with it, the module decides, and
    // a fixed start takes no draw.
    const bool anyFrame = !sheet || sheet->hasRandomStartFrame();
    const int frame = anyFrame ? whole(std::abs(spread()) * float(_frameCount)) : 0;
    // Keeps the index on an existing frame when the draw reaches the full count, and at 0 while
    // there are no frames yet.
    more.frame[i] = more.startFrame[i] = std::clamp(frame, 0, std::max(_frameCount - 1, 0));

    p.x[i] = draw(0, _posVar.x);
    p.y[i] = draw(0, _posVar.y);
    more.z[i] = draw(0, _posVarZ);
    more.zSpeed[i] = draw(0, _maxSpeedZ);

    p.r[i] = drawChannel(_startColor.r, _startColorVar.r);
    p.g[i] = drawChannel(_startColor.g, _startColorVar.g);
    p.b[i] = drawChannel(_startColor.b, _startColorVar.b);
    p.a[i] = more.startAlpha[i] = drawChannel(_startColor.a, _startColorVar.a);
    // Red, green and blue change evenly, so this is a rate per second: from 1 to 0 in 2 seconds is
    // -0.5. Alpha below keeps the whole difference instead, because `changeLook` multiplies it by
    // a curve.
    p.deltaR[i] = (drawChannel(_endColor.r, _endColorVar.r) - p.r[i]) / p.timeToLive[i];
    p.deltaG[i] = (drawChannel(_endColor.g, _endColorVar.g) - p.g[i]) / p.timeToLive[i];
    p.deltaB[i] = (drawChannel(_endColor.b, _endColorVar.b) - p.b[i]) / p.timeToLive[i];
    more.deltaAlpha[i] = drawChannel(_endColor.a, _endColorVar.a) - p.a[i];

    const auto drawGrowth = [&](float start, float finish, float variance) {
        // Here the variance alone is the change, and it can't take away more than there is: a
        // start of 10 with a draw of -14 gives -10. With a finish of 30 the line below gives 20.
        if (finish == kAsAtStart) return std::max(variance * spread(), -start);
        return std::max(draw(finish, variance), 0.f) - start;
    };
    more.width[i] = more.startWidth[i] = std::max(draw(_startWidth, _startWidthVar), 0.f);
    more.height[i] = more.startHeight[i] = std::max(draw(_startHeight, _startHeightVar), 0.f);
    more.deltaWidth[i] = drawGrowth(more.startWidth[i], _finishWidth, _finishWidthVar);
    more.deltaHeight[i] = drawGrowth(more.startHeight[i], _finishHeight, _finishHeightVar);

    p.rotation[i] = more.startRotation[i] = draw(_startSpin, _startSpinVar);
    // Drawn before the choice, so both cases use up the same number of draws.
    const float turn = _endSpinVar * spread();
    more.deltaRotation[i] = _endSpin == kAsAtStart ? turn : _endSpin + turn - more.startRotation[i];
}

// Direction and speed are drawn apart and then stored as one velocity, which `fly` changes from
// update to update.
void QPLParticleSystem::drawFlight(int i, Spread& spread) {
    ParticleData& p = _particles;
    _more.velocityAcc[i] = _velocityAcc;
    p.radialAccel[i] = _radialAccel + _radialAccelVar * spread();
    p.tangentialAccel[i] = _tangentialAccel + _tangentialAccelVar * spread();
    const float angle = (_angle + _angleVar * spread()) * kRadians;
    const float speed = _speed + _speedVar * spread();
    p.dirX[i] = std::cos(angle) * speed;
    p.dirY[i] = std::sin(angle) * speed;
    if (!_rotationIsDir) return;
    // Replaces the rotation from `drawLook` by one that follows the first direction: straight up
    // is 90 degrees, so a start spin of 0 gives -90. Neither `fly` nor `changeLook` turns the
    // particle afterwards.
    p.rotation[i] = _startSpin - degreesOf(p.dirX[i], p.dirY[i]) + _startSpinVar * spread();
    _more.startRotation[i] = p.rotation[i];
}

// Angle and angular speed are kept in radians, unlike the rotation, which is in degrees.
void QPLParticleSystem::drawCircling(int i, Spread& spread) {
    ParticleData& p = _particles;
    p.radius[i] = _startRadius + _startRadiusVar * spread();
    p.angle[i] = (_angle + _angleVar * spread()) * kRadians;
    p.angularSpeed[i] = (_rotatePerSecond + _rotatePerSecondVar * spread()) * kRadians;
    p.deltaRadius[i] = 0;
    // The variance of the end is drawn only if there is an end. From a radius of 100 to 20 in 4
    // seconds the change is -20 a second.
    if (_endRadius != kAsAtStart)
        p.deltaRadius[i] = (_endRadius + _endRadiusVar * spread() - p.radius[i]) / p.timeToLive[i];
}

// Both sets of arrays share one index. Copying only one would give a particle the size, life and
// frame of another.
void QPLParticleSystem::copyParticle(int to, int from) {
    QuadEmitter::copyParticle(to, from);
    _more.copyParticle(to, from);
}

void QPLParticleSystem::fly(float seconds) {
    ParticleData& p = _particles;
    const auto* noise = static_cast<NoiseModule*>(getModule(kNoiseModule));
    // The phase keeps growing, so it is wrapped before the curve is read: 150 becomes 49. The
    // drive is the same for all particles of an update.
    const Vec2 drive = _gravity + _maxWind * _windCurve.at(std::fmod(_windPhase, 101.f));
    const float step = seconds * float(_yFlip);

    for (int i = 0; i < _particleCount; ++i) {
        const Vec2 place(p.x[i], p.y[i]);
        const float distance = place.length();
        // The unit vector away from the emitter's origin. At the origin itself it is zero, which
        // avoids a division by zero and leaves out both accelerations that need a direction.
        const Vec2 out = distance < 2e-37f ? Vec2() : place / distance;
        Vec2 speed(p.dirX[i], p.dirY[i]);
        // `(-out.y, out.x)` is `out` turned by a quarter, so the tangential part pushes around the
        // origin and the radial part away from it.
        speed += (drive + out * p.radialAccel[i] + Vec2(-out.y, out.x) * p.tangentialAccel[i]) * seconds;

        _more.velocityAcc[i] -= _velocityAccDamping * seconds;
        const float before = speed.length(), now = before + _more.velocityAcc[i];
        // Changes the length and keeps the direction: (3, 4) with a gain of 1 goes from 5 to 6 and
        // becomes (3.6, 4.8). A length that would fall below 0 stops the particle instead of
        // turning it round, and one without speed has no direction to gain in.
        speed = now < 0 || before < 2e-37f ? Vec2() : speed * (now / before);
        p.dirX[i] = speed.x;
        p.dirY[i] = speed.y;

        const float progress = _more.progress[i];
        // Only the particle's own speed follows `_yFlip`; the side steps of the curves are added
        // as they are.
        p.x[i] += speed.x * step + _speedXCurve.at(progress) * seconds;
        p.y[i] += speed.y * step + _speedYCurve.at(progress) * seconds;
        if (noise) {
            // Asked at the place already reached in this update. The drift is added whole, not
            // multiplied by the seconds.
            const Vec3 drift = noise->generateNoise({p.x[i], p.y[i], 0});
            p.x[i] += drift.x;
            p.y[i] += drift.y;
        }
        _more.z[i] += _speedZCurve.at(progress) * _more.zSpeed[i] * seconds;
    }
}

void QPLParticleSystem::circle(float seconds) {
    moveByRadius(seconds);
    if (!_rotationIsDir) return;
    ParticleData& p = _particles;
    for (int i = 0; i < _particleCount; ++i) {
        // Here the start is where it was in the update before.
        p.rotation[i] = _startSpin - degreesOf(p.x[i] - p.startX[i], p.y[i] - p.startY[i]);
        p.startX[i] = p.x[i];
        p.startY[i] = p.y[i];
    }
}

void QPLParticleSystem::changeLook(float seconds) {
    ParticleData& p = _particles;
    for (int i = 0; i < _particleCount; ++i) {
        const float progress = _more.progress[i];
        p.r[i] += p.deltaR[i] * seconds;
        p.g[i] += p.deltaG[i] * seconds;
        p.b[i] += p.deltaB[i] * seconds;
        // Reckoned anew from the start each time, not added up, so the curve may also run back:
        // from alpha 1 with a change of -1, a curve value of 0.5 gives 0.5 whatever came before.
        p.a[i] = _more.startAlpha[i] + _more.deltaAlpha[i] * _alphaCurve.at(progress);

        _more.width[i] = std::max(_more.startWidth[i] + _more.deltaWidth[i] * _widthCurve.at(progress), 0.f);
        // Needs the new width from just above. With a ratio of 2, a width of 15 gives a height of
        // 30, and the height's own curve isn't read.
        _more.height[i] =
            std::max(_lockAspectRatio ? _more.width[i] * _aspectRatio
                                      : _more.startHeight[i] + _more.deltaHeight[i] * _heightCurve.at(progress),
                     0.f);
        if (!_rotationIsDir) p.rotation[i] = _more.startRotation[i] + _more.deltaRotation[i] * _spinCurve.at(progress);
    }
}

void QPLParticleSystem::chooseFrames() {
    // Also keeps the remainder below from dividing by 0.
    if (_frameCount < 1) return;
    const int last = _frameCount - 1;
    for (int i = 0; i < _particleCount; ++i) {
        const int start = _more.startFrame[i];
        if (_frameRate == kByLife) {
            const float lived = float(whole(_more.progress[i]) * 0.01);
            // From frame 2 with 7 as the last, half a life gives 2 + ceil(2.5) = 5. At 100 percent
            // it is the last frame.
            _more.frame[i] = std::min(start + int(std::ceil(lived * float(last - start))), last);
            continue;
        }
        const float passed = (_more.lifetime[i] - _particles.timeToLive[i]) * _frameRate;
        // `whole` turns negatives into 0, so a rate that plays backwards is rounded without its
        // sign, which is put back afterwards.
        const int steps = passed < 0 ? -whole(-passed) : whole(passed);
        const int frame = (start + steps) % _frameCount;
        // The remainder keeps the sign of the steps. With 4 frames, a start at 1 and -2 steps it
        // is -1, which becomes frame 3.
        _more.frame[i] = frame < 0 ? frame + _frameCount : frame;
    }
}
