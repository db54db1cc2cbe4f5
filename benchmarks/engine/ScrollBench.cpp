#include "benchmarks/FrameTimes.h"
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/controls/ScrollView.h"
#include "engine/nodes/Scene.h"
#include "engine/sprites/Sprite.h"

#include <benchmark/benchmark.h>

#include <vector>

namespace engine {
namespace {

// A map of 5,000 pictures behind a window that shows 300 of them; the others are out of view, or hidden too as the home
// map hides them. Compare with 300 in all: the difference is what the unseen ones cost.
void scroll(benchmark::State& state) {
    StartOptions options;
    options.waitForWork = false;
    options.graphics = false;   // the engine's own time
    Runner runner(options);
    const std::vector<uint8_t> pixels(16 * 16 * 4, 200);
    Texture* texture = Texture::fromPixels(pixels.data(), 16, 16, Size(16, 16), true);
    ScrollView* view = ScrollView::create({600, 800});
    view->setBounceable(false);
    const int rows = int(state.range(0)) / 15;
    view->setContentSize({600, float(rows) * 40});
    std::vector<Sprite*> sprites;
    for (int i = 0; i < state.range(0); ++i) {
        Sprite* sprite = Sprite::fromTexture(texture);
        sprite->setPosition(float(20 + i % 15 * 40), float(20 + i / 15 * 40));
        view->add(sprite);
        sprites.push_back(sprite);
    }
    Scene* scene = Scene::create();
    scene->add(view);
    stage().run(scene);
    runner.run(0.1f);

    const float lowest = view->minContainerOffset().y;
    float y = 0;
    const auto showRows = [&] {
        if (!state.range(2)) return;
        const size_t first = size_t(-y / 40) * 15;
        for (size_t i = 0; i < sprites.size(); ++i) sprites[i]->setVisible(i >= first && i < first + 300);
    };
    showRows();
    runner.run(0.1f);
    FrameTimes times;
    for (auto _ : state) {
        if (state.range(1)) {
            y = y - 40 < lowest ? 0 : y - 40;
            view->setContentOffset({0, y});
            showRows();
        }
        times.time([&] { runner.step(); });
    }
    times.report(state);
}
BENCHMARK(scroll)
    ->Name("Scroll")
    ->ArgNames({"children", "moving", "hidden"})
    ->Args({300, 0, 0})
    ->Args({5000, 0, 0})
    ->Args({5000, 0, 1})
    ->Args({5000, 1, 1})
    ->Iterations(2000)
    ->Unit(benchmark::kMicrosecond);

}   // namespace
}   // namespace engine
