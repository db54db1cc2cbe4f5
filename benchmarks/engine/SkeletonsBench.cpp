#include "benchmarks/FrameTimes.h"
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/images/Image.h"
#include "engine/nodes/Scene.h"
#include "engine/skeleton/SkeletonNode.h"
#include "engine/textures/Textures.h"

#include <benchmark/benchmark.h>

#include <string>

namespace engine {
namespace {

// A chain of 20 bones, each with a part, all turning.
SkeletonData* makeFigure() {
    std::string bones, slots, skin, turns;
    for (int i = 0; i < 20; ++i) {
        const std::string name = "\"b" + std::to_string(i) + "\"", comma = i ? "," : "";
        bones += comma + "{\"name\":" + name + (i ? ",\"parent\":\"b" + std::to_string(i - 1) + "\"" : "") +
                 ",\"at\":[10,0]}";
        slots += comma + "{\"name\":" + name + ",\"bone\":" + name + ",\"show\":\"x\"}";
        skin += comma + name + ":{\"x\":{\"region\":\"part\"}}";
        turns += comma + name + ":{\"turn\":[[0,0],[0.3,20],[0.7,-20],[1,0]]}";
    }
    SkeletonSheet* sheet = SkeletonSheet::parse(
        R"({"pages":[{"image":"part.png","regions":{"part":{"rect":[0,0,16,16]}}}]})", "part.atlas");
    return SkeletonData::parse("{\"bones\":[" + bones + "],\"slots\":[" + slots + "],\"skins\":{\"default\":{" + skin +
                                   "}},\"animations\":{\"turn\":{\"seconds\":1,\"bones\":{" + turns + "}}}}",
                               "chain.skel", sheet);
}

StartOptions drawn(bool graphics) {
    StartOptions options;
    options.graphics = graphics;
    return options;
}

void skeletons(benchmark::State& state) {
    Runner runner(drawn(state.range(0)));
    textures().put(Image::fromPixels(Bytes(16 * 16 * 4, 255), 16, 16), "part.png");
    SkeletonData* data = makeFigure();
    Scene* scene = Scene::create();
    for (int i = 0; i < 100; ++i) {
        SkeletonNode* node = SkeletonNode::create(data);
        node->setPosition(float(i % 10 * 60), float(i / 10 * 100));
        node->play(0, "turn", true);
        scene->add(node);
    }
    stage().run(scene);
    runner.run(2);

    timeFrames(state, [&] { runner.step(); });
    state.counters["draw_calls"] = runner.counts().drawCalls;
}
BENCHMARK(skeletons)->Name("Skeletons")->ArgName("drawn")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// One more figure that is known already.
void oneMoreSkeleton(benchmark::State& state) {
    Runner runner(drawn(false));
    textures().put(Image::fromPixels(Bytes(16 * 16 * 4, 255), 16, 16), "part.png");
    const RefPtr<SkeletonData> data = makeFigure();
    for (auto _ : state) {
        SkeletonNode::create(data)->play(0, "turn", true);
        releaseList::drain();
    }
}
BENCHMARK(oneMoreSkeleton)->Name("Skeletons/one_more")->Unit(benchmark::kMicrosecond);

}   // namespace
}   // namespace engine
