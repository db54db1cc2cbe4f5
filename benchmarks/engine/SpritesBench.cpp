#include "benchmarks/FrameTimes.h"
#include "engine/actions/act.h"
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/images/Image.h"
#include "engine/nodes/Scene.h"
#include "engine/sprites/Sprite.h"
#include "engine/textures/Texture.h"

#include <cstdlib>

using namespace engine;

namespace {

Texture* sheet() {
    Bytes pixels;
    for (int y = 0; y < 256; ++y)
        for (int x = 0; x < 256; ++x) pixels.insert(pixels.end(), {uint8_t(x % 64 * 4), uint8_t(y % 64 * 4), 128, 255});
    return Texture::fromImage(Image::fromPixels(std::move(pixels), 256, 256));
}

// Turning, moving sprites cut from one sheet; each runs two actions for ever.
void sprites(benchmark::State& state) {
    StartOptions options;
    options.waitForWork = false;
    Runner runner(options);
    Scene* scene = Scene::create();
    const RefPtr<Texture> texture = sheet();
    const int count = int(state.range(0));
    const float size = float(state.range(1));
    for (int i = 0; i < count; ++i) {
        Sprite* sprite = Sprite::fromTexture(texture, Rect(float(i % 4 * 64), float(i / 4 % 4 * 64), 64, 64));
        sprite->setScale(size / 64);
        sprite->setPosition(float(std::rand() % 680), float(std::rand() % 1200));
        const Vec2 way(float(std::rand() % 400 - 200), float(std::rand() % 400 - 200));
        sprite->run(act::repeatForever(act::sequence(act::moveBy(2, way), act::moveBy(2, -way))));
        sprite->run(act::repeatForever(act::sequence(act::rotateTo(6, 360), act::rotateTo(0, 0))));
        scene->add(sprite);
    }
    stage().run(scene);
    for (int i = 0; i < 30; ++i) runner.step();

    timeFrames(state, [&] { runner.step(); });
    state.counters["draw_calls"] = runner.counts().drawCalls;
}

}   // namespace

BENCHMARK(sprites)->Args({2000, 64})->Args({10000, 8})->Iterations(300)->Unit(benchmark::kMillisecond)->UseRealTime();
