#pragma once

#include "engine/base/Json.h"
#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTypes.h"

#include <map>
#include <string>

namespace zyrAnalytics {

// What ad an analytics event speaks of.
enum ANA_AD_TYPE { ANA_AD_BANNER = 1, ANA_AD_INTERSTITIAL = 2, ANA_AD_VIDEO = 3 };

// Builds the game's analytics events, gives each the fields that all have in common, and hands them to the Java side.
class ZyrGoogleAnalytics : public engine::Singleton<ZyrGoogleAnalytics> {
public:
    using Parameters = std::map<std::string, engine::Json>;

    ZyrGoogleAnalytics();

    // An event of the game's own: "ANA_kce_" + name.
    void onZyrANACustomEvent(const std::string& name, const Parameters& parameters);
    void onZyrANACustomEvent(const std::string& name, const std::map<std::string, std::string>& parameters);
    void onZyrAnalyticsEventNoParam(const std::string& name);
    void onZyrAnalyticsEventPurchase(const std::string& name, float value);

    // --- The session ---
    void onAppPause();
    void onAppResume();

    // --- Levels; `action` tells how one ended, as the table of level plays does ---
    void onLevelStart(int levelType, int level);
    void onLevelEnd(int levelType, int level, int action, int moves);

    // --- Ads ---
    void onAdShouldShow(ANA_AD_TYPE kind, const std::string& page, int level);
    void onAdShowFailed(ad::AdShowType showType, const std::string& reason);
    void onInternetOKShouldShowAd(const std::string& adId);
    void onAdShow(const std::string& adKey, float ecpm, int adType, const std::string& platform,
                  const std::string& timing, const std::string& fbEncryptedCpm);
    void onAdClicked(const std::string& adId);
    void setPrice(float ecpm) { _price = ecpm; }
    void onAdWorthCountryGot(const std::string& country);
    void onAdRequestEnd(const std::map<std::string, std::string>& parameters);
    void onGoogbigRequest(const Parameters& parameters);
    void onGoogbigResponse(const Parameters& parameters);
    void onFacebookBannerBid(int oldTime, int lastLevelTime);

private:
    void send(const std::string& event, int type, Parameters parameters);

    float _price = 0;
    int _index = 0;   // of the last event, over all runs
    int64_t _resumedAt = 0;
};

}   // namespace zyrAnalytics
