#include "benchmarks/FrameTimes.h"
#include "engine/app/EngineConfig.h"
#include "engine/app/Runner.h"
#include "engine/files/Files.h"
#include "engine/images/Decoders.h"
#include "engine/images/Image.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"
#include "tests/support/TempFolder.h"

#include <atomic>
#include <string>
#include <vector>

using namespace engine;

namespace {

// 100,000 look-ups by name, each within one to five sheets, among 5,000 frames in 20 sheets.
void frameLookUp(benchmark::State& state) {
    Runner runner({.graphics = false});
    const uint8_t pixel[4] = {};
    Texture* texture = Texture::fromPixels(pixel, 1, 1, {1, 1}, true);
    std::vector<std::string> names;
    std::vector<SpriteFrames::Sheets> choices(5);
    for (int sheet = 0; sheet < 20; ++sheet) {
        Dict frames;
        for (int i = 0; i < 250; ++i) {
            names.push_back("garden/flower_" + std::to_string(sheet * 250 + i) + ".png");
            frames[names.back()] = Dict{{"frame", "{{0,0},{1,1}}"}, {"sourceSize", "{1,1}"}};
        }
        const std::string name = "sheets/garden_" + std::to_string(sheet) + ".plist";
        spriteFrames().addFrames({{"frames", frames}, {"metadata", Dict{{"plist", name}}}}, texture);
        for (size_t i = size_t(sheet); i < 5; ++i) choices[i].insert(name);
    }
    for (auto _ : state) {
        for (size_t i = 0; i < 100000; ++i)
            benchmark::DoNotOptimize(spriteFrames().find(names[i * 7 % names.size()], choices[i % 5]));
    }
    state.SetItemsProcessed(state.iterations() * 100000);
}

// 100 requests for 20 sheets of 2048 x 2048, every fifth at once, the others in the background.
void imageLoads(benchmark::State& state) {
    const TempFolder package;
    Bytes pixels(size_t(2048) * 2048 * 4);
    for (size_t i = 0; i < pixels.size(); ++i) pixels[i] = uint8_t((i >> 7) * (i & 3));
    const Bytes png = images::encodePng(pixels, 2048, 2048, true);
    for (int i = 0; i < 20; ++i) package.write(std::to_string(i) + ".png", asText(png));

    double decodes = 0, longest = 0;
    for (auto _ : state) {
        StartOptions options;
        options.waitForWork = false;
        options.assets = package.path();
        Runner runner(options);
        EngineConfig::setAddImageAsyncWith2Threads(true);
        std::atomic<int> reads = 0;
        files().setHooks({.decode = [&](const std::string&, Bytes&) { ++reads; }});
        int answers = 0;
        for (int i = 0; i < 100; ++i) {
            const auto start = std::chrono::steady_clock::now();
            const std::string name = std::to_string(i * 7 % 20) + ".png";
            if (i % 5 == 4) {
                answers += textures().addImage(name) != nullptr;
            } else {
                textures().addImageAsync(name, [&](Texture* texture) { answers += texture != nullptr; });
            }
            runner.step();
            const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
            longest = std::max(longest, passed.count());
        }
        runner.runUntil([&] { return answers == 100; }, 60);
        if (answers != 100) state.SkipWithError("a request was not answered");
        decodes = reads;
    }
    state.counters["decodes"] = decodes;
    state.counters["longest_ms"] = longest;
}

}   // namespace

BENCHMARK(frameLookUp)->Unit(benchmark::kMillisecond);
BENCHMARK(imageLoads)->Iterations(1)->Unit(benchmark::kMillisecond)->UseRealTime();
