/*
 * Times a blurred half-size picture of a scene with 500 sprites. Each round draws the scene into
 * one canvas, draws that canvas through the blur shader into a second, and reads the result back.
 * The scene and the shader are made once, before the loop; the canvases are made anew in each
 * round, so their cost counts.
 */
#include "benchmarks/FrameTimes.h"
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/images/Image.h"
#include "engine/nodes/Layer.h"
#include "engine/render/Canvas.h"
#include "engine/render/Program.h"
#include "engine/sprites/Sprite.h"

#include <cstdlib>

using namespace engine;

namespace {

constexpr const char* kBlur = R"(varying vec4 v_fragmentColor;
varying vec2 v_uv0;
uniform sampler2D u_texture;
uniform vec2 u_step;
void main() {
    vec4 sum = vec4(0.0);
    for (int x = -2; x <= 2; ++x)
        for (int y = -2; y <= 2; ++y) sum += texture2D(u_texture, v_uv0 + vec2(x, y) * u_step);
    gl_FragColor = sum / 25.0 * v_fragmentColor;
}
)";

// A picture of the whole scene at half size, blurred: what stands behind every pop-up.
void blurredScene(benchmark::State& state) {
    Runner runner;
    Scene* scene = Scene::create();
    scene->add(ColorLayer::create({90, 160, 90, 255}));
    const RefPtr<Texture> texture = Texture::fromImage(Image::fromPixels(Bytes(64 * 64 * 4, 200), 64, 64));
    for (int i = 0; i < 500; ++i) {
        Sprite* sprite = Sprite::fromTexture(texture);
        sprite->setPosition(float(std::rand() % 680), float(std::rand() % 1200));
        scene->add(sprite);
    }
    stage().run(scene);
    runner.step();
    const RefPtr<ProgramState> blur = ProgramState::create(programs().build("", kBlur));
    // Two pixels of the 340 by 600 canvas, in texture coordinates. With offsets from -2 to 2, the
    // 25 samples reach 4 pixels to each side.
    blur->setVec2("u_step", {2 / 340.f, 2 / 600.f});

    for (auto _ : state) {
        Canvas* small = Canvas::create(340, 600);
        small->begin({0, 0, 0, 0});
        scene->setAnchorPoint({0, 0});
        scene->setScale(0.5f);
        small->draw(scene);
        scene->setScale(1);
        small->end();

        Sprite* sprite = Sprite::fromTexture(small->getTexture());
        sprite->setPosition(170, 300);
        sprite->setFlippedY(true);
        sprite->setProgramState(blur);
        Canvas* blurred = Canvas::create(340, 600);
        blurred->begin({0, 0, 0, 0});
        blurred->draw(sprite);
        blurred->end();
        benchmark::DoNotOptimize(blurred->picture());   // waits for the graphics side
        // No frame runs inside the loop, so what this round created is released by hand; otherwise
        // it would pile up.
        releaseList::drain();
    }
}

}   // namespace

// Real time, because this thread's processor time would miss the work and the waiting on the
// graphics side.
BENCHMARK(blurredScene)->Unit(benchmark::kMillisecond)->UseRealTime();
