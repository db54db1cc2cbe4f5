#pragma once

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/files/Settings.h"
#include "engine/nodes/Scene.h"
#include "game/merge6/Classes/merge6/board/merge6Board.h"
#include "game/merge6/Classes/merge6/config/SceneNames.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"
#include "game/merge6/Classes/merge6/scene/merge6Main.h"
#include "game/start/Start.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

#include <optional>

// Somebody who plays levels of the game's own resources, from a map that writes down what it hears.
class Player : public testing::Test, public merge6::Merge6GameDelegate {
protected:
    void SetUp() override { launch(); }
    void TearDown() override { runner.reset(); }

    void launch() {
        runner.emplace(engine::StartOptions{.graphics = false, .assets = assets, .saves = saves.path(), .seed = 1});
        start::scenes();
        engine::stage().run(map = engine::Scene::create());
        runner->step();
        game().setMerge6GameDelegate(this);
        game().bookWinOfLastRun();
    }
    // The process ends with the last frame that was shown.
    void kill() {
        runner.reset();
        launch();
    }

    static merge6::Merge6GameSystem& game() { return *merge6::Merge6GameSystem::getInstance(); }
    static merge6Main* level() { return dynamic_cast<merge6Main*>(getMainLayerPointer()); }

    // Until the shelves stand.
    merge6Main* openHomeLevel() {
        game().startMerge6Game();
        runner->run(0.5f);
        return level();
    }
    // As a button of the level's scene does it.
    static void tell(merge6Main* level, std::string_view name, const std::string& value = "") {
        level->onNotifyDevelopment({.notifyName = std::string(name), .notifyParam = value});
    }

    // --- What the map hears ---
    void mergeGameOnStart() override { heard.push_back("start"); }
    void mergeGameOnResurge() override { heard.push_back("resurge"); }
    void mergeGameOnEnd(const merge6::kMergeGameEndType&) override { heard.push_back("end"); }
    void mergeGameOnExit(merge6::LevelInfo info) override {
        heard.push_back("story " + std::to_string(info.type) + " step " + std::to_string(info.level));
    }
    int getPropNum(const std::string& name) override { return engine::settings().getInt(name); }
    void addPropNum(const std::string& name, const int& delta) override {
        engine::settings().setInt(name, getPropNum(name) + delta);
        heard.push_back(name + " +" + std::to_string(delta));
    }
    int getMaxLevel() override { return 0; }
    void setMaxLevel(const int& level) override { heard.push_back("next level " + std::to_string(level)); }

    std::string assets = ASSETS;
    TempFolder saves;
    std::optional<engine::Runner> runner;
    engine::Scene* map = nullptr;   // the stage's
    std::vector<std::string> heard;
};
