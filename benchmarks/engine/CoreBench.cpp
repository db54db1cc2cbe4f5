// What every frame does whatever is on show: the tree, actions, timers and events.

#include "benchmarks/Allocations.h"
#include "benchmarks/FrameTimes.h"
#include "engine/actions/act.h"
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/nodes/Scene.h"
#include "engine/render/Renderer.h"

#include <string>

using namespace engine;

constexpr Event<> kNews{"news"};

namespace {

constexpr int kWarmUp = 200;   // frames until all lists have their size

StartOptions logicOnly() {
    StartOptions options;
    options.graphics = false;
    options.waitForWork = false;
    return options;
}

// Times one frame after the other and counts what they allocate once all is warm.
template <class F> void measure(benchmark::State& state, F frame) {
    // The warm-up calls the same frame that is measured, so an index that a frame moves on has
    // already advanced 200 times when counting starts.
    for (int i = 0; i < kWarmUp; ++i) frame();
    timeFrames(state, frame);
}

// 5,000 nodes in 6 levels.
std::vector<Node*> growTree(Node* root) {
    // The list is also the queue: each node in turn gets up to five children, which are appended
    // behind the others. Below the root, the levels hold 5, 25, 125, 625 and 3,125 nodes, and the
    // sixth holds the remaining 1,094.
    std::vector<Node*> nodes{root};
    for (size_t parent = 0; nodes.size() < 5000; ++parent)
        for (int i = 0; i < 5 && nodes.size() < 5000; ++i) {
            Node* node = Node::create();
            node->setPosition(float(i), 1);
            nodes[parent]->add(node);
            nodes.push_back(node);
        }
    return nodes;
}

void treeVisit(benchmark::State& state) {
    Runner runner(logicOnly());
    stage().run(Scene::create());
    const auto nodes = growTree(stage().scene());
    size_t next = 1;
    measure(state, [&] {
        for (int i = 0; i < 50; ++i) {   // 1 % of them move
            nodes[next]->setRotation(nodes[next]->getRotation() + 1);
            // Runs from 1 to 4,999 and then back to 1. Index 0 is the root, which is left out
            // because turning it would affect the whole tree.
            next = next % (nodes.size() - 1) + 1;
        }
        stage().scene()->visit(renderer(), Mat4(), 0);
    });
}

void treeMoveParent(benchmark::State& state) {
    Runner runner(logicOnly());
    stage().run(Scene::create());
    Node* parent = Node::create();
    stage().scene()->add(parent);
    for (int i = 0; i < 500; ++i) parent->add(Node::create());
    measure(state, [&] {
        // One moved parent shifts all 500 children, unlike the scattered changes in treeVisit.
        parent->setPosition(parent->getPosition() + Vec2(1, 0));
        stage().scene()->visit(renderer(), Mat4(), 0);
    });
}

Action* track(int number) {
    const float seconds = 0.5f + float(number % 10) / 10;
    FiniteAction* move = number % 5 == 0 ? act::bezierTo(seconds, {90, 0}, {10, 50}, {90, 50})
                                         : act::moveTo(seconds, {float(number % 100), 50});
    if (number % 5 == 0) move = act::ease(Ease::inOut, move);
    return act::speed(act::repeatForever(act::sequence(move, act::fadeTo(seconds, 100), act::delay(0.1f))), 1.5f);
}

void actions(benchmark::State& state) {
    Runner runner(logicOnly());
    stage().run(Scene::create());
    for (int i = 0; i < 500; ++i) {
        Node* node = Node::create();
        stage().scene()->add(node);
        for (int k = 0; k < 4; ++k) node->run(track(i * 4 + k));
    }
    measure(state, [&] { runner.step(); });
}

// The frame in which a scene file's timeline begins.
void actionsStart(benchmark::State& state) {
    Runner runner(logicOnly());
    stage().run(Scene::create());
    for (int i = 0; i < 300; ++i) stage().scene()->add(Node::create());
    measure(state, [&] {
        int number = 0;
        for (Node* node : stage().scene()->getChildren()) {
            // Without this, each frame would add another 300 tracks to those still running.
            node->haltAll();
            node->run(track(number++));
        }
        runner.step();
    });
}

void timers(benchmark::State& state) {
    Runner runner(logicOnly());
    // The numbers themselves don't matter: their addresses tell the targets apart. The vector must
    // keep its size, because growing could move the elements away from the addresses that the
    // scheduler was given.
    std::vector<int> targets(5000);
    uint64_t runs = 0;
    const auto count = [&runs](float) { ++runs; };
    for (size_t i = 0; i < targets.size(); ++i)
        for (const char* key : {"look for a way", "blink", "count down"})
            scheduler().every(&targets[i], key, 0.5f + float(i % 100) / 50, count);
    size_t next = 0;
    measure(state, [&] {
        for (int i = 0; i < 200; ++i) {
            // Each frame replaces the blink timer of 200 targets, so after 25 frames all 5,000
            // have had their turn and the round begins again.
            int* target = &targets[(next + i) % targets.size()];
            scheduler().cancel(target, "blink");
            scheduler().once(target, "blink", 3, count);
        }
        next += 200;
        runner.step();
    });
    benchmark::DoNotOptimize(runs);
}

void eventsUnheard(benchmark::State& state) {
    Runner runner(logicOnly());
    for (int i = 0; i < 100; ++i) events().listen(Event<>{"event " + std::to_string(i)}, [] {});
    const size_t before = countAllocations();
    for (auto _ : state) events().send(Event<>{"an event without listeners"});
    // This is the total for the run, not a share per iteration as in timeFrames(), so even one
    // allocation shows.
    state.counters["allocations"] = double(countAllocations() - before);
}

void eventsHeard(benchmark::State& state) {
    Runner runner(logicOnly());
    stage().run(Scene::create());
    uint64_t heard = 0;
    for (int i = 0; i < 100; ++i) {
        Node* node = Node::create();
        stage().scene()->add(node);
        events().listen(
            kNews, [&heard] { ++heard; }, node);
    }
    // One send goes ahead of the count, so that anything set up on first use isn't charged to the
    // loop.
    events().send(kNews);
    const size_t before = countAllocations();
    for (auto _ : state) events().send(kNews);
    state.counters["allocations"] = double(countAllocations() - before);
    benchmark::DoNotOptimize(heard);
}

}   // namespace

BENCHMARK(treeVisit)->Unit(benchmark::kMicrosecond);
BENCHMARK(treeMoveParent)->Unit(benchmark::kMicrosecond);
BENCHMARK(actions)->Unit(benchmark::kMicrosecond);
BENCHMARK(actionsStart)->Unit(benchmark::kMicrosecond);
BENCHMARK(timers)->Unit(benchmark::kMicrosecond);
BENCHMARK(eventsUnheard);
BENCHMARK(eventsHeard)->Unit(benchmark::kMicrosecond);
