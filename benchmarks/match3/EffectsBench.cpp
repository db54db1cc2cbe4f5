// Match-3's heaviest effects on a full board, and the X's search.

#include "benchmarks/FrameTimes.h"
#include "game/match3/Classes/effects/x/XTargets.h"
#include "tests/match3/DrawnBoard.h"

namespace {

constexpr LogicPos kFirstCell{3, 4}, kSecondCell{4, 4};

// Of all six colours, so that little matches by itself.
void fillUp(s_level_cfg& level) {
    level.tileMap.fill(m3::kIsCell);
    level.tileCandy.fill(kCandyNormal);
    level.rules[RULE_NAME[0]].push_back({kCandyNormal, kColorOrange, 0, 1});
    level.goals = {{kGoalFirstColor, 1'000'000}};
    level.moveLimit = 1'000'000;
    for (int column = 0; column < m3::kColumns; ++column) level.tileMap[size_t(column)] |= m3::kSpawnPoint;
}

// Frame by frame from the swap until the board rests, again and again.
void match3Pair(benchmark::State& state, CANDY_TYPE first, CANDY_TYPE second) {
    DrawnBoard drawn("", fillUp, DrawnBoard::Art::samples);
    const auto frame = [&] {
        if (DrawnBoard::board().getMapState() && !levelpieces::isBusy()) {
            for (const auto& [cell, type] : {std::pair{kFirstCell, first}, {kSecondCell, second}}) {
                DrawnBoard::board().getCandy(cell)->removeSelf();
                DrawnBoard::view().createCandy(cell, type, kNoColor, 0);
            }
            DrawnBoard::view().playTouchMoveNormal(kFirstCell, kSecondCell, false);
        }
        drawn.runner.step();
    };
    for (int i = 0; i < 600; ++i) frame();
    timeFrames(state, frame);
}
BENCHMARK_CAPTURE(match3Pair, twoRainbows, kCandyRainbow, kCandyRainbow)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(3000);
BENCHMARK_CAPTURE(match3Pair, rainbowAndBomb, kCandyRainbow, kCandyBomb)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(3000);

// At its longest: no goal has a target, and there is nothing but plain candies.
void match3XSearch(benchmark::State& state) {
    const DrawnBoard drawn("", [](s_level_cfg& level) {
        fillUp(level);
        level.goals = {{kGoalPaper, 1}, {kGoalClam, 1}, {kGoalFire, 1}, {kGoalHoney, 1}};
    });
    for (auto _ : state) benchmark::DoNotOptimize(findXTarget(kFirstCell));
}
BENCHMARK(match3XSearch)->Unit(benchmark::kMicrosecond);

}   // namespace
