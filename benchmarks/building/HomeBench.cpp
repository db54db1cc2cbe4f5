// The furnished home is the screen that players see most, and its task board opens after every level.

#include "benchmarks/FrameTimes.h"
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/nodes/Scene.h"
#include "game/app/modules/Module.h"
#include "game/base_world/saves/UserData.h"
#include "game/building/BuildingSys.h"
#include "game/building/board/TaskBoardUIController.h"
#include "game/building/map/BuildMapLayer.h"
#include "game/start/Start.h"
#include "kits/java/JavaSide.h"
#include "tests/support/TempFolder.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

// The sample home without its people and buttons, on its first day.
struct Home {
    explicit Home(bool painted) : runner({.assets = ASSETS, .saves = saves.path(), .paintWhenAsked = !painted}) {
        start::scenes();
        stage().run(scene = Scene::create());
        bworld::UserData::getInstance()->setSectionFinish("day0", true);
        const Module parts[] = {modules::world(), modules::stories(), modules::home()};
        for (const Module& module : parts) module.start();
        for (const Module& module : parts) {
            for (const Module::Step& step : module.steps) step.run(scene);
        }
        runner.run(2);
    }

    TempFolder saves;
    javaside::JavaSide java{saves / "java.settings"};
    Runner runner;
    Scene* scene = nullptr;
};

// With every pixel coloured in, by the processor where there is no graphics hardware: the ground reads five textures
// for each.
void homeAtRest(benchmark::State& state) {
    Home home(true);
    building::BuildMapLayer::getInstance()->setMapTerrainVisible(state.range(0) != 0);
    timeFrames(state, [&] {
        home.runner.step();
        benchmark::DoNotOptimize(home.runner.picture());
    });
}
BENCHMARK(homeAtRest)->ArgName("ground")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

// The frame of the tap, with its save. Must stay under 16 ms.
void taskBoardOpens(benchmark::State& state) {
    Home home(false);
    Node* top = Node::create();
    home.scene->add(top);
    for (auto _ : state) {
        const RefPtr board = building::TaskBoardUIController::create();
        board->popTaskBoardUI(top, building::BuildingSys::getInstance()->getTaskBoardData(), {});
        home.runner.step();
        top->clear();
    }
}
BENCHMARK(taskBoardOpens)->Unit(benchmark::kMillisecond);

}   // namespace
