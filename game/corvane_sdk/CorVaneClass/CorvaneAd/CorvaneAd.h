#pragma once

#include "engine/base/Json.h"
#include "engine/base/Life.h"

#include <string>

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
