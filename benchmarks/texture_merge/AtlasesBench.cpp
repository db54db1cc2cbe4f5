// A full area of the map: 500 pictures of furniture in 50 sheets. What merging them costs, and what it brings.

#include "game/texture_merge/packer/Layout.h"
#include "game/texture_merge/packer/PackImages.h"
#include "game/texture_merge/packer/Sources.h"
#include "tests/texture_merge/Showroom.h"

#include <benchmark/benchmark.h>

#include <cmath>
#include <ctime>

namespace {

constexpr int kSheets = 50, kFramesInSheet = 10;

class FullArea : public Showroom {
public:
    explicit FullArea(bool graphics) : Showroom({.graphics = graphics, .paintWhenAsked = true}) {
        std::minstd_rand chance(7);
        const auto side = [&] { return int(24 + chance() % 16 * (chance() % 16)); };   // many small, few large
        for (int sheet = 0; sheet < kSheets; ++sheet) {
            const std::string name = "thing" + std::to_string(sheet);
            std::vector<sheets::Frame> frames;
            for (int i = 0; i < kFramesInSheet; ++i)
                frames.push_back({name + "_" + std::to_string(i), {side(), side()}});
            makeThing(name, frames, 64);
        }
    }

    pkr::PackCfg packCfg() const {
        pkr::PackCfg cfg{.maxWidth = pkr::kLargestPage,
                         .maxHeight = pkr::kLargestPage,
                         .sizeIsMaximum = true,
                         .outputName = "atlas"};
        for (const std::string& thing : things) cfg.plists.push_back({thing + ".plist"});
        return cfg;
    }
};

double areaOf(const pkr::Sprite& sprite) {
    return double(sprite.region.width) * sprite.region.height;
}

// What a plain packer needs: rows of that width, filled in the order of the frames, each as high as its highest.
double areaOnShelves(const std::vector<pkr::Sprite>& sprites, int width, int padding) {
    int x = padding, top = padding, bottom = padding;
    for (const pkr::Sprite& sprite : sprites) {
        if (x + sprite.region.width + padding > width) x = padding, top = bottom;
        x += sprite.region.width + padding;
        bottom = std::max(bottom, top + sprite.region.height + padding);
    }
    return double(width) * bottom;
}

void pack500Pictures(benchmark::State& state) {
    FullArea area(false);
    area.start();
    const pkr::PackCfg cfg = area.packCfg();
    for (auto _ : state) {
        bool isDone = false;
        pkr::packImages(cfg, [&](auto) { isDone = true; });
        while (!isDone) area.runner->step();
    }

    std::vector<pkr::Sprite> sprites = pkr::collectSprites(cfg).value();
    const pkr::Page page = pkr::layOut(sprites, cfg).at(0);
    double pictures = 0;
    for (const pkr::Sprite& sprite : sprites) pictures += areaOf(sprite);
    state.counters["filled"] = pictures / page.width / page.height;
    state.counters["on_shelves"] = pictures / areaOnShelves(sprites, page.width, cfg.padding);
    std::ranges::sort(sprites, std::greater(), [](const pkr::Sprite& sprite) { return sprite.region.height; });
    state.counters["on_sorted_shelves"] = pictures / areaOnShelves(sprites, page.width, cfg.padding);
}
BENCHMARK(pack500Pictures)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime()->Iterations(3);

// Processor time of the engine thread.
template <class F> double millisecondsOf(F f) {
    const auto now = [] {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
    };
    const double start = now();
    f();
    return now() - start;
}

// No frame should take more than 2 ms longer than one at rest. The slowest is the one in which the graphics side makes
// room for the atlas: without graphics hardware it clears all that memory at once.
void mergeWhileAreaIsShown(benchmark::State& state) {
    for (auto _ : state) {
        FullArea area(true);
        area.start();
        area.showThings(23);
        area.runner->run(0.2f);
        const auto before = area.runner->counts();
        const auto step = [&] { area.runner->step(); };
        const double atRest = millisecondsOf(step);

        state.counters["request_ms"] = millisecondsOf([&] { area.merger().checkAndMergeIfNeed(area.kArea, 1, true); });
        std::vector<double> frames(120);
        for (double& frame : frames) frame = millisecondsOf(step);
        std::ranges::sort(frames, std::greater());
        const auto after = area.runner->counts();
        state.counters["slowest_frame_adds_ms"] = frames[0] - atRest;
        state.counters["next_slowest_adds_ms"] = frames[1] - atRest;
        state.counters["textures_before"] = before.textures;
        state.counters["textures_after"] = after.textures;
        state.counters["draws_before"] = before.drawCalls;
        state.counters["draws_after"] = after.drawCalls;
    }
}
BENCHMARK(mergeWhileAreaIsShown)->Unit(benchmark::kMillisecond)->Iterations(1);

}   // namespace
