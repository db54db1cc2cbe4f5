/*
 * Grows a radius from zero and hands it to the shader with the force that is left, then starts
 * another run or ends the effect.
 */
#include "game/match3/Classes/effects/light/EffectShockWave.h"

#include "engine/render/Renderer.h"
#include "game/match3/Classes/M3Events.h"

#include <cmath>

using namespace engine;

EffectShockWave* EffectShockWave::createEffectShockWave() {
    return createRef<EffectShockWave>();
}

void EffectShockWave::setRepeat(int runs) {
    _runs = runs;
    _radius = 0;
    _now = _first;
    setEffectEnable(runs != 0);
}

void EffectShockWave::update(float seconds) {
    if (_runs == 0) return;
    // Speed and force shrink by the same factor. With a maximum of 500, a speed of 100 and 0.1 s,
    // the step is 10 and the factor 0.98, so the speed falls to 98.
    const float step = _now.speed * seconds, slowing = std::abs(1 - step / _maxRadius);
    _radius += step;
    _now.speed *= slowing;
    _now.shockParams *= slowing;
    if (_radius < _maxRadius) return;

    _radius = 0;
    // A further counted run keeps the weakened force; an endless effect begins each run at full
    // force.
    if (_runs > 0 && --_runs > 0) return;
    _now = _first;
    if (_runs < 0) return;
    // Off before the event goes out, so listeners find the effect already disabled.
    setEffectEnable(false);
    events().send(m3::event::kEffectEnd, this);
}

void EffectShockWave::setupUniforms() {
    const Size seen = renderer().getTarget().visible.size;
    ProgramState& shader = *getShader();
    shader.setVec2("center", _center);
    shader.setVec2("resolution", {seen.width, seen.height});
    shader.setVec3("shockParams", _now.shockParams);
    shader.setVec2("vertOffset", {});
    shader.setFloat("currentRadius", _radius);
}
