// A busy screen: many scene files that play at once.

#include "benchmarks/Allocations.h"
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/nodes/Scene.h"
#include "game/zyream/timeline/ZYRAnimationManager.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace zyream;

namespace {

// `adopt` takes over the reference that `new` hands out.
template <class T> RefPtr<T> make() {
    return RefPtr<T>::adopt(new T);
}

// Two keyframes that span an hour: time 0 with the value (0, 0) and time 3600 with (100, 0), so
// the track is still moving in each measured frame.
RefPtr<ZYRSequenceProperty> makeTrack(int easing) {
    const auto track = make<ZYRSequenceProperty>();
    track->setName("position");
    for (const float end : {0.f, 1.f}) {
        const auto keyframe = make<ZYRKeyframe>();
        keyframe->setTime(end * 3600);   // longer than any measuring
        keyframe->setValue(ValueList{end * 100, 0});
        keyframe->setEasingType(easing);
        keyframe->setEasingOpt({0.25f, 0.1f, 0.25f, 1});
        track->getKeyframes().push(keyframe);
    }
    return track;
}

// One track for each node below the root; every fifth follows a drawn curve.
ZYRAnimationManager* addFile(int tracks) {
    Node* root = Node::create();
    stage().scene()->add(root);
    const auto manager = make<ZYRAnimationManager>();
    manager->setRootNode(root);
    // The local RefPtr ends with this function; the raw pointer returned below relies on the root
    // to keep the manager.
    root->setUserObject(manager);
    const auto sequence = make<ZYRSequence>();
    sequence->setDuration(3600);
    manager->getSequences().push(sequence);
    for (int i = 0; i < tracks; ++i) {
        Node* node = Node::create();
        root->add(node);
        NodeSequences sequences;
        // i = 0, 5, 10 and so on get type 35, the others type 1. A file of 20 tracks has four with
        // 35.
        sequences[0].set("position", makeTrack(i % 5 ? 1 : 35));
        manager->addNode(node, std::move(sequences));
    }
    return manager;
}

// The runner is a member, so it is built before the constructor's body uses the stage. `addFile`
// needs the scene that is set here.
struct Screen {
    Screen() : runner({.graphics = false, .waitForWork = false}) {
        stage().run(Scene::create());
        runner.step();
    }
    Runner runner;
};

void timelineFrame2000Tracks(benchmark::State& state) {
    Screen screen;
    // 100 files of 20 tracks each make the 2000.
    for (int i = 0; i < 100; ++i) addFile(20)->runAnimations(0, 0);
    // Ten frames go by first, so that what starting allocates stays out of the count.
    for (int i = 0; i < 10; ++i) screen.runner.step();
    const size_t before = countAllocations();
    for (auto _ : state) screen.runner.step();
    // A total over all measured frames, not a figure per frame.
    state.counters["allocations"] = double(countAllocations() - before);
}

void timelineStart300Tracks(benchmark::State& state) {
    Screen screen;
    ZYRAnimationManager* manager = addFile(300);
    for (auto _ : state) {
        manager->runAnimations(0, 0);
        state.PauseTiming();
        screen.runner.step();   // lets the old actions go
        state.ResumeTiming();
    }
}

BENCHMARK(timelineFrame2000Tracks)->Unit(benchmark::kMicrosecond);
BENCHMARK(timelineStart300Tracks)->Unit(benchmark::kMicrosecond);

}   // namespace
