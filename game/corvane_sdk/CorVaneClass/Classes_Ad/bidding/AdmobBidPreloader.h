#pragma once

#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTypes.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/Timers.h"

namespace ad {

// Keeps one network's bidding on the Java side informed: every 40 s of the best prices in stock, and of the moments at
// which a new bid is likely to be wanted.
class AdmobBidPreloader : public engine::Singleton<AdmobBidPreloader> {
public:
    void startRequest();

    void notifyShow(AdShowType type);
    void notifyShowFailed(AdShowType type);
    void notifyVideoDontHasVideo();

    // What the Java side did with it, for analytics.
    void nativeOnGoogleBidRequest(int index, int sessionIndex, int bannerPoint, int interPoint, int videoPoint);
    void nativeOnGoogleBidResponse(int code, int elapsed, int resultsCount);

private:
    void _setRequestScheduler();
    void _request();

    int _requestCount = 0;   // since the start or the last interstitial
    Timers _timers;
};

}   // namespace ad
