// What the entry stories and the mini-games cost a frame.

#include "benchmarks/Allocations.h"
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/files/Settings.h"
#include "engine/time/Clock.h"
#include "game/minigames/board/MGMapBoardCell.h"
#include "game/minigames/rounds/Backdrop.h"
#include "game/start/Start.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"

#include <benchmark/benchmark.h>

namespace {

// Once for each level of the first two stories, in the frame that opens it.
void blurStoryBackdrop(benchmark::State& state) {
    engine::Runner runner({.assets = ASSETS, .seed = 1});
    start::scenes();
    engine::stage().run(engine::Scene::create());
    engine::stage().scene()->add(zyrutils::ZUVorbelLayer::createVorbelLayer("剧情_通用_剧情总控.zyream"));
    runner.step();
    for (auto _ : state) {
        ministory2::backdrop::capture();
        benchmark::DoNotOptimize(runner.picture());   // the drawing is done then
        runner.step();
    }
}
BENCHMARK(blurStoryBackdrop)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(5);

// The card of a mini-game that opens in a year. Its script runs in one frame of sixty.
void countDownOnACard(benchmark::State& state) {
    engine::Runner runner({.graphics = false, .assets = ASSETS, .seed = 1});
    start::scenes();
    engine::settings().setInt("KEY_MINIGAME_LAST_UNLOCK_SCENE_ID", -1);
    engine::settings().setInt64("KEY_MINIGAME_NEXT_UNLOCK_SCENE_TIMESTAMP",
                                engine::clock().seconds() + 365 * 24 * 3600);
    engine::stage().run(engine::Scene::create());
    zyrutils::ZUVorbelLayer* card = minigame::MGMapBoardCell::createCell();
    engine::stage().scene()->add(card);
    minigame::MGMapBoardCell::updateCell(card, 0);
    runner.run(1);

    const size_t before = countAllocations();
    for (auto _ : state) runner.step();
    state.counters["allocations"] = {double(countAllocations() - before), benchmark::Counter::kAvgIterations};
}
BENCHMARK(countDownOnACard)->Unit(benchmark::kMicrosecond)->Iterations(6000);

}   // namespace
