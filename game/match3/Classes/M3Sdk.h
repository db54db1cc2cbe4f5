#pragma once

#include "engine/base/Json.h"
#include "engine/base/Single.h"

#include <functional>
#include <map>
#include <string>

// Match-3's only door to ads and reports. Each way through it is a function, so that a test can stand behind it.
struct M3Sdk : engine::Singleton<M3Sdk> {
    using Done = std::function<void()>;
    using Parameters = std::map<std::string, engine::Json>;
    enum class Report { start, finish, fail, quit, replay };

    static constexpr char kContinueVideo[] = "Video1";

    M3Sdk();

    std::function<bool(const std::string& page)> hasVideo;
    // One of the two runs; none while another ad shows.
    std::function<void(const std::string& page, const Done& rewarded, const Done& closed)> showVideo;
    std::function<bool(const std::string& page)> isInterstitialReady;
    // `closed` runs exactly once, maybe inside the call.
    std::function<void(const std::string& page, const Done& closed)> showInterstitial;

    std::function<void(Report what)> reportLevel;   // of the level that runs
    std::function<void(const std::string& name, const Parameters& parameters)> sendEvent;

    // After a level, from the sixth on: the first three are of one kind, later ones of another.
    void showGameOverAd();
};
