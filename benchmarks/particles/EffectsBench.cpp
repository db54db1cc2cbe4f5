/*
 * Measures what twenty particle effects cost a frame without graphics, in three kinds: configured
 * by setters, read from JSON, and read from JSON with a module flag set. makeEffect builds one
 * effect; effects holds twenty, gives them a shared texture and updates them directly, with no
 * scene around them.
 */
#include "benchmarks/FrameTimes.h"
#include "engine/app/Runner.h"
#include "engine/textures/Texture.h"
#include "game/particles/json/QPLParticleSystemQuad.h"
#include "game/particles/plist/QPLCCParticleSystemQuad.h"

#include <benchmark/benchmark.h>

#include <vector>

using namespace engine;

namespace {

// The values double as benchmark arguments: DenseRange passes 0 to 2 and effects casts them back,
// so they must stay consecutive and in step with the label in ArgName.
enum Kind { kPlist, kJson, kJsonWithNoise };

QuadEmitter* makeEffect(Kind kind) {
    Json::List curve;
    for (int i = 0; i <= 100; ++i) curve.emplace_back(i);
    // Both JSON kinds carry the same noise values; only moduleFlag, 8 or 0, tells them apart.
    Json::Object json = {{"maxParticles", 500},
                         {"particleLifespan", 1},
                         {"particleLifespanVariance", 0.2},
                         {"duration", -1},
                         {"angleVariance", 180},
                         {"speed", 100},
                         {"startParticleSizeWidth", 20},
                         {"startParticleSizeHeight", 20},
                         {"sizeWidthChangeLaw", curve},
                         {"colorAChangeLaw", curve},
                         {"noise_frequency", 0.01},
                         {"noise_octaves", 2},
                         {"noise_lacunarity", 2},
                         {"noise_persistence", 0.5},
                         {"noise_strength", 2},
                         {"moduleFlag", kind == kJsonWithNoise ? 8 : 0}};
    if (kind != kPlist) return QPLParticleSystemQuad::createWithJsonString(Json(json).write());
    auto* system = QPLCCParticleSystemQuad::createWithTotalParticles(500);
    system->setDuration(Emitter::kEndless);
    system->setLife(1);
    system->setLifeVar(0.2f);
    // With a life of 1 s, 425 a second keep about 425 alive, which leaves room below the limit of
    // 500.
    system->setEmissionRate(425);
    system->setAngleVar(180);
    system->setSpeed(100);
    system->setStartSize(20);
    return system;
}

// Twenty effects with 500 particles each: thrown out, moved, and written as quads.
void effects(benchmark::State& state) {
    Runner runner({.graphics = false, .seed = 1});
    const uint32_t pixel = 0xFFFFFFFF;
    const RefPtr<Texture> texture = Texture::fromPixels(&pixel, 1, 1, {10, 10}, true);
    std::vector<RefPtr<QuadEmitter>> all;
    for (int i = 0; i < 20; ++i) {
        all.push_back(makeEffect(Kind(state.range(0))));
        all.back()->setTexture(texture);
    }
    const auto frame = [&] {
        for (const auto& effect : all) effect->update(1 / 60.f);
    };
    // Two seconds of frames outlast the longest life of 1.2 s, so births and deaths are in balance
    // when timing starts.
    for (int i = 0; i < 120; ++i) frame();
    timeFrames(state, frame);
}
BENCHMARK(effects)
    ->Name("Effects")
    ->ArgName("plist=0,json=1,noise=2")
    ->DenseRange(kPlist, kJsonWithNoise)
    ->Unit(benchmark::kMicrosecond);

}   // namespace
