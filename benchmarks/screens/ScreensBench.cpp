// Every screen must show 60 frames a second on the software renderer, so a frame may take 16.7 ms; and the first page
// must be there within half a second. The program itself is measured while the robot plays, in a window of 680 x 1200
// (./bench sees to a display). A frame ends when the window has its picture, and doesn't wait for the screen.

#include "host/robot/Script.h"
#include "tests/support/TempFolder.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdio>
#include <map>
#include <memory>
#include <string>

namespace {

constexpr char kEvening[] = PROJECT "/tests/play/evening.play";

struct Cost {
    double milliseconds = 0, processor = 0, longest = 0;
    int drawCalls = 0;
};

// What the game writes while it plays a script.
auto play(const std::string& script, const std::string& options) {
    const std::string command = "LIBGL_ALWAYS_SOFTWARE=1 '" PLUMVALE
                                "' --size 680x1200 --seed 1 --language en --robot '" +
                                script + "' " + options;
    return std::unique_ptr<FILE, int (*)(FILE*)>(popen(command.c_str(), "r"), pclose);
}

std::map<std::string, Cost> playEvening() {
    std::map<std::string, Cost> costs;
    const auto game = play(kEvening, "--ads videos --time-shots");
    char name[64];
    for (Cost cost; game && std::fscanf(game.get(), "%63s %lf %lf %d %lf", name, &cost.milliseconds, &cost.processor,
                                        &cost.drawCalls, &cost.longest) == 5;)
        costs[name] = cost;
    return costs;
}

// `cpu_ms` is the work of all threads for one frame. `longest_ms` is the worst frame since the screen before:
// the hitch with which this one opens.
void screen(benchmark::State& state, const std::string& name) {
    static const std::map<std::string, Cost> costs = playEvening();
    const auto cost = costs.find(name);
    if (cost == costs.end()) return state.SkipWithError("the robot didn't get there");
    for (auto _ : state) state.SetIterationTime(cost->second.milliseconds / 1000);
    state.counters["cpu_ms"] = cost->second.processor;
    state.counters["draw_calls"] = cost->second.drawCalls;
    state.counters["longest_ms"] = cost->second.longest;
}

// A row for each shot of the evening.
const bool kHasScreens = [] {
    for (const robot::Line& line : robot::readScript(kEvening).value_or(robot::Script())) {
        if (line.words.front() != "shot") continue;
        const std::string name = line.words.back();
        benchmark::RegisterBenchmark(("screen/" + name).c_str(), screen, name)
            ->UseManualTime()
            ->Iterations(1)
            ->Unit(benchmark::kMillisecond);
    }
    return true;
}();

// From the start of a new player's program until the robot has saved a picture.
void startUntil(benchmark::State& state, const char* step) {
    for (auto _ : state) {
        const TempFolder folder;
        const std::string script = folder.write("start.play", std::string(step) + "\nshot page");
        const auto begun = std::chrono::steady_clock::now();
        const auto game = play(script, "--ads all --shots '" + folder.path() + "' 2>&1");
        bool isShown = false;
        for (char line[512]; game && !isShown && std::fgets(line, sizeof line, game.get());)
            isShown = std::string_view(line).starts_with("Picture:");
        if (!isShown) return state.SkipWithError("no page was shown");
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - begun).count());
    }
}
BENCHMARK_CAPTURE(startUntil, firstPage, "wait 0")->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(startUntil, allIsLoaded, "see skip")->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);

}   // namespace
