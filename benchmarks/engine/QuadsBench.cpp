#include "benchmarks/FrameTimes.h"
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/base/Bytes.h"
#include "engine/render/Renderer.h"
#include "engine/textures/Texture.h"

#include <vector>

using namespace engine;

namespace {

// Quads that callers fill themselves, as particles do: `commands` of `quads` each, of two points, in one texture.
void quads(benchmark::State& state) {
    Runner runner;
    runner.step();
    const int commands = int(state.range(0)), count = int(state.range(1));
    const Bytes pixels(16 * 16 * 4, 255);
    const RefPtr<Texture> texture = Texture::fromPixels(pixels.data(), 16, 16, {16, 16}, true);
    std::vector<Quad> quads;
    for (int i = 0; i < count; ++i) {
        const float x = float(i * 7 % 678), y = float(i * 13 % 1198);
        quads.push_back({{{x, y + 2, 0}, {}, {0, 0}},
                         {{x, y, 0}, {}, {0, 1}},
                         {{x + 2, y + 2, 0}, {}, {1, 0}},
                         {{x + 2, y, 0}, {}, {1, 1}}});
    }
    std::vector<DrawQuads> all(static_cast<size_t>(commands));

    const auto frame = [&] {
        renderer().beginFrame();
        renderer().setProjection(stage().getProjection());
        renderer().clear({0, 0, 0, 1});
        for (DrawQuads& command : all) {
            command.set(0, texture, nullptr, {}, quads.data(), count, Mat4(), 0);
            renderer().add(&command);
        }
        renderer().render();
    };
    frame();
    timeFrames(state, frame);
    state.counters["draw_calls"] = renderer().countDrawCalls();
}

}   // namespace

BENCHMARK(quads)->Args({1, 1000})->Args({50, 200})->Args({1, 20000})->Unit(benchmark::kMillisecond)->UseRealTime();
