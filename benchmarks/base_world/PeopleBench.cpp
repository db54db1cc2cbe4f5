// A long game's chain of tasks, and the five people on their way.

#include "benchmarks/FrameTimes.h"
#include "engine/files/Files.h"
#include "game/base_world/characters/Character.h"
#include "game/base_world/tasks/TaskSys.h"
#include "game/zyr_utils/floor/MapRhombusGrid.h"
#include "kits/java/JavaSide.h"
#include "tests/support/Screen.h"
#include "tests/support/TempFolder.h"
#include "tests/tasks/DrawnChain.h"

using namespace bworld;

namespace {

constexpr int kTasks = 1000;

// All in one day, which is the worst case: in one chain, or all open side by side.
void loadTasks(const TempFolder& folder, bool sideBySide) {
    // The day's own entry stays at the end of its text, so that more tasks can be hung on it. With
    // two tasks, a chain reads d v:t0; t0 v:s0 >t1; s0; t1 v:s1; s1, and side by side it is d v:t0
    // v:t1; t0 v:s0; s0; t1 v:s1; s1.
    std::string day = "p v:c; c v:d; d v:t0", tasks;
    for (int i = 0; i < kTasks; ++i) {
        const std::string id = std::to_string(i), next = "t" + std::to_string(i + 1);
        const bool isLast = i + 1 == kTasks;
        tasks += "; t" + id + " v:s" + id;
        if (!isLast && sideBySide) day += " v:" + next;
        if (!isLast && !sideBySide) tasks += " >" + next;
        tasks += "; s" + id;
    }
    TaskSys::getInstance()->parseFile(folder.write("chain.pb", drawnChain(day + tasks)), true);
}

void openOf1000Tasks(benchmark::State& state, bool sideBySide) {
    const TempFolder saves;
    const engine::Runner runner({.graphics = false, .saves = saves.path()});
    loadTasks(saves, sideBySide);
    // In the chain, each task with a successor is marked as finished, which leaves only t999 open.
    // Side by side, none is finished.
    for (const auto& [id, task] : TaskSys::getInstance()->getTaskItemMap())
        task->setNodeFinish(!sideBySide && !task->getNextNodes().empty());
    std::vector<TaskSubItem*> steps;
    for (auto _ : state) {
        // Clearing keeps the vector's capacity, so later rounds don't pay for its growth.
        steps.clear();
        TaskSys::getInstance()->getTriggeredSubTasks(steps);
    }
    state.counters["open"] = double(steps.size());
}
BENCHMARK_CAPTURE(openOf1000Tasks, lastOfAChain, false)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(openOf1000Tasks, sideBySide, true)->Unit(benchmark::kMillisecond);

// The frame in which a story ends, with its way to the disk.
void bookOneOf1000Tasks(benchmark::State& state) {
    const TempFolder saves;
    engine::Runner runner({.graphics = false, .saves = saves.path()});
    loadTasks(saves, false);
    timeFrames(state, [&] {
        std::vector<TaskSubItem*> steps;
        TaskSys::getInstance()->getTriggeredSubTasks(steps);
        // Booking the first open step lets the next frame find the next task of the chain. On an
        // empty list, at(0) throws instead of reading past the end.
        MultiLinkUtils::checkChainCompletion(steps.at(0));
        runner.step();
    });
}
// The number of iterations is fixed because each frame uses up one task of the chain.
BENCHMARK(bookOneOf1000Tasks)->Iterations(kTasks)->Unit(benchmark::kMillisecond);

void fivePeopleWalk(benchmark::State& state) {
    const TempFolder saves;
    const javaside::JavaSide java("");
    Screen screen({.assets = ASSETS, .saves = saves.path(), .paintWhenAsked = true});
    for (const std::string& folder : engine::files().list("")) {
        if (folder.ends_with('/')) engine::files().addSearchPath(folder);
    }
    const auto floor = engine::RefPtr<zyrutils::MapRhombusGrid>::adopt(new zyrutils::MapRhombusGrid);
    floor->initialize({700, 1200}, {100, 50}, true);

    // Each walk, to x 11 or back to x 1, starts the opposite one from its end callback, so the
    // people keep moving. The callback may run after this call has returned, so person, y and
    // right are copied, while walk is captured by reference and must live as long as frames run.
    std::function<void(Character*, float, bool)> walk = [&](Character* person, float y, bool right) {
        person->doPlot({"走", {{"坐标", cellToText({right ? 11.f : 1.f, y})}}},
                       [&, person, y, right](int, int) { walk(person, y, !right); });
    };
    float y = 0;
    for (const std::string name : {"mary", "jack", "kitty", "miller", "monica"}) {
        Character* person = Character::createWith(name, engine::files().text("character_" + name + ".json"));
        screen.scene->add(person);
        person->setMapRhombusGrid(floor);
        // y grows by 6 before it is used, so mary walks at y 6 and monica at y 30, and no two
        // share a line.
        person->doPlot({"闪现", {{"坐标", cellToText({1, y += 6})}, {"方位", "右"}}}, {});
        walk(person, y, true);
    }
    timeFrames(state, [&] { screen.runner.step(); });
}
BENCHMARK(fivePeopleWalk)->Iterations(3000)->Unit(benchmark::kMillisecond);

}   // namespace
