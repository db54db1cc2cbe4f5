#include "engine/threads/Tasks.h"

#include "benchmarks/FrameTimes.h"
#include "engine/app/Runner.h"
#include "engine/files/Codec.h"

#include <benchmark/benchmark.h>

#include <thread>

using namespace engine;

namespace {

const StartOptions kQuick{.graphics = false, .waitForWork = false};

// 10,000 functions from four threads, each thread's in its own order.
void functionsFromThreads(benchmark::State& state) {
    Runner runner(kQuick);
    for (auto _ : state) {
        std::vector<int> next(4, 0);
        std::vector<std::thread> threads;
        for (size_t t = 0; t < next.size(); ++t) {
            threads.emplace_back([&, t] {
                for (int i = 0; i < 2500; ++i) {
                    runOnEngineThread([&, t, i] {
                        if (next[t]++ != i) state.SkipWithError("out of order");
                    });
                }
            });
        }
        for (std::thread& thread : threads) thread.join();
        runner.step();
        if (next != std::vector<int>(4, 2500)) state.SkipWithError("some are missing");
    }
    state.SetItemsProcessed(state.iterations() * 10000);
}
BENCHMARK(functionsFromThreads)->Unit(benchmark::kMillisecond)->UseRealTime();

// Frames go on while a worker takes the digest of 50 MB.
void framesBesideADigest(benchmark::State& state) {
    Runner runner(kQuick);
    const Bytes archive(50 << 20, 7);
    FrameTimes times;
    for (auto _ : state) {
        bool done = false;
        tasks().add(
            Queue::files, [&] { benchmark::DoNotOptimize(codec::md5(archive)); }, [&] { done = true; });
        while (!done) {
            times.time([&] { runner.step(); });
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    times.report(state);
}
BENCHMARK(framesBesideADigest)->Unit(benchmark::kMillisecond)->UseRealTime();

}   // namespace
