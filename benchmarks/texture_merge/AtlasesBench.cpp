// A full area of the map: 500 pictures of furniture in 50 sheets. What merging them costs, and what it brings.

#include "game/texture_merge/packer/Layout.h"
#include "game/texture_merge/packer/PackImages.h"
#include "game/texture_merge/packer/Sources.h"
#include "tests/texture_merge/Showroom.h"

#include <benchmark/benchmark.h>

#include <cmath>
#include <ctime>
#include <map>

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

double medianOf(std::vector<double> values) {
    std::ranges::sort(values);
    return values[values.size() / 2];
}

// Frames wait for the workers here, so each does the same in every run, and its median is free of the machine's noise.
class FrameTimes {
public:
    template <class F> void addRun(FullArea& area, F request) {
        const auto step = [&] { area.runner->step(); };
        for (int i = 0; i < 10; ++i) _atRest.push_back(millisecondsOf(step));
        _requests.push_back(millisecondsOf(request));
        for (std::vector<double>& frame : _frames) frame.push_back(millisecondsOf(step));
    }

    double request() const { return medianOf(_requests); }
    double slowestFrameAdds() const {
        double slowest = 0;
        for (const std::vector<double>& frame : _frames) slowest = std::max(slowest, medianOf(frame));
        return slowest - medianOf(_atRest);
    }

private:
    std::vector<double> _atRest, _requests;
    std::vector<std::vector<double>> _frames{60};
};

// No request should take more than 2 ms, and no frame more than 2 ms longer than one at rest: not for the first merge,
// not for one that replaces an atlas, and not when the next start loads it.
void mergeWhileAreaIsShown(benchmark::State& state) {
    std::map<std::string, FrameTimes> times;
    for (auto _ : state) {
        FullArea area(true);
        const auto check = [&] { area.merger().checkAndMergeIfNeed(area.kArea, 1, true); };
        area.start();
        area.showThings(23);
        area.runner->step();
        const auto before = area.runner->counts();
        times["merge"].addRun(area, check);
        const auto after = area.runner->counts();
        times["renewal"].addRun(area, [&] { area.merger().willReplaceSomeZyream(area.kArea); });
        area.start();
        times["load"].addRun(area, check);
        if (area.reports != std::vector<std::string>{"loaded"}) state.SkipWithError("the atlas wasn't loaded");

        state.counters["textures_before"] = before.textures;
        state.counters["textures_after"] = after.textures;
        state.counters["draws_before"] = before.drawCalls;
        state.counters["draws_after"] = after.drawCalls;
    }
    for (const auto& [name, frames] : times) {
        state.counters[name + "_request_ms"] = frames.request();
        state.counters[name + "_frame_adds_ms"] = frames.slowestFrameAdds();
    }
}
BENCHMARK(mergeWhileAreaIsShown)->Unit(benchmark::kMillisecond)->Iterations(5);

}   // namespace
