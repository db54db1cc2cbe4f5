#include "benchmarks/FrameTimes.h"
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/nodes/Scene.h"
#include "engine/text/Label.h"

#include <benchmark/benchmark.h>

#include <vector>

namespace engine {
namespace {

// The engine's own time: without graphics everything runs but the painting.
StartOptions withoutWaiting(bool graphics) {
    StartOptions options;
    options.graphics = graphics;
    options.waitForWork = false;
    return options;
}

// A screen of 200 texts, of which some change in every frame, with and without painting.
void labels(benchmark::State& state) {
    Runner runner(withoutWaiting(state.range(1)));
    Scene* scene = Scene::create();
    std::vector<Label*> labels;
    for (int i = 0; i < 200; ++i) {
        labels.push_back(Label::create("Score " + std::to_string(i), "Quicksand-Bold", 24));
        labels.back()->setPosition(float(40 + i % 10 * 66), float(20 + i / 10 * 58));
        scene->add(labels.back());
    }
    stage().run(scene);
    runner.run(0.5f);
    int number = 0;
    FrameTimes times;
    for (auto _ : state) {
        times.time([&] {
            for (int i = 0; i < state.range(0); ++i, ++number)
                labels[size_t(number) % labels.size()]->setString("Score " + std::to_string(number));
            runner.step();
        });
    }
    times.report(state);
    state.counters["draw_calls"] = runner.counts().drawCalls;
}
BENCHMARK(labels)
    ->Name("Labels")
    ->ArgNames({"changed", "graphics"})
    ->Args({0, 0})
    ->Args({20, 0})
    ->Args({20, 1})
    ->Iterations(300)
    ->Unit(benchmark::kMicrosecond);

// 500 characters, wrapped anew.
void wrapping(benchmark::State& state) {
    Runner runner(withoutWaiting(false));
    std::string text;
    while (text.size() < 495) text += "word ";
    Label* label = Label::create(text, "Quicksand-Bold", 24);
    bool odd = false;
    for (auto _ : state) {
        odd = !odd;
        label->setDimensions(odd ? 300 : 310, 0);
        benchmark::DoNotOptimize(label->getContentSize());
    }
}
BENCHMARK(wrapping)->Name("Labels/500 characters wrapped")->Unit(benchmark::kMicrosecond);

}   // namespace
}   // namespace engine
