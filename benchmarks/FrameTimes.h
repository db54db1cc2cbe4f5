#pragma once

#include "benchmarks/Allocations.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <vector>

// Times frames one by one, for benchmarks whose slowest frames matter: adds the 99th percentile and the processor time
// of all threads to the table.
class FrameTimes {
public:
    explicit FrameTimes(size_t frames = 100000) { _milliseconds.reserve(frames); }

    template <class F> void time(F frame) {
        const auto start = std::chrono::steady_clock::now();
        frame();
        _milliseconds.push_back(
            std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }

    void report(benchmark::State& state) {
        if (_milliseconds.empty()) return;
        const size_t late = _milliseconds.size() * 99 / 100;
        std::nth_element(_milliseconds.begin(), _milliseconds.begin() + late, _milliseconds.end());
        state.counters["p99_ms"] = _milliseconds[late];
        const double frames = double(_milliseconds.size());
        state.counters["cpu_ms"] = double(std::clock() - _work) / CLOCKS_PER_SEC * 1000 / frames;
    }

private:
    std::vector<double> _milliseconds;
    std::clock_t _work = std::clock();
};

// Runs a benchmark whose steps are frames, and also counts how often a frame asks for memory.
template <class F> void timeFrames(benchmark::State& state, F frame) {
    FrameTimes times{size_t(state.max_iterations)};
    const size_t before = countAllocations();
    for (auto _ : state) times.time(frame);
    state.counters["allocations"] = double(countAllocations() - before) / double(state.iterations());
    times.report(state);
}
