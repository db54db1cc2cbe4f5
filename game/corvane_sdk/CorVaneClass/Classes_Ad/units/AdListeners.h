#pragma once

#include <functional>
#include <string>
#include <utility>

// Who hears what happens to an ad unit. Listeners are never owned: they live as long as the units.
namespace ad {

class AdAdapter;

class AdPreloadListener {
public:
    virtual ~AdPreloadListener() = default;
    virtual void onLoadSuccess(AdAdapter*) {}
    virtual void onLoadDelay(AdAdapter*) {}   // the load goes on
    virtual void onLoadTimeout(AdAdapter*) {}
    virtual void onLoadFail(AdAdapter*) {}
    virtual void onExpired(AdAdapter*) {}
    virtual void onAdBidderPreloadFinish() {}
};

class AdBannerShowListener {
public:
    virtual ~AdBannerShowListener() = default;
    virtual void onBannerAdShown(AdAdapter* adapter) = 0;
};

class AdIntersitialShowListener {
public:
    virtual ~AdIntersitialShowListener() = default;
    virtual void onIntersitialAdShown(AdAdapter* adapter) = 0;
    virtual void onIntersitialAdShowFailed(const std::string& reason) = 0;
    virtual void onIntersitialAdClosed(AdAdapter* adapter) = 0;
    virtual void onIntersitialAdClicked(AdAdapter* adapter) = 0;
};

class AdVideoShowListener {
public:
    virtual ~AdVideoShowListener() = default;
    virtual void onVideoAdShown(AdAdapter* adapter) = 0;
    virtual void onVideoAdRewardGot(AdAdapter* adapter) = 0;
    virtual void onVideoAdRewardCanceled(AdAdapter* adapter) = 0;   // it didn't open
    virtual void onVideoAdClosed(AdAdapter* adapter) = 0;
    virtual void onVideoAdClicked(AdAdapter* adapter) = 0;
};

// For who has no more to give than two functions. A show runs each once at most, and `close` in any case.
class AdVideoCallbacks : public AdVideoShowListener {
public:
    void onVideoAdShown(AdAdapter*) override {}
    void onVideoAdRewardGot(AdAdapter*) override { run(reward); }
    void onVideoAdRewardCanceled(AdAdapter*) override {
        reward = {};
        run(close);
    }
    void onVideoAdClosed(AdAdapter*) override { run(close); }
    void onVideoAdClicked(AdAdapter*) override {}

    std::function<void()> reward, close;

private:
    static void run(std::function<void()>& callback) {
        if (const auto f = std::exchange(callback, {})) f();
    }
};

}   // namespace ad
