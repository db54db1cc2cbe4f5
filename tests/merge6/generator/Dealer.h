#pragma once

#include "engine/app/Runner.h"
#include "engine/base/Log.h"
#include "engine/time/Random.h"
#include "game/merge6/Classes/merge6/config/GroupSettings.h"
#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"
#include "samples/compiler/Levels.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

// Deals levels from files of its own, without a board.
class Dealer : public testing::Test {
protected:
    void SetUp() override {
        engine::setLogSink([this](const std::string& line) { log.push_back(line); });
        runner = std::make_unique<engine::Runner>(
            engine::StartOptions{.graphics = false, .assets = assets.path(), .saves = saves.path(), .seed = 1});
        gen = merge6TilesGen::getInstance();
        config = merge6Config::getInstance();
    }
    void TearDown() override {
        runner.reset();
        engine::setLogSink({});
    }

    // All levels that the game ships; call it before the first deal.
    void packSamples() {
        const std::string source = PROJECT "/samples/sorting/levels.json";
        for (const auto& [name, text] : samples::compileLevels(samples::parseSource(samples::readFile(source), source)))
            assets.write(name, text);
        restart();
    }
    // What is packaged is known from the start of the engine.
    void restart() {
        runner.reset();
        SetUp();
    }

    void deal(int level, const std::string& file = "") {
        gen->cleanData();
        gen->initData(level, file);
    }

    // Shelves of the given types, and numbers by their name in level files.
    static std::string levelFile(const std::vector<int>& types, const std::map<std::string, int>& numbers) {
        engine::Json::List cells(60, 0), properties;
        for (const int type : types) cells.push_back(type + 1);
        for (const auto& [name, value] : numbers)
            properties.push_back(engine::Json::Object{{"name", name}, {"value", value}});
        const engine::Json layer = engine::Json::Object{{"data", cells}, {"properties", properties}};
        return engine::Json(engine::Json::Object{{"layers", engine::Json::List{layer}}}).write();
    }

    std::map<int, int> countGoods() const {
        std::map<int, int> goods;
        for (const auto& [layer, shelves] : gen->levelStackTilesMap)
            for (const auto& [index, slots] : shelves)
                for (const int group : slots)
                    if (group > 0) ++goods[group];
        return goods;
    }

    // What keeps a level from being lost before it begins. "" when all is well.
    std::string whatIsWrong(const std::set<int>& gone = {}) const {
        const std::map<int, int> goods = countGoods();
        for (int group = 1; group <= gen->levelMaxTilesType; ++group) {
            const int count = goods.contains(group) ? goods.at(group) : 0;
            if (count != (gone.contains(group) ? 0 : 3))
                return "group " + std::to_string(group) + " has " + std::to_string(count) + " goods";
            if (!gen->getTypeIdByGroup(group)) return "group " + std::to_string(group) + " has no picture";
        }
        if (!goods.empty() && goods.rbegin()->first > gen->levelMaxTilesType) return "there is a group too many";

        const auto hasGoods = [](const std::vector<int>& slots) {
            return std::ranges::any_of(slots, [](int group) { return group > 0; });
        };
        bool room = false;
        for (const auto& [index, front] : gen->levelStackTilesMap.at(1)) {
            room |= front.size() > 1 && std::ranges::any_of(front, [](int group) { return group < 1; });
            bool ended = false;
            for (const auto& [layer, shelves] : gen->levelStackTilesMap) {
                const bool goodsHere = hasGoods(shelves.at(index));
                if (goodsHere && ended) return "goods lie behind an empty layer of shelf " + std::to_string(index);
                if (goodsHere && layer > gen->levelMaxStack) return "goods lie behind the last layer";
                ended |= !goodsHere;
            }
        }
        return room ? "" : "the front is full";
    }

    TempFolder assets, saves;
    std::vector<std::string> log;
    std::unique_ptr<engine::Runner> runner;
    merge6TilesGen* gen = nullptr;
    merge6Config* config = nullptr;
};
