// What each tap on a scripted button costs: a new run of a tree that was read before, up to its first wait.

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/files/Files.h"
#include "engine/nodes/Scene.h"
#include "game/zyream/script/BTManger.h"
#include "game/zyream/script/VorbelZyrManager.h"
#include "tests/support/TempFolder.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace zyream;

namespace {

// 30 steps, as in the larger trees of the game.
std::string script() {
    std::string text = "<tree agent=\"zyr::ZyrBehaviacTree\">";
    for (int i = 0; i < 7; ++i)
        text += R"(<call name="storageTemporaryVariablesString" p0="what" p1="开始游戏按钮点击了"/>
            <test var="getCoderString P-可否点击" Equal="是"/>
            <call name="nodeSetPos" p1="box" p2="x" p3="y"/>
            <call name="notifyDevelopment" p1="what"/>)";
    return text + R"(<call name="notifyDevelopmentWait" p1="what"/><call name="getNotifyDevelopmentState"/></tree>)";
}

void scriptStart(benchmark::State& state) {
    const TempFolder folder;
    folder.write("tap.xml", script());
    Runner runner({.graphics = false, .assets = folder.path()});
    BTManger::getInstance()->startGame();
    stage().run(Scene::create());
    Node* root = Node::create();
    stage().scene()->add(root);

    RefPtr<VorbelZyrManager> manager;
    const auto openScene = [&] {
        manager = RefPtr<VorbelZyrManager>::adopt(new VorbelZyrManager);
        manager->setRootNode(root);
        manager->setCoderDataVar("P-可否点击", "是");
        manager->onAssignZYRVorbelZyrManagerVorbelName(manager, "box", "box", root);
        runner.step();   // frees the runs of the scene before
    };
    openScene();
    int runs = 0;
    for (auto _ : state) {
        if (manager->runBehaviacTree("tap").empty()) return state.SkipWithError("the tree can't be read");
        if (++runs % 100) continue;
        state.PauseTiming();
        openScene();
        state.ResumeTiming();
    }
}
BENCHMARK(scriptStart)->Unit(benchmark::kMicrosecond);

}   // namespace
