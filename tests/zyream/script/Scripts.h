#pragma once

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/nodes/Scene.h"
#include "game/zyream/script/BTManger.h"
#include "game/zyream/script/NotifyDevelopmentDelegate.h"
#include "game/zyream/script/ScriptPort.h"
#include "game/zyream/script/VorbelZyrManager.h"
#include "game/zyream/script/ZyrBehaviacTree.h"
#include "tests/support/TempFolder.h"

#include <functional>
#include <gmock/gmock.h>
#include <map>
#include <sstream>
#include <string>
#include <vector>

// A scene on stage with scripts that tests write, and game code that notes down what they tell it.
//
// In a script, "say NAME WORD" is a notification without waiting, "ask NAME" one that waits for an answer; all other
// lines are steps of a tree file.
class ScriptTest : public testing::Test,
                   protected zyream::NotifyDevelopmentDelegate,
                   protected VorbelTreeDebugDelegate {
protected:
    ScriptTest() : runner({.graphics = false, .assets = folder.path(), .seed = 1}) {
        engine::files().addSearchPath(folder.path());   // sees files that are written later
        BTManger::getInstance()->startGame();
        engine::stage().run(engine::Scene::create());
        root = engine::Node::create();
        engine::stage().scene()->add(root);
        manager = newManager(root);
        manager->parseTreeMapAndStartUpdate();
        runner.step();
    }
    ~ScriptTest() override { engine::setLogSink({}); }

    engine::RefPtr<zyream::VorbelZyrManager> newManager(engine::Node* fileRoot) {
        const auto made = engine::RefPtr<zyream::VorbelZyrManager>::adopt(new zyream::VorbelZyrManager);
        made->setRootNode(fileRoot);
        made->setOwners({{"", made}});
        made->setNotifyDelegate(this);
        made->setDebugDelegate(this);
        return made;
    }

    // Names of its own, since trees are read only once in a process.
    std::string tree(const std::string& script) {
        static int count = 0;
        const std::string name = "scripts/" + std::to_string(++count);
        std::string text = "<tree agent=\"zyr::ZyrBehaviacTree\">\n";
        std::istringstream lines(script);
        for (std::string line; std::getline(lines, line);) text += step(line) + "\n";
        folder.write(name + ".xml", text + "</tree>");
        return name;
    }
    std::string run(const std::string& script) { return manager->runBehaviacTree(tree(script)); }

    // 0.016 seconds each, one update of the scripts.
    void frames(int count) {
        for (int i = 0; i < count; ++i) runner.step(0.016f);
    }

    TempFolder folder;
    engine::Runner runner;
    engine::RefPtr<engine::Node> root;
    engine::RefPtr<zyream::VorbelZyrManager> manager;

    std::string said;                                                     // names and words
    std::vector<std::string> errors;                                      // as the debugger sees them
    std::map<std::string, std::function<void()>> onSay;                   // what game code does at a notification
    engine::RefPtr<zyream::NotifyDevelopmentWaiter> asked;                // the last one that waits
    std::vector<engine::RefPtr<zyream::NotifyDevelopmentWaiter>> heard;   // all

private:
    static std::string step(const std::string& line) {
        std::istringstream words(line);
        std::string kind, name, word;
        words >> kind >> name >> word;
        const auto store = [](const char* variable, const std::string& value) {
            return "<call name=\"storageTemporaryVariablesString\" p0=\"" + std::string(variable) + "\" p1=\"" + value +
                   "\"/>";
        };
        if (kind == "say")
            return store("$name", name) + store("$word", word) +
                   R"(<call name="notifyDevelopmentWithParam" p1="$name" p2="$word"/>)";
        if (kind == "ask")
            return store("$name", name) +
                   R"(<call name="notifyDevelopmentWait" p1="$name"/><call name="getNotifyDevelopmentState"/>)";
        return line;
    }

    void onNotifyDevelopment(zyream::VorbelZyrManager*, zyream::NotifyDevelopmentWaiter* waiter,
                             const std::string& name, const std::string& param, bool isWait, engine::Node*) override {
        said += (said.empty() ? "" : " ") + name + param;
        heard.emplace_back(waiter);
        if (isWait) asked = waiter;
        if (const auto found = onSay.find(name); found != onSay.end()) found->second();
    }
    void onTreeRunStart(const std::string&) override {}
    void onTreeRunEnd(const std::string&, int, const std::map<std::string, std::string>&) override {}
    void onTreeStep(const std::string&, const std::string&) override {}
    void onTreeError(const std::string& json) override { errors.push_back(json); }
};
