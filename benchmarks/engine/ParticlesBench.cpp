#include "benchmarks/FrameTimes.h"
#include "engine/app/Runner.h"
#include "engine/particles/QuadEmitter.h"

#include <benchmark/benchmark.h>

#include <vector>

namespace engine {
namespace {

// Effects at full strength: each particle is thrown out, moved, and written as a quad.
void emitters(benchmark::State& state) {
    StartOptions options;
    options.graphics = false;
    options.seed = 1;
    Runner runner(options);
    std::vector<RefPtr<QuadEmitter>> emitters;
    const int room = int(state.range(1));
    for (int i = 0; i < state.range(0); ++i) {
        QuadEmitter* emitter = QuadEmitter::createWithTotalParticles(room);
        emitter->setDuration(Emitter::kEndless);
        emitter->setLife(1);
        emitter->setLifeVar(0.2f);
        emitter->setEmissionRate(float(room) * 1.5f);
        emitter->setAngleVar(180);
        emitter->setSpeed(100);
        emitter->setGravity({0, -100});
        emitter->setRadialAccel(10);
        emitter->setStartSize(20);
        emitter->setEndSpin(90);
        emitters.push_back(emitter);
    }
    const auto frame = [&] {
        for (const auto& emitter : emitters) emitter->update(1 / 60.f);
    };
    for (int i = 0; i < 120; ++i) frame();
    timeFrames(state, frame);
}
BENCHMARK(emitters)
    ->Name("Emitters")
    ->ArgNames({"emitters", "particles"})
    ->Args({20, 500})
    ->Args({50, 200})
    ->Unit(benchmark::kMicrosecond);

}   // namespace
}   // namespace engine
