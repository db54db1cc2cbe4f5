#pragma once

#include "engine/base/Ref.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTypes.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/Timers.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdCallbacks.h"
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
// - A show earns its money once, and only when somebody asked for it. Banners may refresh themselves: with them, each
//   report is a show.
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

    // Without a listener, here and below, the last one hears of it. A unit that is loading for somebody else fails at
    // once.
    virtual void preload(AdPreloadListener* listener = nullptr);
    void setUnavailable();   // its pool drops the ad

    // Tells of a load that takes longer than 10 s. Off, unless it is asked for after `preload`.
    void scheduleRequestDelayChecker();
    void unscheduleRequestDelayChecker();

    virtual void show(AdIntersitialShowListener* listener = nullptr);
    void showVideo(AdVideoShowListener* listener = nullptr);
    void showVideo(const std::function<void()>& reward, const std::function<void()>& close);

    // --- Banners only ---
    virtual void showBanner(AdBannerShowListener*) {}
    virtual void visibleShow() {}
    virtual void visibleHide() {}
    virtual void pauseBanner() {}
    virtual void resumeBanner() {}

    // --- Ads that the game draws itself: it reports what happens to them ---
    void nativeAdShow();
    void nativeAdClicked();
    void nativeAdClosed();
    void nativeAdChoiceClicked();
    void nativeAdRequestTimeout() { state = State::LoadFailed; }

    // --- For others who want to hear of this unit ---
    using Callback = AdCallbacks::Function;
    void registOnAdStartLoad(const std::string& key, const Callback& f) { _onStartLoad.add(key, f); }
    void registOnAdLoaded(const std::string& key, const Callback& f) { _onLoaded.add(key, f); }
    void registOnAdLoadFailed(const std::string& key, const Callback& f) { _onLoadFailed.add(key, f); }
    void registOnRequestTimeout(const std::string& key, const Callback& f) { _onTimeout.add(key, f); }
    void registOnRequestDelayed(const std::string& key, const Callback& f) { _onDelayed.add(key, f); }
    void unregistOnAdStartLoad(const std::string& key) { _onStartLoad.remove(key); }
    void unregistOnAdLoaded(const std::string& key) { _onLoaded.remove(key); }
    void unregistOnAdLoadFailed(const std::string& key) { _onLoadFailed.remove(key); }
    void unregistOnRequestTimeout(const std::string& key) { _onTimeout.remove(key); }
    void unregistOnRequestDelayed(const std::string& key) { _onDelayed.remove(key); }
    // One each.
    void registOnAdShow(const Callback& f) { _onShow = f; }
    void registOnAdClicked(const Callback& f) { _onClicked = f; }
    void registOnAdClosed(const Callback& f) { _onClosed = f; }   // also at a video's reward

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
        LoadingDelayed,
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

    State state = State::Initing;
    AdPreloadListener* preloadListener = nullptr;
    AdIntersitialShowListener* interstitialShowListener = nullptr;

private:
    enum class Show { none, asked, overdue, open };   // overdue: it counts as failed, and may still open

    void requestTimeOutCheckCallback();
    void requestDelayCheckCallback();
    void failShow(const std::string& reason);
    void closeAfter(float seconds);

    int64_t loadedTime = 0;   // 0: never
    AdVideoShowListener* videoShowListener = nullptr;
    AdVideoCallbacks _videoCallbacks;
    AdCallbacks _onStartLoad, _onLoaded, _onLoadFailed, _onTimeout, _onDelayed;
    Callback _onShow, _onClicked, _onClosed;
    Show _show = Show::none;
    bool _isUnbooked = false;   // a show was asked for and hasn't been reported
    bool _isRewarded = false;
    Timers _timers;
};

}   // namespace ad
