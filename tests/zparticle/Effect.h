#pragma once

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/nodes/Scene.h"
#include "game/zparticle/ParticleSystemManager.h"
#include "game/zparticle/ZParticleSystem.h"

inline void setConstant(ZRP::MinMaxCurve& curve, float value) {
    curve.scalar = value;
    curve.Rebuild();
}

// From the first value at birth to the second at death, on a straight line.
inline void setLine(ZRP::MinMaxCurve& curve, float from, float to) {
    ZRP::KeyframeTpl<float> begin, end;
    begin.value = from;
    end.value = to;
    end.time = 1;
    begin.outSlope = end.inSlope = to - from;
    curve.scalar = 1;
    curve.minMaxState = ZRP::Curve;
    curve.animationCurves.maxCurve.SetKeys({begin, end});
    curve.Rebuild();
}

// An effect alone on the stage, without pictures. As it comes it bears one particle that stands still where it is born,
// for long.
struct Effect {
    Effect() : runner(options()) {
        ZRP::ParticleSystemManager::getInstance();
        engine::stage().run(engine::Scene::create());
        runner.step();
        system = ZRP::ZParticleSystem::create();
        system->settings.system.randomSeed = 7;
        system->settings.shape.enabled = false;
        setConstant(system->settings.initial.startLifetime, 100);
        setConstant(system->settings.initial.startSpeed, 0);
        setConstant(system->settings.emission.data.rate, 0);
        system->settings.emission.data.burstCount = 1;
        system->settings.emission.data.burstCounts[0] = 1;
        system->settings.system.lengthInSec = 1000;
    }

    void show() { engine::stage().scene()->add(system); }
    void run(float seconds, float frame = 0.025f) {
        for (int i = 0; i < int(seconds / frame + 0.5f); ++i) runner.step(frame);
    }
    ZRP::ParticleSystemParticles& particles() { return system->GetParticles(); }

    static engine::StartOptions options() {
        engine::StartOptions options;
        options.graphics = false;
        options.seed = 1;
        return options;
    }

    engine::Runner runner;
    engine::RefPtr<ZRP::ZParticleSystem> system;
};
