/*
 * Adapts the unit to banners, where a view can be up while the next picture loads. `bannerLoaded`
 * says whether a picture is waiting: load reports set or clear it and a reported show uses it up,
 * each before the base class does its part. Hiding, pausing and resuming change `state` and the
 * platform's view but leave the flag alone.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterBanner.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdFlowLogHandle.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/java/AdPlatformUtils.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

namespace ad {

bool AdAdapterBanner::isReady() {
    // Called for its effect: it clears `bannerLoaded` once the picture is 20 minutes old.
    isExpired();
    CorvaneTool::AdLog("AdAdapter[banner]::isReady [%s] : [%s]", adKey.c_str(), bannerLoaded ? "True" : "False");
    return state != State::Unavailable && isCanLoad() && bannerLoaded;
}

bool AdAdapterBanner::isExpired() {
    if (!AdAdapter::isExpired()) return false;
    bannerLoaded = false;
    return true;
}

void AdAdapterBanner::preload(AdPreloadListener* listener) {
    if (listener) return AdAdapter::preload(listener);
    // Neither the load timer nor `requestTime` is touched on this path.
    state = State::Loading;
    AdPlatformUtils::preload(adKey);
}

void AdAdapterBanner::showBanner(AdBannerShowListener* listener) {
    state = State::Showing;
    bannerShowListener = listener;
    AdPlatformUtils::show(adKey);
}

void AdAdapterBanner::visibleShow() {
    state = State::Showing;
    AdPlatformUtils::visibleShowBanner(adKey);
}

void AdAdapterBanner::visibleHide() {
    state = State::Hide;
    AdPlatformUtils::visibleHideBanner(adKey);
}

void AdAdapterBanner::pauseBanner() {
    state = State::Paused;
    logFlow(AdFlowLogState::paused);
    AdPlatformUtils::visibleHideBanner(adKey);
}

void AdAdapterBanner::resumeBanner() {
    logFlow(AdFlowLogState::shown);
    visibleShow();
}

void AdAdapterBanner::sdkCallbackOnAdLoaded() {
    // Set before the base class tells its listeners, who may ask `isReady` at once.
    bannerLoaded = true;
    AdAdapter::sdkCallbackOnAdLoaded();
}

void AdAdapterBanner::sdkCallbackOnAdLoadError(bool isNoFill, const std::string& message) {
    bannerLoaded = false;
    AdAdapter::sdkCallbackOnAdLoadError(isNoFill, message);
}

void AdAdapterBanner::sdkCallbackChangeLoadedState2Failed() {
    bannerLoaded = false;
    AdAdapter::sdkCallbackChangeLoadedState2Failed();
}

void AdAdapterBanner::sdkCallbackOnAdShow() {
    bannerLoaded = false;
    AdAdapter::sdkCallbackOnAdShow();
    if (bannerShowListener) bannerShowListener->onBannerAdShown(this);
}

}   // namespace ad
