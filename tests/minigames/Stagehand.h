#pragma once

#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/controls/Control.h"
#include "engine/files/Settings.h"
#include "engine/text/Label.h"
#include "game/start/Start.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"
#include "game/zyr_utils/tools/NodeTools.h"
#include "tests/support/ChangedAssets.h"

#include <gmock/gmock.h>

#include <optional>
#include <string>
#include <vector>

// The game's own scenes without pictures, over an empty map, and a finger that finds nodes by their script keys.
class Stagehand : public testing::Test {
protected:
    using Layer = zyrutils::ZUVorbelLayer;

    Stagehand() {
        engine::setLogSink([this](const std::string& line) { log.push_back(line); });
    }
    ~Stagehand() override {
        runner.reset();
        engine::setLogSink({});
    }

    // Also after a kill: what was saved is still there.
    void startEngine() {
        runner.reset();
        runner.emplace(engine::StartOptions{
            .graphics = false, .assets = assets ? assets->path() : ASSETS, .saves = saves->path(), .seed = 1});
        start::scenes();
        engine::stage().run(map = engine::Scene::create());
        runner->step();
        heard.clear();
    }
    // A new player, and the resources as they are shipped.
    void reinstall() {
        runner.reset();
        saves.emplace();
        assets.reset();
    }
    const ChangedAssets& changeAssets() { return assets ? *assets : assets.emplace(ASSETS); }

    void pass(float seconds) {
        for (int tenths = int(seconds * 10 + 0.5f); tenths > 0; --tenths) runner->step(0.1f);
    }

    // The scenes on stage that have such a key, from behind.
    static std::vector<Layer*> layersWith(const std::string& key) {
        std::vector<Layer*> layers;
        zyrutils::iterateNode(engine::stage().scene(), [&](engine::Node* node) {
            auto* layer = dynamic_cast<Layer*>(node);
            if (layer && nodeOf(layer, key)) layers.push_back(layer);
        });
        return layers;
    }
    static engine::Node* nodeOf(const Layer* layer, const std::string& key) {
        VorbelErrorInfo error;
        return layer->getVorbelZyrManager() ? layer->getVorbelZyrManager()->getNodeByKey(key, error) : nullptr;
    }
    static engine::Node* shown(const std::string& key) {   // or null
        for (const Layer* layer : layersWith(key))
            if (nodeOf(layer, key)->isShown()) return nodeOf(layer, key);
        return nullptr;
    }
    static std::string textOf(const std::string& key) {
        const auto* label = dynamic_cast<engine::Label*>(shown(key));
        return label ? label->getString() : "";
    }

    bool tap(const std::string& key) {
        const engine::Node* node = shown(key);
        if (node) runner->tap(node->toWorld(node->getContentSize().toVec() / 2));
        return node;
    }
    // As the script of the scene with that key would.
    static void notify(const std::string& key, const std::string& name, const std::string& value = "") {
        Layer* layer = layersWith(key).at(0);
        layer->onNotifyDevelopment(layer->getVorbelZyrManager(), nullptr, name, value, false, nullptr);
    }

    std::optional<ChangedAssets> assets;
    std::optional<TempFolder> saves{std::in_place};
    std::optional<engine::Runner> runner;
    engine::Scene* map = nullptr;   // the stage's
    std::vector<std::string> log;
    std::vector<std::string> heard;   // by the delegate
};
