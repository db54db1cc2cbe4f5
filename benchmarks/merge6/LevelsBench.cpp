// Dealing a level of the goods-sorting game: reading its file, filling the layers, recording them.

#include "engine/app/Runner.h"
#include "engine/base/Log.h"
#include "game/merge6/Classes/merge6/config/GroupSettings.h"
#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"
#include "samples/compiler/Levels.h"
#include "tests/support/TempFolder.h"

#include <benchmark/benchmark.h>

namespace {

constexpr int kFirst = 6, kLast = 101;
constexpr int kNewPlayers = 11;

struct Levels {
    Levels() {
        engine::setLogSink([](const std::string&) {});
        const std::string source = PROJECT "/samples/sorting/levels.json";
        for (const auto& [name, text] : samples::compileLevels(samples::parseSource(samples::readFile(source), source)))
            folder.write(name, text);
        runner = std::make_unique<engine::Runner>(
            engine::StartOptions{.graphics = false, .assets = folder.path(), .seed = 1});
    }
    ~Levels() {
        runner.reset();
        engine::setLogSink({});
    }

    void deal() {
        merge6::setConfigByUserGroupWithLevel(kNewPlayers, level, kHomeLevel);
        merge6TilesGen::getInstance()->cleanData();
        merge6TilesGen::getInstance()->initData(level, "");
        level = level == kLast ? kFirst : level + 1;
    }

    TempFolder folder;
    std::unique_ptr<engine::Runner> runner;
    int level = kFirst;
};

void levelsDealt(benchmark::State& state) {
    Levels levels;
    for (auto _ : state) levels.deal();
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(levelsDealt)->Unit(benchmark::kMicrosecond);

void levelsRefreshed(benchmark::State& state) {
    Levels levels;
    levels.deal();
    merge6TilesGen* gen = merge6TilesGen::getInstance();
    std::map<int, int> goods, shown;
    for (int group = 1; group <= gen->levelMaxTilesType; ++group) goods[group] = 3;
    for (auto _ : state) gen->cleanDataInitDataForItem(gen->levelid, goods, {}, {}, shown);
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(levelsRefreshed)->Unit(benchmark::kMicrosecond);

}   // namespace
