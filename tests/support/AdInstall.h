/*
 * Runs the ad SDK against a simulated Java side, so that a test can play through several launches
 * of one install. A test fills in `files`, `network` and `country`, calls start(), lets time go by
 * with pass(), speaks for the network with say(), and reads with take() what the SDK asked of
 * Java. kill() ends a launch, while the folder with its saves and the device stay for the next
 * start().
 */
#pragma once

#include "engine/app/Runner.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/files/Files.h"
#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthUtils.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneDelegate.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"
#include "kits/java/JavaSide.h"
#include "kits/java/ads/AdLayer.h"
#include "tests/support/TempFolder.h"

#include <cmath>
#include <map>
#include <optional>
#include <string>
#include <vector>

// One install of the SDK with the desktop's ad network, which can be started and killed at will. It has the samples'
// files but for those in `files`. JSON may be written with ' for ".
class AdInstall {
public:
    // One hour into day 20000, so 23 hours are left before a test crosses into the next day.
    static constexpr int64_t kDay = 86400, kFirstStart = 20000 * kDay + 3600;

    // Replaces every single quote, so the texts themselves can't contain an apostrophe.
    static std::string quoted(const std::string& text) { return engine::replaceAll(text, "'", "\""); }
    static engine::Json json(const std::string& text) { return engine::Json::parse(quoted(text)); }

    // A configuration with these three sections; one that is left out has nothing.
    static std::string config(const std::string& banners, const std::string& interstitials = "",
                              const std::string& videos = "", const std::string& preloadType = "parallel") {
        // Even an empty section has its three keys, so the configuration keeps its shape.
        const auto section = [](const std::string& text) {
            return text.empty() ? "{'pools':{},'pools_load_strategy':{},'pages':{}}" : text;
        };
        return quoted(
            "{'ad':{'platform_ids':[{'p':0,'aid':'desktop'}],'global':{'showGap':0,'bci':50,'preload_type':'" +
            preloadType + "'},'banners':" + section(banners) + ",'interstitials':" + section(interstitials) +
            ",'videos':" + section(videos) + "}}");
    }

    ~AdInstall() { kill(); }

    // The order matters: files and saves come before the runner, the clock and the country before
    // init(), which therefore starts with the given time.
    void start(int64_t time = kFirstStart) {
        kill();
        complaints.clear();
        calls.clear();
        // Files are only added or overwritten. A name taken out of `files` keeps its text from an
        // earlier start.
        for (const auto& [name, text] : files) folder.write("changed/" + name, text);
        // An empty file is enough to have the saves folder exist before the Java side and the
        // runner use it.
        folder.write("saves/keep", "");
        java.emplace(folder / "saves/java.settings", device);
        java->store.setInt("Zyr_Ad_Static_forever", 2);
        // Set before the runner starts, so calls made during the start and init() are recorded
        // too.
        java->setWitness([this](const std::string& call) { calls.push_back(call); });
        // With a fixed seed the engine's random choices repeat from run to run.
        runner.emplace(engine::StartOptions{.graphics = false, .assets = ASSETS, .saves = folder / "saves", .seed = 7});
        engine::setLogSink([this](const std::string& line) {
            if (line.starts_with("ads: ")) complaints.push_back(line);
        });
        engine::files().addSearchPath(folder / "changed/", true);
        engine::clock().setNow(double(time));
        layer.emplace(*java, javaside::AdNetwork{json(network)});
        if (!country.empty()) ad::AdWorthUtils::storeCountry(country);
        CorvaneSdk::getInstance()->init(&game, 11, 11);
    }

    // Without a trip to the background.
    void kill() {
        // The layer was built on the Java side, so it goes first and `java` last. Resetting what
        // is empty does nothing, so kill() may come twice or before any start.
        layer.reset();
        runner.reset();
        java.reset();
        engine::setLogSink({});
    }

    // pass(1) makes four steps of 0.25 seconds. Less than half a frame rounds to no step at all.
    void pass(float seconds, float frame = 0.25f) {
        for (long frames = std::lround(seconds / frame); frames > 0; --frames) runner->step(frame);
    }

    // The network says so of a unit, now.
    static void say(javaside::adnative::Native native, const std::vector<engine::Value>& arguments) {
        engine::java::call(javaside::adnative::kClass, native.name, javaside::signature(native.signature), arguments);
    }

    // The calls since the last time that begin with one of these.
    std::vector<std::string> take(const std::vector<std::string>& beginnings) {
        std::vector<std::string> taken;
        // Empties the record, so calls that match nothing are gone as well. A call that fits two
        // of the beginnings is returned twice.
        for (const std::string& call : std::exchange(calls, {})) {
            for (const std::string& beginning : beginnings) {
                if (call.starts_with(beginning)) taken.push_back(engine::replaceAll(call, "\"", "'"));
            }
        }
        return taken;
    }

    // The pointers are followed without a check, so these three are meant for use after start().
    static ad::AdUtilsVideo& videos() { return *ad::AdUtils::shared()->adUtilsVideo; }
    static ad::AdUtilsInterstitial& interstitials() { return *ad::AdUtils::shared()->adUtilsInterstitial; }
    static ad::AdUtilsBanner& banner() { return *ad::AdUtils::shared()->adUtilsBanner; }

    // For the next start.
    std::map<std::string, std::string> files;
    // `network` is JSON and may use single quotes. An empty `country` stores none at the start.
    std::string network = "{}", country = "US";
    javaside::Device device;

    // init() gets a pointer to this, so it's a member that outlives each launch.
    struct Game : CorvaneDelegate {
        void corvaneInterstitialAdCallback(std::string) override {}
        void corvaneInterstitialAdOpen() override { isMuted = true; }
        void corvaneInterstitialAdClose() override { isMuted = false; }
        void bannerFirstShowCallback() override { ++firstBanners; }
        bool isMuted = false;
        int firstBanners = 0;
    } game;
    std::vector<std::string> calls, complaints;

    TempFolder folder;
    std::optional<javaside::JavaSide> java;
    std::optional<engine::Runner> runner;
    std::optional<javaside::AdLayer> layer;
};
