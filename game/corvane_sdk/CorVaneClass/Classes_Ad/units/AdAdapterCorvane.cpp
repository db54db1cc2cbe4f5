#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterCorvane.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/CorvaneAd/CorvaneAdController.h"

namespace ad {

void AdAdapterCorvane::preload(AdPreloadListener* listener) {
    preloadListener = listener;
    CorvaneAd* ads = placement();
    ready = ads && !ads->getValidAdResData().isNull();
    if (ready)
        sdkCallbackOnAdLoaded();
    else
        sdkCallbackOnAdLoadError(false, "Corvane No Fill");
}

void AdAdapterCorvane::show(AdIntersitialShowListener* listener) {
    interstitialShowListener = listener;
    ready = false;
    CorvaneAd* ads = placement();
    if (!ads) return listener->onIntersitialAdShowFailed("Corvane was set not to show");
    expectShow();
    _opener(ads, ads->getCurShowAdIndex(), this);
}

CorvaneAd* AdAdapterCorvane::placement() const {
    if (!_opener || !AdUtils::shared()->isCorvaneAdActivate()) return nullptr;
    return CorvaneAdController::getInstance()->getCorvaneInterstitialAd(adKey);
}

}   // namespace ad
