#pragma once

#include "engine/actions/Action.h"
#include "engine/particles/Emitter.h"

// Timelines change what an emitter throws out, whichever kind of Emitter the node is.
namespace zyream {

// A property of emitters that is two numbers: a value and its variance …
template <auto getValue, auto getVariance, auto setValue, auto setVariance> struct Varying {
    static engine::Vec2 get(const engine::Emitter& e) { return {(e.*getValue)(), (e.*getVariance)()}; }
    static void set(engine::Emitter& e, engine::Vec2 pair) {
        (e.*setValue)(pair.x);
        (e.*setVariance)(pair.y);
    }
};
// … or x and y.
template <auto getVector, auto setVector> struct Planar {
    static engine::Vec2 get(const engine::Emitter& e) { return (e.*getVector)(); }
    static void set(engine::Emitter& e, engine::Vec2 pair) { (e.*setVector)(pair); }
};

// Moves such a pair from what the emitter has when it starts; overshooting easings go beyond. It has no reverse.
// On other nodes it does nothing.
template <class Property> class ParticlePairTo : public engine::IntervalAction {
public:
    using Pair = Property;

    static ParticlePairTo* create(float seconds, engine::Vec2 pair) {
        return engine::createRef<ParticlePairTo>(seconds, pair);
    }
    bool init(float seconds, engine::Vec2 pair) {
        _end = pair;
        return initWithDuration(seconds);
    }

    void startWithTarget(engine::Node* target) override {
        IntervalAction::startWithTarget(target);
        _emitter = dynamic_cast<engine::Emitter*>(target);
        if (_emitter) _start = Property::get(*_emitter);
    }
    void update(float progress) override {
        if (_emitter) Property::set(*_emitter, _start + (_end - _start) * progress);
    }
    ParticlePairTo* clone() const override { return create(getDuration(), _end); }

private:
    engine::Emitter* _emitter = nullptr;   // the target
    engine::Vec2 _start, _end;
};

#define VARYING(Name)                                                                                                  \
    ParticlePairTo<Varying<&engine::Emitter::get##Name, &engine::Emitter::get##Name##Var, &engine::Emitter::set##Name, \
                           &engine::Emitter::set##Name##Var>>

using ZYRParticlePosVarTo = ParticlePairTo<Planar<&engine::Emitter::getPosVar, &engine::Emitter::setPosVar>>;
using ZYRGravityTo = ParticlePairTo<Planar<&engine::Emitter::getGravity, &engine::Emitter::setGravity>>;
using ZYRParticleSpeedTo = VARYING(Speed);
using ZYRParticleLifeTo = VARYING(Life);
using ZYRParticleStartSizeTo = VARYING(StartSize);
using ZYRParticleEndSizeTo = VARYING(EndSize);
using ZYRParticleStartSpinTo = VARYING(StartSpin);
using ZYRParticleEndSpinTo = VARYING(EndSpin);
using ZYRParticleAngleTo = VARYING(Angle);
using ZYRParticleTangentialAccelTo = VARYING(TangentialAccel);
using ZYRParticleRadialAccelTo = VARYING(RadialAccel);
using ZYRParticleStartRadiusTo = VARYING(StartRadius);
using ZYRParticleEndRadiusTo = VARYING(EndRadius);
using ZYRParticleRotatePerSecondTo = VARYING(RotatePerSecond);

#undef VARYING

}   // namespace zyream
