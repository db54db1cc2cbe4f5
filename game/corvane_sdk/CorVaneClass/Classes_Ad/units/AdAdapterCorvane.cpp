/*
 * Answers a preload at once with ads that are on the device, and leaves the showing to the opener;
 * placement() decides for both whether house ads are on.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterCorvane.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/CorvaneAd/CorvaneAdController.h"

namespace ad {

bool AdAdapterCorvane::isHasAd() const {
    CorvaneAd* ads = placement();
    return ads && !ads->getValidAdResData().isNull();
}

void AdAdapterCorvane::preload(AdPreloadListener* listener) {
    preloadListener = listener;
    // The answer is kept, since asking again would turn to the next ad.
    ready = isHasAd();
    if (ready)
        sdkCallbackOnAdLoaded();
    else
        sdkCallbackOnAdLoadError(false, "Corvane No Fill");
}

void AdAdapterCorvane::show(AdIntersitialShowListener* listener) {
    interstitialShowListener = listener;
    // Cleared before the checks, so a failed show needs a new preload too.
    ready = false;
    CorvaneAd* ads = placement();
    if (!ads) {
        if (listener) listener->onIntersitialAdShowFailed("Corvane was set not to show");
        return;
    }
    expectShow();
    _opener(ads, ads->getCurShowAdIndex(), this);
}

CorvaneAd* AdAdapterCorvane::placement() const {
    if (!_opener || !AdUtils::shared()->isCorvaneAdActivate()) return nullptr;
    return CorvaneAdController::getInstance()->getCorvaneInterstitialAd(adKey);
}

}   // namespace ad
