#pragma once

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/files/Files.h"
#include "engine/nodes/Scene.h"
#include "game/building/BuildingSys.h"
#include "game/start/Start.h"
#include "kits/java/JavaSide.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

#include <optional>

// The home building with the real scene files, on an empty scene, in an app that only writes down what it is asked.
// A file in `saves` stands before the packaged one of its name.
class BuildingTest : public testing::Test, public building::BuildingDelegate {
protected:
    BuildingTest() { restart(); }

    void restart() {
        runner.reset();
        runner.emplace(engine::StartOptions{.graphics = false, .assets = ASSETS, .saves = saves.path()});
        engine::files().addSearchPath(saves.path(), true);
        start::scenes();
        engine::stage().run(scene = engine::Scene::create());
        home().init();
        home().setBuildingDelegate(this);
    }
    static building::BuildingSys& home() { return *building::BuildingSys::getInstance(); }

    // All nodes of a class on the scene, in drawing order.
    template <class T> std::vector<T*> all(engine::Node* below = nullptr) const {
        std::vector<T*> found;
        for (engine::Node* child : (below ? below : scene)->getChildren()) {
            if (T* match = dynamic_cast<T*>(child)) found.push_back(match);
            for (T* match : all<T>(child)) found.push_back(match);
        }
        return found;
    }

    engine::Node* getTopRootNode() override { return scene; }
    bool canOfferLooks() override { return true; }
    void showDownloadBtn() override {}
    void hideDownloadBtn() override {}
    void updateBtnTaskTip() override {}
    std::string getMultiLanguage(std::string key) override { return "«" + key + "»"; }
    void costPropertyNum(std::string, std::string amount) override { asked.push_back("pay " + amount); }
    void popupNoPropertyLayer4StartTask(std::string) override { asked.push_back("too dear"); }
    void playCostPropertyAnim4StartTask(const engine::Vec2&, std::string, std::string,
                                        std::function<void()> done) override {
        starHasLanded = done;
    }
    void popupExecUnallowedTaskTips() override { asked.push_back("not yet"); }
    engine::Vec2 getMapInitOffset() override { return {}; }
    void taskFinished(const std::string& task, const bool& succeeded) override {
        asked.push_back(task + (succeeded ? " done" : " failed"));
        if (onTaskFinished) onTaskFinished();
    }

    TempFolder saves;
    javaside::JavaSide java{saves / "java.settings"};
    std::optional<engine::Runner> runner;
    engine::Scene* scene = nullptr;
    std::vector<std::string> asked;
    std::function<void()> starHasLanded, onTaskFinished;
};
