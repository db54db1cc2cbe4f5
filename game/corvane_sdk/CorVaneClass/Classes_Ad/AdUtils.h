#pragma once

#include "engine/base/Ref.h"
#include "engine/base/RefPtr.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtilsBanner.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtilsInterstitial.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtilsVideo.h"

#include <string>

namespace ad {

// The one door to all ads: a banner, full-screen ads between levels, and videos that the player watches for a reward.
// While ads are switched off every show is over at once, and the game goes on.
class AdUtils : public engine::Ref {
public:
    static AdUtils* shared();
    AdUtils();

    // Asks for the start; it may come later, when the player has agreed.
    void init();
    bool isInited() const { return inited; }

    void onPause();
    void onResume();

    // The page whose ad shows when the player comes back to the game.
    void setOnResumePage(const std::string& page) { onResumePage = page; }

    // Whether an ad covers the game.
    void setAdShowing(bool showing) { adShowing = showing; }
    bool getAdShowing() const { return adShowing; }
    void setAdShowingVideo(bool showing) { adShowingVideo = showing; }
    bool getAdShowingVideo() const { return adShowingVideo; }

    void preloadAllAdWithPageCheckFalse();
    void remoteConfigUpdateCompleted();

    std::string onResumePage = "Before";
    engine::RefPtr<AdUtilsVideo> adUtilsVideo;
    engine::RefPtr<AdUtilsInterstitial> adUtilsInterstitial;
    engine::RefPtr<AdUtilsBanner> adUtilsBanner;

private:
    bool inited = false;
    bool adShowing = false, adShowingVideo = false;
};

}   // namespace ad
