/*
 * Measures the engine's work with files and their formats: looking up names, reading through a
 * decoding hook, storing and loading settings, and handling JSON and property lists. Input that
 * has to lie on disk is written to temporary folders, and the rest is built in memory, in both
 * cases before the clock starts. Several benchmarks also report items or bytes, which gives a rate
 * that doesn't depend on the number of iterations.
 */
#include "engine/files/Files.h"

#include "benchmarks/FrameTimes.h"
#include "engine/base/Json.h"
#include "engine/files/Settings.h"
#include "tests/support/TempFolder.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

// 10,000 names over four search paths, one of them writable; every second name is missing.
void fileLookUps(benchmark::State& state) {
    const TempFolder package, saves;
    std::vector<std::string> names;
    for (int i = 0; i < 5000; ++i) {
        const std::string name = "picture" + std::to_string(i) + ".png";
        package.write("folder" + std::to_string(i % 3) + "/" + name, "");
        names.push_back(name);
        names.push_back("missing" + name);
    }
    Files files(package.path(), saves.path());
    // The saves folder stays empty, so a search that begins there finds nothing at first:
    // picture4.png lies in folder1, behind saves and folder0. A missing name has to fail in all
    // four places.
    files.setSearchPaths({saves.path(), "folder0", "folder1", "folder2"});
    for (auto _ : state) {
        size_t found = 0;
        for (const std::string& name : names) found += files.exists(name);
        // Exactly the 5,000 real names must be found; another count marks the run as failed.
        if (found != 5000) state.SkipWithError("wrong look-ups");
    }
    state.SetItemsProcessed(state.iterations() * int64_t(names.size()));
}
BENCHMARK(fileLookUps)->Unit(benchmark::kMillisecond);

// 100 MB of packed resources through a hook that changes each byte.
void filesThroughAHook(benchmark::State& state) {
    // 10 << 20 is 10,485,760 bytes, so the ten files make 104,857,600 bytes per round.
    constexpr size_t kFiles = 10, kSize = 10 << 20;
    const TempFolder package;
    for (size_t i = 0; i < kFiles; ++i) package.write(std::to_string(i), std::string(kSize, char('a' + i)));
    Files files(package.path(), "");
    files.setHooks({.mapName = {}, .cached = {}, .decode = [](const std::string&, Bytes& bytes) {
                        for (uint8_t& byte : bytes) byte ^= 0x5A;
                    }});
    for (auto _ : state) {
        for (size_t i = 0; i < kFiles; ++i) benchmark::DoNotOptimize(files.bytes(std::to_string(i)));
    }
    state.SetBytesProcessed(state.iterations() * int64_t(kFiles * kSize));
}
BENCHMARK(filesThroughAHook)->Unit(benchmark::kMillisecond);

// A busy frame: 100 changes, five of them long texts. Nothing is written inside `set`.
void settingsFrame(benchmark::State& state) {
    const TempFolder folder;
    Settings settings(folder / "settings");
    std::string text(50000, 'x');
    int frame = 0;
    FrameTimes times;
    for (auto _ : state) {
        times.time([&] {
            ++frame;
            for (int i = 0; i < 95; ++i) settings.setInt("number" + std::to_string(i), frame);
            // The first letter changes with each frame, as do the numbers, so no value equals the
            // one stored just before: frame 1 writes b, frame 2 writes c.
            text[0] = char('a' + frame % 26);
            for (int i = 0; i < 5; ++i) settings.setText("text" + std::to_string(i), text);
            // Writing belongs to the timed frame, in which the long texts alone make 250,000
            // characters.
            settings.write();
        });
    }
    times.report(state);
}
BENCHMARK(settingsFrame)->Unit(benchmark::kMillisecond);

// The start of a long-time player: 5,000 keys in a log of 20 MB.
void settingsStart(benchmark::State& state) {
    const TempFolder folder;
    {
        // The scope ends this Settings before the loop opens the same file. Two rounds of 5,000
        // texts with 2,000 bytes each make the 20 MB, and the second round replaces each value of
        // the first.
        Settings settings(folder / "settings");
        for (int round = 0; round < 2; ++round) {
            for (int i = 0; i < 5000; ++i)
                settings.setText("key" + std::to_string(i), std::string(2000, char('a' + round)));
            settings.write();
        }
    }
    for (auto _ : state) {
        const Settings settings(folder / "settings");
        benchmark::DoNotOptimize(settings.getText("key4999"));
    }
}
BENCHMARK(settingsStart)->Unit(benchmark::kMillisecond);

std::string levelFile() {
    Json::List cells;
    for (int i = 0; i < 11000; ++i) {
        // The cells mix integers, text beyond ASCII, fractions and nested lists, so that no single
        // kind of value decides the time. Cell 3 has colour 3, x 0.75 and the links 3, 4 and true.
        cells.push_back(Json::Object{{"CandyColor", i % 6},
                                     {"CandyData", "条纹 candy"},
                                     {"x", i * 0.25},
                                     {"links", Json::List{i, i + 1, true}}});
    }
    return Json(Json::Object{{"cells", std::move(cells)}}).write();
}

void jsonParse(benchmark::State& state) {
    const std::string text = levelFile();
    for (auto _ : state) benchmark::DoNotOptimize(Json::parse(text));
    state.SetBytesProcessed(state.iterations() * int64_t(text.size()));
}
BENCHMARK(jsonParse)->Unit(benchmark::kMillisecond);

void jsonWrite(benchmark::State& state) {
    const Json value = Json::parse(levelFile());
    size_t size = 0;
    // Adding up the sizes gives the bytes for the rate and also puts each result to use.
    for (auto _ : state) size += value.write().size();
    state.SetBytesProcessed(int64_t(size));
}
BENCHMARK(jsonWrite)->Unit(benchmark::kMillisecond);

// 200 sheets of 100 frames each.
void propertyLists(benchmark::State& state) {
    Dict frames;
    for (int i = 0; i < 100; ++i) {
        frames["figure_" + std::to_string(i) + ".png"] = Dict{{"spriteOffset", "{0,-1}"},
                                                              {"spriteSize", "{60,62}"},
                                                              {"spriteSourceSize", "{64,64}"},
                                                              {"textureRect", "{{130,66},{60,62}}"},
                                                              {"textureRotated", i % 2 == 0}};
    }
    // One sheet is written here and its text is parsed 200 times in each round. Rotated and
    // upright frames alternate, so both truth values occur.
    const std::string sheet = plist::write(Dict{{"frames", std::move(frames)}, {"metadata", Dict{{"format", 3}}}});
    for (auto _ : state) {
        for (int i = 0; i < 200; ++i) benchmark::DoNotOptimize(plist::parse(sheet));
    }
    state.SetItemsProcessed(state.iterations() * 200);
}
BENCHMARK(propertyLists)->Unit(benchmark::kMillisecond);

}   // namespace
