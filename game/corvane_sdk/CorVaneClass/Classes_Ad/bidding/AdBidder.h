#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdBiddable.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapter.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace ad {

enum class AdBidderState {
    INIT = 1,
    REQUETING_PRICE,
    PRICE_READY,
    AUCTION_WIN,
    AUCTION_LOSS,
    PRELOADING_AD,
    AD_READY,
    PRELOAD_ERROR,
    REQUEST_PRICE_ERROR,
    HANG_UP,   // nobody waits for the network any more, but a late answer is still taken
};

// An ad unit whose network names its price first and loads only after it has won the auction.
//
// Price and load have 15 s each. After that the pass goes on without the bidder, which hangs up for two minutes before
// it may be asked again.
class AdBidder : private AdPreloadListener,
                 private AdBannerShowListener,
                 private AdIntersitialShowListener,
                 private AdVideoShowListener {
public:
    explicit AdBidder(AdAdapter* unit) : adapter(unit) {}

    AdBidderState getState() const { return state; }
    const char* getStateString() const;
    AdShowType getAdShowType() const { return getAdShowTypeByAdType(adapter->adType); }
    const std::string& getPlatform() const { return adapter->platform; }

    // --- The price ---
    bool isCanRequestPrice() const;
    void requestPrice(std::function<void()> done);   // ignored unless it can
    void nativeCallbackOnPriceReady(float offer);
    void nativeCallbackOnPriceError();
    void nativeCallbackOnGotEncryptCPM(const std::string& text);
    int getRequestPriceTime() const;   // seconds since the last question
    void setStatisticPrice(float offer);
    float getConvertedPrice() const;   // of a banner: for 50 s on the screen

    // --- The auction, for a bidder whose price is ready ---
    void notifyWin(float secondPrice);
    void notifyLoss(const AdBiddable& winner);
    void preloadAd(AdPreloadListener* listener);

    // --- The ad ---
    bool isCanShow() const;
    void showAd(AdIntersitialShowListener* listener);
    void showVideo(AdVideoShowListener* listener);
    void showBanner(AdBannerShowListener* listener);

    AdAdapter* const adapter;          // the factory's
    float price = 0;                   // 0 unless it was accepted
    float lastPrice = 0;               // as the network named it
    float statisticPrice = 0;          // as reports name the last one: its ad may go on earning
    std::string encryptCpm;            // the price in the network's own cipher
    bool convertByLevelTime = false;   // a banner that comes with a level's start and stays for the level

private:
    void endPriceRequest(AdBidderState outcome);
    void onPriceTimeout();
    void hangUp(AdFlowLogState reason);
    void endLoad(AdBidderState outcome);
    void onPreloadTimeout();
    void logPriceRequestTime(bool succeeded) const;
    void sendLoadTime(bool succeeded) const;
    void sendTestEvent(const std::string& name, const AdBiddable& about) const;
    void spend();

    void onLoadSuccess(AdAdapter*) override { endLoad(AdBidderState::AD_READY); }
    void onLoadFail(AdAdapter*) override { endLoad(AdBidderState::PRELOAD_ERROR); }
    void onExpired(AdAdapter*) override { spend(); }

    // Passed on to whoever shows the ad.
    void onBannerAdShown(AdAdapter*) override;
    void onIntersitialAdShown(AdAdapter*) override;
    void onIntersitialAdShowFailed(const std::string& reason) override;
    void onIntersitialAdClosed(AdAdapter*) override;
    void onIntersitialAdClicked(AdAdapter*) override;
    void onVideoAdShown(AdAdapter*) override;
    void onVideoAdRewardGot(AdAdapter*) override;
    void onVideoAdRewardCanceled(AdAdapter*) override;
    void onVideoAdClosed(AdAdapter*) override;
    void onVideoAdClicked(AdAdapter*) override;

    AdBidderState state = AdBidderState::INIT;
    int64_t requestPriceTime = 0;
    std::function<void()> priceCallback;
    AdPreloadListener* preloadListener = nullptr;
    AdBannerShowListener* bannerShowListener = nullptr;
    AdIntersitialShowListener* interstitialShowListener = nullptr;
    AdVideoShowListener* videoShowListener = nullptr;
    Timers _timers;
};

using AdBidders = std::map<std::string, std::vector<AdBidder*>>;   // by network

}   // namespace ad
