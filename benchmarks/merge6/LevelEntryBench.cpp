// The way into a level of the goods-sorting game: from the start button to the first picture with its shelves.

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/nodes/Scene.h"
#include "game/merge6/Classes/merge6/board/merge6LevelRoot.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"
#include "game/start/Start.h"

#include "kits/java/JavaSide.h"
#include "tests/support/TempFolder.h"

#include <benchmark/benchmark.h>

namespace {

// The first level after a launch: no goods are in memory yet. The player waits for 0.1 s more, while the scene opens.
void openFirstLevel(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        const TempFolder saves;
        javaside::JavaSide java(saves / "java.settings");
        engine::Runner runner({.assets = ASSETS, .saves = saves.path(), .seed = 1});
        start::scenes();
        engine::stage().run(engine::Scene::create());
        auto* game = merge6::Merge6GameSystem::getInstance();
        runner.step();
        state.ResumeTiming();

        game->startMerge6Game();
        do runner.step();
        while (!getMainLevel() || !getMainLevel()->getM6Board());

        state.PauseTiming();
        runner.step();
        state.ResumeTiming();
    }
}
BENCHMARK(openFirstLevel)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(5);

}   // namespace
