// The home map's floor: ways for its characters, and how far in front they are drawn.

#include "game/zyr_utils/floor/MapRhombusGrid.h"

#include <benchmark/benchmark.h>

using namespace zyrutils;

namespace {

engine::RefPtr<MapRhombusGrid> newFloor() {
    auto floor = engine::RefPtr<MapRhombusGrid>::adopt(new MapRhombusGrid);
    floor->initialize({8000, 4000}, {64, 32}, true);
    return floor;
}

// The most that a search may take: a place that can't be reached. It must fit into a frame beside all else: 5 ms.
void searchInVain(benchmark::State& state) {
    const auto floor = newFloor();
    for (auto _ : state) {
        std::vector<RhombusPathNode> path;
        benchmark::DoNotOptimize(floor->findFlyAPath({125, 124}, {20, 20}, path));
    }
}
BENCHMARK(searchInVain)->Unit(benchmark::kMillisecond);

void walkAcrossARoom(benchmark::State& state) {
    const auto floor = newFloor();
    for (auto _ : state) {
        std::vector<RhombusPathNode> path;
        benchmark::DoNotOptimize(floor->findAPath({125, 124}, {140, 131}, path));
    }
}
BENCHMARK(walkAcrossARoom)->Unit(benchmark::kMicrosecond);

}   // namespace
