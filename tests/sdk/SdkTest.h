#pragma once

#include "engine/app/Runner.h"
#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneDelegate.h"
#include "kits/java/JavaSide.h"
#include "tests/support/TempFolder.h"

#include <gmock/gmock.h>

#include <optional>
#include <string>

// One install of the game, which a test can start and kill as often as it likes.
class SdkTest : public testing::Test {
protected:
    static constexpr int64_t kDay = 86400;
    static constexpr int64_t kFirstStart = 20000 * kDay + 3600;

    // `app`: the text of app.txt.
    void start(const std::string& app = "", int64_t time = kFirstStart) {
        end();
        folder.write("assets/app.txt", app);
        engine::StartOptions options;
        options.graphics = false;
        options.assets = folder / "assets";
        options.saves = folder / "saves";
        options.language = "de-DE";
        options.seed = 7;
        runner.emplace(options);
        engine::clock().setNow(double(time));
        java.emplace(folder / "saves/java.settings", device);
    }
    // The SDK's objects end with the Runner and may still speak to the Java side then.
    void end() {
        runner.reset();
        java.reset();
    }
    void SetUp() override { folder.write("saves/keep", ""); }
    void TearDown() override { end(); }

    struct Delegate : CorvaneDelegate {
        void corvaneInterstitialAdCallback(std::string text) override { texts.push_back(text); }
        void corvaneInterstitialAdOpen() override {}
        void corvaneInterstitialAdClose() override {}
        std::vector<std::string> texts;
    };

    TempFolder folder;
    javaside::Device device;
    Delegate delegate;
    std::optional<engine::Runner> runner;
    std::optional<javaside::JavaSide> java;
};
