#include "host/Phone.h"

#include "engine/app/Runner.h"
#include "engine/files/Files.h"
#include "engine/schedule/Scheduler.h"
#include "engine/threads/Tasks.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthUtils.h"
#include "game/zyream/reader/LocalizationMgr.h"
#include "host/Machine.h"
#include "host/robot/Robot.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>

using engine::Json;
using robot::Robot;

namespace host {

namespace {

constexpr float kSecondsBetweenLooks = 3;                                   // at the network
constexpr char kAdvertisingId[] = "7e570000-0000-4000-8000-000000000001";   // of a player who is a test

bool isPlayed(const Options& options) {
    return options.robot.empty() && !options.headless;
}

// The name or file of the test ads' network, or "none".
std::string adsOf(const Options& options) {
    if (!options.ads.empty()) return options.ads;
    return isPlayed(options) ? "all" : "none";
}

// Grows with the newest resource. The home looks for pictures that were drawn anew only when the app was updated.
int versionOf(const std::string& assets) {
    using TenSeconds = std::chrono::duration<int, std::ratio<10>>;
    std::error_code error;
    auto newest = std::filesystem::file_time_type::min();
    for (const auto& file : std::filesystem::directory_iterator(assets, error))
        newest = std::max(newest, file.last_write_time(error));
    const auto time = std::chrono::file_clock::to_sys(newest).time_since_epoch();
    return std::max(1, std::chrono::duration_cast<TenSeconds>(time).count());
}

javaside::AdWords adWords() {
    zyream::LocalizationMgr texts;
    return {.title = texts.getString({.key = "ad_title"}),
            .duringVideo = texts.getString({.key = "ad_video"}),
            .duringBreak = texts.getString({.key = "ad_break"}),
            .close = texts.getString({.key = "ad_close"}),
            .banner = texts.getString({.key = "ad_banner"})};
}

}   // namespace

javaside::Device Phone::device(const Options& options) {
    javaside::Device device;
    if (isPlayed(options)) {
        device.appVersion = versionOf(options.assets);
        device.memory = machine::memory();
        device.country = machine::country();
        device.isOnline = machine::isOnline();
    }
    if (options.memory) device.memory = *options.memory;
    if (adsOf(options) != "none") device.advertisingId = kAdvertisingId;
    return device;
}

Phone::Phone(javaside::JavaSide& java, const Options& options) : _java(java), _options(options) {
    if (!isPlayed(options)) return;
    // The Java side outlives the Runner's jobs.
    engine::scheduler().every(this, "network", kSecondsBetweenLooks, [&java](float) {
        engine::tasks().add(engine::Queue::other, [&java] { java.setOnline(machine::isOnline()); });
    });
}

Phone::~Phone() {
    engine::scheduler().cancelAll(this);
}

bool Phone::startAds() {
    const std::string which = adsOf(_options);
    if (which == "none") return true;
    std::string file = "ad_network_" + which + ".json";
    if (!engine::files().exists(file)) file = std::filesystem::absolute(which);
    const Json description = Json::parse(engine::files().text(file), nullptr, Json::Dialect::comments);
    if (!description.isObject()) {
        std::fprintf(stderr, "%s describes no ad network\n", which.c_str());
        return false;
    }
    _ads.emplace(_java, javaside::AdNetwork{description});
    _ads->words = adWords();
    // No server tells where a desktop stands, and without a country ads have no prices.
    ad::AdWorthUtils::storeCountry(_java.device.country);
    return true;
}

void Phone::teach(Robot& robot) {
    robot.learn("online", [this](Robot&, const Robot::Words&) { _java.setOnline(true); });
    robot.learn("offline", [this](Robot&, const Robot::Words&) { _java.setOnline(false); });
    robot.learn("away", [](Robot&, const Robot::Words& words) {
        if (words.size() != 1) throw Robot::Failure{"for how many seconds?"};
        engine::Runner* runner = engine::Runner::current();
        runner->enterBackground();
        runner->step(float(engine::leadingNumber(words[0])));
        runner->enterForeground();
    });
}

}   // namespace host
