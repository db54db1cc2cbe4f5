/*
 * Measures two costs of sound: posting 10,000 events until their end callbacks have run, and
 * parsing the name table of a large bank. Both benchmarks write the same made-up banks into a
 * temporary folder. The first plays them through a Runner without graphics, frame by frame, while
 * the second parses the table's text directly.
 */
#include "benchmarks/FrameTimes.h"
#include "engine/app/Runner.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "game/audio/ZyrWise.h"
#include "tests/support/Banks.h"
#include "tests/support/Sounds.h"
#include "tests/support/TempFolder.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

// A game's worth of banks: one event that sounds for a tenth of a second, and 2,000 others.
struct Banks {
    Banks() {
        std::map<std::string, std::string> events;
        for (int i = 0; i < 2000; ++i) events["event" + std::to_string(i)] = R"({"mute": "music"})";
        events["pop"] = R"({"play": "pop.ogg", "bus": "effects"})";
        folder.write("Res_Sound/Init.bnk", bankFile({}));
        folder.write("Res_Sound/Main.bnk", bankFile(events));
        folder.write("Res_Sound/Main.txt", bankTable(events));
        folder.write("Res_Sound/pop.ogg", wavFile(0.1));
    }
    TempFolder folder;
};

// 10,000 events, posted in one frame or in a hundred, until the last end callback has run. A frame includes its posts.
void postsWithTheirEnds(benchmark::State& state) {
    // The runner takes its assets from this folder, so the folder is declared first and goes last.
    const Banks banks;
    setLogSink([](const std::string&) {});
    Runner runner({.graphics = false, .assets = banks.folder.path()});
    files().addSearchPath("Res_Sound", true);
    ZyrWise& wise = *ZyrWise::getInstance();
    wise.postEvent("pop", true, {});
    runner.run(0.5f);

    FrameTimes times;
    const int inOneFrame = int(state.range(0));
    for (auto _ : state) {
        int posted = 0, ended = 0;
        // At 100 posts per frame, posting takes 100 frames, and more follow until the last
        // callback. The callbacks write to ended by reference, so this scope must not be left
        // before all 10,000 have run.
        while (ended < 10000) {
            times.time([&] {
                for (int i = 0; i < inOneFrame && posted < 10000; ++i, ++posted)
                    wise.postEvent("pop", true, [&] { ++ended; });
                runner.step();
            });
        }
    }
    state.SetItemsProcessed(state.iterations() * 10000);
    times.report(state);
    setLogSink({});
}
BENCHMARK(postsWithTheirEnds)->Arg(100)->Arg(10000)->Unit(benchmark::kMillisecond)->UseRealTime();

void nameTable(benchmark::State& state) {
    const Banks banks;
    const std::string table = banks.folder.read("Res_Sound/Main.txt");
    ZVLog log;
    for (auto _ : state) benchmark::DoNotOptimize(ZVBankInfo::parse("Main", table, log));
}
BENCHMARK(nameTable)->Unit(benchmark::kMillisecond);

}   // namespace
