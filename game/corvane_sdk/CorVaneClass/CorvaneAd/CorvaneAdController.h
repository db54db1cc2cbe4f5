#pragma once

#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/CorvaneAd/CorvaneAd.h"

#include <map>
#include <memory>
#include <string>

// The full-screen house ads, by placement name.
class CorvaneAdController : public engine::Singleton<CorvaneAdController> {
public:
    void addAdInit(const std::string& name, const std::string& adId);
    CorvaneInterstitialAd* getCorvaneInterstitialAd(const std::string& name);   // null when there is none
    bool isHasAd(const std::string& name);

    // The Java side has found a device id.
    void firstRequestAdMap(const std::string& deviceId);

private:
    std::map<std::string, std::unique_ptr<CorvaneInterstitialAd>> _placements;
};

// What the two controllers with a single placement share.
class CorvaneSingleAdController {
public:
    void init(const std::string& id);
    void firstRequestAd(const std::string& deviceId);
    CorvaneAd* getAd() { return _ad.get(); }   // null before init

private:
    std::unique_ptr<CorvaneAd> _ad;
};

// The icon on the map.
class CorvaneIconAdController : public CorvaneSingleAdController, public engine::Singleton<CorvaneIconAdController> {};

// The list after a game.
class CorvaneTableViewAdController : public CorvaneSingleAdController,
                                     public engine::Singleton<CorvaneTableViewAdController> {};
