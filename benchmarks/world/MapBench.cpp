// The home map with thousands of things on it. No graphics: these are our own times.

#include "benchmarks/FrameTimes.h"
#include "tests/world/World.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

using namespace bworld;
using engine::Vec2;

namespace {

constexpr float kSide = 10000;   // 100 x 100 display cells

// On every second cell, row by row.
void furnish(World& world, int things, int blocksEach = 1) {
    for (int i = 0; i < things; ++i) {
        const std::string name = "thing" + std::to_string(i);
        const int row = i / 50, column = i % 50 * 2 + row % 2;
        objectproto::Object& thing = world.addThing(name, {float(column * 100 + 50), float(row * 100 + 50)});
        for (int more = 1; more < blocksEach; ++more)
            world.addBlock(thing, name + "." + std::to_string(more), {10, 10}, {"样式1"});
    }
}

template <class F> double threadMilliseconds(F f) {
    timespec before, after;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &before);
    f();
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &after);
    return double(after.tv_sec - before.tv_sec) * 1e3 + double(after.tv_nsec - before.tv_nsec) / 1e6;
}

// A whole frame among 5,000 things: under 0.05 ms.
void mapAtRest(benchmark::State& state) {
    World world(kSide);
    furnish(world, 5000);
    world.open();
    timeFrames(state, [&] { world.runner->step(); });
}
BENCHMARK(mapAtRest)->Unit(benchmark::kMillisecond)->Iterations(5000);

// A cell a frame, up and down over ever new columns, so that every picture has to be made: under 2 ms for 99 in 100.
void mapScrolling(benchmark::State& state) {
    World world(kSide);
    furnish(world, 5000);
    world.open();
    int frame = 0;
    timeFrames(state, [&] {
        const int lane = frame / 88, along = frame++ % 88;
        BlockLayer::getInstance()->setContentOffset(Vec2(float(lane) * 8, float(lane % 2 ? 88 - along : along)) * -100);
        world.runner->step();
    });
}
BENCHMARK(mapScrolling)->Unit(benchmark::kMillisecond)->Iterations(1000);

// 2,000 things of two blocks from their files to the first view: under 0.5 s, and no frame over 50 ms. The loading
// screen parses in one frame and makes the map in a later one.
void mapFromItsFiles(benchmark::State& state) {
    World world(kSide);
    furnish(world, 2000, 2);
    world.writeTables();
    for (auto _ : state) {
        state.PauseTiming();
        world.startEngine();
        state.ResumeTiming();
        ObjectSys::getInstance()->loadConfigFileDataAsync();
        world.runner->step();
        state.counters["parse_ms"] =
            threadMilliseconds([&] { ObjectSys::getInstance()->parseFile(), world.runner->step(); });
        state.counters["map_ms"] = threadMilliseconds([&] { world.openMap(), world.runner->step(); });
        double slowest = 0;
        for (int frame = 0; frame < 10; ++frame)
            slowest = std::max(slowest, threadMilliseconds([&] { world.runner->step(); }));
        state.counters["later_ms"] = slowest;
    }
}
BENCHMARK(mapFromItsFiles)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(5);

// From corner to corner of a floor as big as the game's. People give up on it, after a search round the others and one
// through them: under 5 ms.
void wayTooFarToWalk(benchmark::State& state) {
    const auto floor = engine::RefPtr<zyrutils::MapRhombusGrid>::adopt(new zyrutils::MapRhombusGrid);
    floor->initialize({7800, 5250}, {100, 50}, true);
    for (auto _ : state) {
        std::vector<zyrutils::RhombusPathNode> path;
        benchmark::DoNotOptimize(floor->findAPath({1, 0}, floor->getLastCell() - Vec2(1, 0), path));
    }
}
BENCHMARK(wayTooFarToWalk)->Unit(benchmark::kMillisecond);

// 500 things whose trees wait: no allocation.
void runningTrees(benchmark::State& state) {
    World world(kSide);
    furnish(world, 500);
    world.folder.write(
        "waiting.xml",
        R"(<tree agent="bworld::AssetAgent"><wait until="actionType" Equal="长按TOUCH 长按TOUCH"/></tree>)");
    for (auto& [name, thing] : *world.objects.mutable_objects()) (*thing.mutable_behaviortrees())["base"] = "waiting";
    world.open();
    for (const std::string& name : ObjectSys::getInstance()->getAllObjectNames())
        ObjectSys::getInstance()->sendEventToObject(name, "wait", {}, {});
    world.runner->run(0.1f);
    timeFrames(state, [&] { world.runner->step(); });
}
BENCHMARK(runningTrees)->Unit(benchmark::kMillisecond)->Iterations(2000);

}   // namespace
