/*
 * Measures particle systems in a scene without graphics: a frame of stepping and writing quads,
 * the step alone, and a bare pass over the same arrays as a lower bound. Show builds the scene,
 * lets the runner warm it up and collects the systems, each with a renderer and a quad buffer.
 * From then on the benchmarks bypass the runner and drive the particles through step and fill, or
 * touch the arrays directly.
 */
#include "benchmarks/FrameTimes.h"
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/nodes/Scene.h"
#include "game/zparticle/ParticleSystemManager.h"
#include "game/zparticle/ZParticleSystem.h"

using namespace engine;
using namespace ZRP;

namespace {

// The third benchmark argument, cast back in effects. kAllModules and kAllKeyed turn on the same
// modules and differ only in the keys of each curve, 3 against 5, so their rows compare the fast
// form with the general one.
enum Look { kPlain, kAllModules, kAllKeyed, kSubEmitters };

// A curve of as many keys as wanted, up and down; more than three have no fast form.
void setCurve(MinMaxCurve& curve, float scalar, int keys) {
    // Needs at least two keys, since the times are divided by keys - 1. Three keys give 0.5, 1 and
    // 0.5 at the times 0, 0.5 and 1.
    std::vector<KeyframeTpl<float>> all{size_t(keys)};
    for (int i = 0; i < keys; ++i) {
        all[size_t(i)].time = float(i) / float(keys - 1);
        all[size_t(i)].value = i % 2 ? 1 : 0.5f;
    }
    curve.scalar = scalar;
    curve.minMaxState = Curve;
    curve.animationCurves.maxCurve.SetKeys(std::move(all));
    curve.Rebuild();
}

void useAllModules(ParticleSystemModules& s, int keys) {
    // The modules have different types, so the list must name their common base; it can't be
    // deduced from mixed pointers.
    for (ParticleSystemModule* module : std::initializer_list<ParticleSystemModule*>{
             &s.size, &s.rotation, &s.color, &s.uv, &s.velocity, &s.force, &s.clampVelocity, &s.sizeBySpeed,
             &s.rotationBySpeed, &s.colorBySpeed})
        module->enabled = true;
    for (MinMaxCurve* curve : {&s.size.curve, &s.velocity.x, &s.velocity.y, &s.velocity.z, &s.force.x, &s.force.y,
                               &s.force.z, &s.clampVelocity.magnitude, &s.clampVelocity.drag, &s.sizeBySpeed.curve,
                               &s.rotation.curve, &s.rotationBySpeed.curve, &s.uv.frameOverTime})
        setCurve(*curve, 10, keys);
    s.color.gradient.minMaxState = s.colorBySpeed.gradient.minMaxState = MinMaxGradient::Gradient;
    s.uv.tilesX = s.uv.tilesY = 4;
}

ZParticleSystem* makeSystem(int particles, Look look) {
    ZParticleSystem* system = ZParticleSystem::create();
    ParticleSystemModules& s = system->settings;
    s.system.randomSeed = 5;
    s.shape.type = int(ParticleSystemShapeType::Circle);
    s.initial.startSpeed.scalar = 100;
    s.initial.startSize.scalar = 20;
    s.initial.gravityModifier = 10;
    s.initial.maxNumParticles = particles;
    // For 500 particles that is 525 a second, 5% above the limit, which keeps the system full.
    s.emission.data.rate.scalar = float(particles) * 1.05f;   // each lives for a second
    if (look == kAllModules) useAllModules(s, 3);
    if (look == kAllKeyed) useAllModules(s, 5);
    if (look != kSubEmitters) return system;
    // The children are plain, so the recursion ends after one level. With 200 particles in the
    // parent a child may hold 1000, but its rate is set back from 1050 to 3, plus a burst of 2.
    for (const int type : {kSubEmitterBirth, kSubEmitterDeath}) {
        ZParticleSystem* child = makeSystem(5 * particles, kPlain);
        child->settings.emission.data.rate.scalar = 3;
        child->settings.emission.data.burstCount = 1;
        child->settings.emission.data.burstCounts[0] = 2;
        child->settings.subEmitter.subEmitterType = type;
        child->setSubEmitterModuleEnabled(true);
        system->add(child);
    }
    return system;
}

struct Show {
    Show(int systems, int particles, Look look) : runner({.graphics = false, .seed = 1}) {
        Scene* scene = Scene::create();
        for (int i = 0; i < systems; ++i) scene->add(makeSystem(particles, look));
        stage().run(scene);
        for (int i = 0; i < 180; ++i) runner.step();
        find(scene);
        for (int i = 0; i < 60; ++i) fill();
    }

    // Goes down through every node, so sub-emitters, which hang below their parent system, get
    // entries of their own and are written and counted too.
    void find(Node* node) {
        for (Node* child : node->getChildren()) {
            if (auto* system = dynamic_cast<ZParticleSystem*>(child)) all.push_back({system, {}, {}});
            find(child);
        }
    }

    void step() {
        ParticleSystemManager::getInstance()->BeginUpdateAll();
        ParticleSystemManager::getInstance()->EndUpdateAll();
    }
    void fill() {
        for (Shown& shown : all) {
            const auto count = size_t(shown.system->GetParticleCount());
            // Render gets a bare pointer and no size, so the room must be made first. The spare
            // 100 keep small rises in the count from reallocating each time.
            if (shown.quads.size() < count) shown.quads.resize(count + 100);
            shown.renderer.Render(*shown.system, shown.quads.data(), Mat4());
        }
    }
    int count() const {
        int sum = 0;
        for (const Shown& shown : all) sum += shown.system->GetParticleCount();
        return sum;
    }

    struct Shown {
        ZParticleSystem* system;
        ParticleSystemRenderer renderer;
        std::vector<Quad> quads;
    };
    Runner runner;
    std::vector<Shown> all;
};

// A frame of effects: all particles are stepped, and written as quads.
void effects(benchmark::State& state) {
    Show stage(int(state.range(0)), int(state.range(1)), Look(state.range(2)));
    const auto frame = [&] {
        stage.step();
        stage.fill();
    };
    for (int i = 0; i < 120; ++i) frame();
    timeFrames(state, frame);
    state.counters["particles"] = stage.count();
}
// The first two rows both allow 10,000 particles, in 20 systems or in 50, which shows what a
// system costs beyond its particles.
BENCHMARK(effects)
    ->Name("Effects")
    ->ArgNames({"systems", "particles", "look"})
    ->Args({20, 500, kPlain})
    ->Args({50, 200, kPlain})
    ->Args({1, 1000, kAllModules})
    ->Args({1, 1000, kAllKeyed})
    ->Args({1, 200, kSubEmitters})
    ->Unit(benchmark::kMicrosecond);

// Only the step, to hold against the next one.
void effectSteps(benchmark::State& state) {
    // The same show as in the first row of Effects, so the gap between them is about the cost of
    // the quads.
    Show stage(20, 500, kPlain);
    for (auto _ : state) stage.step();
    state.counters["particles"] = stage.count();
}
BENCHMARK(effectSteps)->Name("Effects, step alone")->Unit(benchmark::kMicrosecond);

// What the step can't be faster than: the same arrays of the same particles, read and written once.
void effectStreams(benchmark::State& state) {
    Show stage(20, 500, kPlain);
    for (auto _ : state) {
        for (auto& shown : stage.all) {
            ParticleSystemParticles& p = shown.system->GetParticles();
            // The vectors are walked as flat floats, x, y and z in turn, hence three for each
            // particle.
            float* position = &p.position.data()->x;
            float *velocity = &p.velocity.data()->x, *animated = &p.animatedVelocity.data()->x;
            for (size_t i = 0; i < 3 * p.array_size(); ++i) {
                // No time step is applied: the resulting positions don't matter, only the reads
                // and writes.
                position[i] += velocity[i] + animated[i];
                velocity[i] *= 0.999f;
                animated[i] = 0;
            }
            for (float& lifetime : p.lifetime) lifetime += 1;
            // Makes the compiler carry out the writes, though nothing here reads them.
            benchmark::ClobberMemory();
        }
    }
}
BENCHMARK(effectStreams)->Name("Effects, arrays streamed")->Unit(benchmark::kMicrosecond);

}   // namespace
