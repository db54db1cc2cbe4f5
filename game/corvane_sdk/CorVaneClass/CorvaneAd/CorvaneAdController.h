#pragma once

#include "engine/base/Json.h"
#include "engine/base/Life.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

// A place that advertises the makers' other games, with the list of ads that the gateway gave for it.
class CorvaneAd {
public:
    explicit CorvaneAd(std::string id) : _id(std::move(id)) {}
    virtual ~CorvaneAd() = default;

    const std::string& getAdId() const { return _id; }
    // Answered later; the last good list stays until then.
    void requestList(const std::string& deviceId);

    bool isHasAd() const;
    // The next ad that can be shown, in turn; null when there is none.
    engine::Json getValidAdResData();
    // Which one that was, for the layer that shows it; -1 before the first.
    int getCurShowAdIndex() const { return _index; }
    engine::Json getAdResData(int index) const;   // null when there is none
    engine::Json::List getValidAds() const;

private:
    void takeReply(const std::string& reply);
    const engine::Json::List& ads() const;

    engine::Life _life;   // a reply may come when the placement is gone
    std::string _id;
    mutable bool _isLoaded = false;
    mutable engine::Json::List _ads;
    int _index = -1;
};

class CorvaneInterstitialAd : public CorvaneAd {
public:
    using CorvaneAd::CorvaneAd;
};

// The full-screen house ads, by placement name.
class CorvaneAdController {
public:
    static CorvaneAdController* getInstance();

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
class CorvaneIconAdController : public CorvaneSingleAdController {
public:
    static CorvaneIconAdController* getInstance();
};

// The list after a game.
class CorvaneTableViewAdController : public CorvaneSingleAdController {
public:
    static CorvaneTableViewAdController* getInstance();
};
