// A busy home: baked figures that walk about.

#include "benchmarks/FrameTimes.h"
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/files/Files.h"
#include "engine/images/Image.h"
#include "engine/nodes/Scene.h"
#include "engine/skeleton/SkeletonNode.h"
#include "engine/textures/Textures.h"
#include "game/skeletal_bake/ZyrBakeNode.h"
#include "game/skeletal_bake/ZyrSpineBakeManage.h"
#include "samples/baker/Bake.h"
#include "tests/support/TempFolder.h"

using namespace engine;

namespace {

constexpr int kFigures = 15, kSlots = 30;

// A chain of bones, each with a part, all turning for as long as wanted.
RefPtr<SkeletonNode> makeSkeleton(int seconds) {
    // Four JSON fragments grow side by side; b0 alone has no parent and no comma before it. Bone
    // b2, for instance, hangs on b1, 5 units along. Each bone turns by a full 360 degrees, so the
    // last pose equals the first and the loop has no jump.
    std::string bones, slots, skin, turns;
    for (int i = 0; i < kSlots; ++i) {
        const std::string name = "\"b" + std::to_string(i) + "\"", comma = i ? "," : "";
        bones += comma + "{\"name\":" + name + (i ? ",\"parent\":\"b" + std::to_string(i - 1) + "\"" : "") +
                 ",\"at\":[5,0]}";
        slots += comma + "{\"name\":" + name + ",\"bone\":" + name + ",\"show\":\"x\"}";
        skin += comma + name + ":{\"x\":{\"region\":\"part\"}}";
        turns += comma + name + ":{\"turn\":[[0,0],[" + std::to_string(seconds) + ",360]]}";
    }
    // All slots show the one region of part.png, the name under which Home registers its texture.
    SkeletonSheet* sheet = SkeletonSheet::parse(
        R"({"pages":[{"image":"part.png","regions":{"part":{"rect":[0,0,16,16]}}}]})", "part.atlas");
    return SkeletonNode::create(SkeletonData::parse(
        "{\"bones\":[" + bones + "],\"slots\":[" + slots + "],\"skins\":{\"default\":{" + skin +
            "}},\"animations\":{\"turn\":{\"seconds\":" + std::to_string(seconds) + ",\"bones\":{" + turns + "}}}}",
        "chain.skel", sheet));
}

// Bakes the chain to a file and loads it back, so the benchmarks work on data from disk. The
// member order counts: the folder outlives the runner, and the texture is let go before the runner
// ends.
struct Home {
    explicit Home(int seconds) : runner({.graphics = true}) {
        texture = textures().put(Image::fromPixels(Bytes(16 * 16 * 4, 255), 16, 16), "part.png");
        samples::bake(makeSkeleton(seconds), "chain");
        ZyrSpineBakeManage::getInstance()->endBakeSaveToFile(folder.path());
        reload();
    }
    // Drops the manager and has a new one load the file. Only the manager changes, not Home, so
    // firstUse can call this on a const object.
    void reload() const {
        ZyrSpineBakeManage::destoryInstance();
        ZyrSpineBakeManage::getInstance()->loadAnimationFile("chain", folder.path(), false);
    }
    TempFolder folder;
    Runner runner;
    RefPtr<Texture> texture;
};

void bakedFigures(benchmark::State& state) {
    Home home(2);
    Scene* scene = Scene::create();
    std::vector<RefPtr<ZyrBakeNode>> figures;
    for (int i = 0; i < kFigures; ++i) {
        auto* figure = ZyrBakeNode::create("chain");
        figure->setTexture(home.texture);
        // Three rows of five: figure 7 is in column 2 of row 1, at (300, 500).
        figure->setPosition(float(i % 5 * 120 + 60), float(i / 5 * 300 + 200));
        figure->playAnimation("turn", true);
        scene->add(figure);
        figures.emplace_back(figure);
    }
    stage().run(scene);
    home.runner.run(3);

    // Their own share of the frame: the clock, the look-ups, and the commands as the renderer takes them over.
    const size_t before = countAllocations();
    for (auto _ : state) {
        for (const auto& figure : figures) {
            figure->update(1 / 60.f);
            figure->draw(renderer(), figure->nodeToWorld(), 0);
        }
        // The commands from draw are rendered here, off the clock, before the next round adds
        // more. Pausing stops only the clock: allocations made here are still in the count.
        state.PauseTiming();
        renderer().render();
        events().send(kAfterDraw);
        state.ResumeTiming();
    }
    state.counters["allocations"] = double(countAllocations() - before) / double(state.iterations());
    // The draw calls come from one whole frame that the runner makes after the loop.
    home.runner.step();
    state.counters["draw_calls"] = home.runner.counts().drawCalls;
}
BENCHMARK(bakedFigures)->Name("BakedFigures/15x30")->Unit(benchmark::kMicrosecond);

// The first use of an animation from a file of some megabytes.
void firstUse(benchmark::State& state) {
    const Home home(60);
    for (auto _ : state) {
        state.PauseTiming();
        // Without a new manager each round, only the first look-up would be a first use.
        home.reload();
        state.ResumeTiming();
        benchmark::DoNotOptimize(ZyrSpineBakeManage::getInstance()->getAnimateByName("chain", "turn"));
    }
    state.counters["megabytes"] = double(files().size(home.folder / "chain.rb")) / 1e6;
}
BENCHMARK(firstUse)->Name("BakedFigures/first_use")->Unit(benchmark::kMillisecond);

}   // namespace
