#pragma once

#include "engine/base/Ref.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTypes.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/Timers.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdListeners.h"

#include <cstdint>
#include <string>

namespace ad {

enum class AdFlowLogState;

// One ad unit of one network. The Java side loads and shows it; this half keeps its state and tells who waits for it.
//
// Networks may answer late, twice or never. Listeners can count on this all the same:
// - A load ends within 45 s. An answer after that still counts, and a loaded ad keeps for 20 minutes.
// - A full-screen ad that hasn't opened after 10 s has failed. One that has opened is closed exactly once, at the
//   latest when the game has run on for two minutes.
// - A show earns its money once, and only when somebody asked for it.
class AdAdapter : public engine::Ref {
public:
    // Makes the unit known to whoever delivers its ads.
    void init(AdType type, const std::string& key, const std::string& network);

    const char* getStateString() const;
    // Some networks are asked only when the player's country and their price in it are known.
    bool isCanLoad() const;
    virtual bool isReady();
    virtual bool isExpired();
    int getRequestTime() const;   // seconds since the last request; 0 before the first

    // A unit that is loading for somebody else fails at once.
    virtual void preload(AdPreloadListener* listener);
    void setUnavailable();   // its pool drops the ad

    virtual void show(AdIntersitialShowListener* listener);
    void showVideo(AdVideoShowListener* listener);

    // --- Banners only ---
    virtual void showBanner(AdBannerShowListener*) {}
    virtual void visibleShow() {}
    virtual void visibleHide() {}
    virtual void pauseBanner() {}
    virtual void resumeBanner() {}

    // --- What the network says ---
    void sdkCallbackOnAdStartLoading();
    virtual void sdkCallbackOnAdLoaded();
    virtual void sdkCallbackOnAdLoadError(bool isNoFill, const std::string& message);
    virtual void sdkCallbackChangeLoadedState2Failed();   // the loaded ad can't be shown any more
    void sdkCallbackOnSdkAdContinue();                    // no result yet: the time-out runs on
    virtual void sdkCallbackOnAdShow();
    virtual void sdkCallbackOnAdClicked();
    virtual void sdkCallbackOnAdClosed();
    void sdkCallbackOnAdVideoAdRewardGot();

    void logFlow(AdFlowLogState state) const;

    std::string adKey, adId;   // the same text: loads and shows go by the key, bids and reports by the id
    AdType adType = AdType_Unknown;
    std::string platform;      // the network's name
    int64_t requestTime = 0;   // seconds since 1970

protected:
    enum class State {
        Initing,
        Inited,
        Loading,
        LoadSuccessed,
        LoadFailed,
        Showing,
        Expired,
        Closed,
        Paused,
        Hide,
        Unavailable
    };

    void expectShow();
    bool bookShow();   // false when this show has been booked already

    State state = State::Initing;
    AdPreloadListener* preloadListener = nullptr;
    AdIntersitialShowListener* interstitialShowListener = nullptr;
    bool _isUnbooked = false;   // a show was asked for and hasn't been reported

private:
    enum class Show { none, asked, overdue, open };   // overdue: it counts as failed, and may still open

    void requestTimeOutCheckCallback();
    void failShow(const std::string& reason);
    void closeAfter(float seconds);

    int64_t loadedTime = 0;   // 0: never
    AdVideoShowListener* videoShowListener = nullptr;
    Show _show = Show::none;
    bool _isRewarded = false;
    Timers _timers;
};

}   // namespace ad
