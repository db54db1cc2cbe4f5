#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdFullScreenUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdListeners.h"

#include <set>

namespace ad {

struct AdBiddable;

// Full-screen ads between levels. A page names the place in the game.
class AdUtilsInterstitial : public AdFullScreenUtils, private AdIntersitialShowListener {
public:
    AdUtilsInterstitial() : AdFullScreenUtils(ShowInterstitial) {}

    bool isReady(const std::string& page);

    // `closed` runs exactly once: at once when nothing can be shown, else when the interstitial on screen is gone.
    void show(const std::string& page, const Callback& closed);

    void disableAdPage(const std::string& page) { _disabledPages.insert(page); }   // for the rest of the run

private:
    bool _isAdPageDisabled(const std::string& page) const;
    void _showInterstitial(const AdBiddable& candidate);
    void answer();

    void onIntersitialAdShown(AdAdapter* adapter) override;
    void onIntersitialAdShowFailed(const std::string& reason) override;
    void onIntersitialAdClosed(AdAdapter* adapter) override;
    void onIntersitialAdClicked(AdAdapter* adapter) override;

    std::vector<Callback> _waiting;
    std::set<std::string> _disabledPages;
};

}   // namespace ad
