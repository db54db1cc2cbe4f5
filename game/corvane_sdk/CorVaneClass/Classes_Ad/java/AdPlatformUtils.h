#pragma once

#include <string>

// What the mediation asks of the Java side's ad layer, which alone speaks to the networks. No call tells whether it
// worked: answers come later, if at all, through AdNatives.
namespace ad::AdPlatformUtils {

// --- Start ---
void initPlatformAdpters(int network, const std::string& appId);
void initPlatformAdpters(int network, const std::string& appId, const std::string& extra);
void preInit_vungle(const std::string& appId, const std::string& placement);
void init(const std::string& adId, const std::string& adKey, int adType);

// --- Loading and showing ---
void preload(const std::string& adKey);
void show(const std::string& adKey);   // a loaded ad of any kind, for the first time
void showWithAlpha(const std::string& adKey, float alpha);
void visibleShowBanner(const std::string& adKey);
void visibleHideBanner(const std::string& adKey);

// --- Bidding ---
void bidQueryPrice(const std::string& adId);
void bidNotifyWin(const std::string& adId, float secondPrice);
void bidNotifyLoss(const std::string& adId, float winningPrice);
void destructCallback(const std::string& adId);   // nobody waits for its answer any more
void notifyStartAdmobBidRequest(const std::string& json);
void notifyAddRequestTiming(int showType, int timing);
void notifyVideoNeedCheckBidIsExist(int timing);

// --- Ads that the game draws itself ---
std::string getNativeAdContent(const std::string& adKey);   // "" without one
void nativeAdShow(const std::string& adKey);
void nativeAdClicked(const std::string& adKey);
void nativeAdClosed(const std::string& adKey);
void nativeAdChoiceClicked(const std::string& adKey);

std::string getFacebookAdCacheDir();

// --- Consent ---
bool canRequestAd();
void requestConsentInfoUpdate();

}   // namespace ad::AdPlatformUtils
