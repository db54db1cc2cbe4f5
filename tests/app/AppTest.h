#pragma once

#include "engine/app/Runner.h"
#include "kits/java/JavaSide.h"
#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <functional>
#include <optional>
#include <string>

// One install of the game, with the real resources unless a test brings its own.
class AppTest : public testing::Test {
protected:
    void SetUp() override {
        folder.write("saves/keep", "");
        start();
    }
    void TearDown() override { end(); }

    void start() {
        end();
        engine::StartOptions options;
        options.graphics = graphics;
        options.paintWhenAsked = true;
        options.width = width;
        options.height = height;
        options.assets = assets;
        options.saves = folder / saves;
        options.paintWhenAsked = true;
        options.seed = 7;
        java.emplace(folder / (saves + "/java.settings"), device);
        runner.emplace(options);
    }
    void end() {
        runner.reset();
        java.reset();
    }

    // In the game's own time, so that it takes the same way on a busy machine. False when the time is up.
    bool runUntil(const std::function<bool()>& f, float seconds = 20) {
        for (int frames = int(seconds * 60); !f(); --frames) {
            if (frames == 0) return false;
            runner->step();
        }
        return true;
    }

    // The process is gone without a chance to save anything more.
    void killAndRestart() {
        const std::string left = saves + "-left";
        std::filesystem::copy(folder / saves, folder / left, std::filesystem::copy_options::recursive);
        saves = left;
        start();
    }

    TempFolder folder;
    std::string saves = "saves", assets = ASSETS;
    javaside::Device device;
    bool graphics = false;
    int width = 680, height = 1200;
    std::optional<javaside::JavaSide> java;
    std::optional<engine::Runner> runner;
};
