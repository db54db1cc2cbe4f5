#pragma once

#include "engine/base/RefPtr.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdUtilsBanner.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdUtilsInterstitial.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdUtilsVideo.h"

#include <array>
#include <functional>
#include <string>

namespace ad {

// In which order pools load and bidders are asked, see PreloaderVariants.h.
enum class AdPreloaderType { serial, parallel, parallelAndAuctionByAdmob };

// The one door to all ads: a banner, full-screen ads between levels, and videos that the player watches for a reward.
// It starts the mediation when the player has agreed, and greets him with an ad when he comes back to the game.
// As long as it hasn't started, every show is over at once and the game goes on.
class AdUtils : public engine::Ref {
public:
    static AdUtils* shared();
    AdUtils();

    // Asks for the start. It comes later without consent, and at a first launch with dynamic prices, which waits up to
    // ten seconds for the remote configuration.
    void init();
    void remoteConfigUpdateCompleted();
    bool isInited() const { return inited; }

    void onPause();
    void onEnterBackground() { onPause(); }
    void onResume();
    void onEnterForeground();   // still knows then who sent the player away

    // The page whose ad shows when the player comes back to the game, or a function that runs in its place.
    void setOnResumePage(const std::string& page) { onResumePage = page; }
    void setCustomOnResume(std::function<void(std::string& page)> f) { customOnResume = std::move(f); }

    // Whether an ad covers the game, as statistics see it: a level's start and a return from the background clear
    // both. Who waits for an ad asks its utility's `isShowing`.
    void setAdShowing(bool showing) { adShowing = showing; }
    bool getAdShowing() const { return adShowing; }
    void setAdShowingVideo(bool showing);
    bool getAdShowingVideo() const { return adShowingVideo; }

    // Whether house ads may show at all, and whether pages that are read from now on may use them.
    void setCorvaneAdActivate(bool on) { corvaneAdActivate = on; }
    bool isCorvaneAdActivate() const { return corvaneAdActivate; }
    void setInterstitialAdActivate(bool on) { interstitialAdActivate = on; }
    bool isInterstitialAdActivate() const { return interstitialAdActivate; }

    // Keeps ads in stock while the player is still below the levels at which they show.
    void preloadAllAdWithPageCheckFalse();
    void reloadModel();

    AdPreloaderType getAdPreloaderType() const { return adPreloaderType; }
    AdShowUtils* utilsFor(AdShowType type) const;   // null for an unknown type

    std::string onResumePage = "Before";
    engine::RefPtr<AdUtilsVideo> adUtilsVideo;
    engine::RefPtr<AdUtilsInterstitial> adUtilsInterstitial;
    engine::RefPtr<AdUtilsBanner> adUtilsBanner;

    // Of the configuration; times in seconds.
    int showGap = 5;   // between two interstitials, unless a page has its own
    int bannerChangeInterval = 50;
    int requestTimeOut = 45;
    std::string configVersion;

private:
    void initAdUitls();
    void _delayInit();
    void _readGlobalConfig(const engine::Json& global);
    void showOnResume();
    std::array<AdShowUtils*, 3> all() const;   // by show type

    AdPreloaderType adPreloaderType = AdPreloaderType::parallel;
    std::function<void(std::string& page)> customOnResume;
    bool inited = false;
    bool adShowing = false, adShowingVideo = false;
    bool corvaneAdActivate = true, interstitialAdActivate = true;
    Timers _timers;
};

}   // namespace ad
