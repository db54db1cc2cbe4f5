// Match-3's board: at rest, in its fullest cascade, in a hopeless reshuffle, and on the way in.

#include "benchmarks/FrameTimes.h"
#include "engine/files/Files.h"
#include "game/match3/Classes/UI/game/AppLoading.h"
#include "game/match3/Classes/pack/LevelPack.h"
#include "game/match3/Classes/rules/CtlCandyReroll.h"
#include "tests/match3/DrawnBoard.h"

namespace {

constexpr int kFullLevel = 7;

// Frames are drawn as in the game, except that no pixel is coloured in.
const engine::StartOptions kDrawing{.assets = ASSETS, .paintWhenAsked = true, .seed = 1};

std::string fullBoard(const std::string& top, const std::string& other) {
    std::string drawing;
    for (int i = 0; i < m3::kCells; ++i)
        drawing += (i < m3::kColumns ? top : other) + (i % m3::kColumns == m3::kColumns - 1 ? " / " : " ");
    return drawing;
}

// The rules alone.
void match3RestingBoard(benchmark::State& state) {
    DrawnBoard drawn(kDrawing);
    drawn.start(fullBoard("?v", "?"));
    match3::Match3GameSystem::getInstance()->loadM3GameRes();
    M3GVar::_lvId = kFullLevel;   // lessons listen, and none is due
    drawn.openInput();
    drawn.runner.run(6);
    timeFrames(state, [] { DrawnBoard::board().update(1 / 60.f); });
}
BENCHMARK(match3RestingBoard)->Unit(benchmark::kMillisecond);

// With the pieces' timelines. No frame asks for memory.
void match3RestingFrame(benchmark::State& state) {
    DrawnBoard drawn(kDrawing);
    drawn.start(fullBoard("?v", "?"));
    drawn.runner.run(10);
    timeFrames(state, [&] { drawn.runner.step(); });
}
BENCHMARK(match3RestingFrame)->Unit(benchmark::kMillisecond);

// With three colours a full board hardly ever stops matching, and specials go off all the time.
void match3Cascade(benchmark::State& state) {
    const auto threeColors = [](s_level_cfg& level) {
        level.rules[RULE_NAME[0]].resize(3);
        level.goals = {{kGoalFirstColor, 1'000'000}};
    };
    DrawnBoard drawn(kDrawing);
    drawn.start(fullBoard("?v", "?"), threeColors);
    const auto frame = [&] {
        if (DrawnBoard::board().getMapState())
            for (float column = 0; column < m3::kColumns; ++column)
                DrawnBoard::board().beat({column, m3::kRows - 1}, kBeatByMatch, false);
        drawn.runner.step();
    };
    for (int i = 0; i < 600; ++i) frame();
    timeFrames(state, frame);
}
BENCHMARK(match3Cascade)->Unit(benchmark::kMillisecond)->Iterations(5000);

// All twenty tries fail: the board is full, but no two neighbours can be swapped.
void match3HopelessReshuffle(benchmark::State& state) {
    DrawnBoard drawn(DrawnBoard::Art::samples);
    for (auto _ : state) {
        state.PauseTiming();
        drawn.start(fullBoard("?", "?"));
        drawn.runner.step();
        DrawnBoard::board().eachCell([](CtlGrid& cell) {
            if (m3::indexOf(cell.getLogicPos()) % 2) cell.setState(kGridPreHit);
        });
        state.ResumeTiming();
        CtlCandyReroll::getInstance()->startReroll();
    }
}
BENCHMARK(match3HopelessReshuffle)->Unit(benchmark::kMillisecond)->Iterations(10);

// The first level after a launch, behind its curtain: pools, screen and board.
void match3OpenLevel(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        {
            Match3World world(kDrawing);
            match3::Match3GameSystem::preloadRes();
            world.runner.run(0.5f);
            state.ResumeTiming();

            CtlLevelData::getInstance()->initLvMesById(M3GVar::_lvId = kFullLevel, kMainLevel);
            match3::Match3GameSystem::getInstance()->createMainM3Game(engine::stage().scene());
            world.runUntil([] { return M3GVar::_lyGame != nullptr; });
            state.PauseTiming();
        }
        state.ResumeTiming();
    }
}
BENCHMARK(match3OpenLevel)->Unit(benchmark::kMillisecond)->Iterations(3);

void match3DecodeLevels(benchmark::State& state) {
    const Match3World world(Match3World::Art::samples);
    const engine::Bytes data = engine::files().bytes("levels.png"), index = engine::files().bytes("levelsIndex.png");
    std::string mistake;
    int id = 0;
    for (auto _ : state) benchmark::DoNotOptimize(level_decode(id++ % LevelPack::kLevels + 1, data, index, mistake));
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(match3DecodeLevels);

}   // namespace
