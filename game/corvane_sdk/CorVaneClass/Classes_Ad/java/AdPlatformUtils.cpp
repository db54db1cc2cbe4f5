#include "game/corvane_sdk/CorVaneClass/Classes_Ad/java/AdPlatformUtils.h"

#include "game/corvane_sdk/CorVaneClass/Tool/java/JavaCall.h"

namespace ad::AdPlatformUtils {

namespace {

template <class Result = void, class... Arguments> Result call(std::string_view method, const Arguments&... arguments) {
    return javacall::callClass<Result>(javaside::kAdLayer, method, arguments...);
}

}   // namespace

void initPlatformAdpters(int network, const std::string& appId) {
    call("initPlatformAdpters", network, appId);
}
void initPlatformAdpters(int network, const std::string& appId, const std::string& extra) {
    call("initPlatformAdpters", network, appId, extra);
}
void preInit_vungle(const std::string& appId, const std::string& placement) {
    call("preInit_vungle", appId, placement);
}
void init(const std::string& adId, const std::string& adKey, int adType) {
    call("init", adId, adKey, adType);
}

void preload(const std::string& adKey) {
    call("preload", adKey);
}
void show(const std::string& adKey) {
    call("show", adKey);
}
void showWithAlpha(const std::string& adKey, float alpha) {
    call("showWithAlpha", adKey, alpha);
}
void visibleShowBanner(const std::string& adKey) {
    call("showBanner", adKey);
}
void visibleHideBanner(const std::string& adKey) {
    call("hideBanner", adKey);
}

void bidQueryPrice(const std::string& adId) {
    call("bidQueryPrice", adId);
}
void bidNotifyWin(const std::string& adId, float secondPrice) {
    call("bidNotifyWin", adId, secondPrice);
}
void bidNotifyLoss(const std::string& adId, float winningPrice) {
    call("bidNotifyLoss", adId, winningPrice);
}
void destructCallback(const std::string& adId) {
    call("destructCallback", adId);
}
void notifyStartAdmobBidRequest(const std::string& json) {
    call("notifyStartAdmobBidRequest", json);
}
void notifyAddRequestTiming(int showType, int timing) {
    call("notifyAddRequestTiming", showType, timing);
}
void notifyVideoNeedCheckBidIsExist(int timing) {
    call("notifyVideoNeedCheckBidIsExist", timing);
}

std::string getNativeAdContent(const std::string& adKey) {
    return call<std::string>("getNativeAdContent", adKey);
}
void nativeAdShow(const std::string& adKey) {
    call("nativeAdShow", adKey);
}
void nativeAdClicked(const std::string& adKey) {
    call("nativeAdClicked", adKey);
}
void nativeAdClosed(const std::string& adKey) {
    call("nativeAdClosed", adKey);
}
void nativeAdChoiceClicked(const std::string& adKey) {
    call("nativeAdChoiceClicked", adKey);
}

std::string getFacebookAdCacheDir() {
    return call<std::string>("getFacebookAdCacheDir");
}

bool canRequestAd() {
    return call<bool>("nativeCanRequestAds");
}
void requestConsentInfoUpdate() {
    call("nativeRequestConsentInfoUpdate");
}

}   // namespace ad::AdPlatformUtils
