// AdConfig's gate: no ad is asked for before the player has agreed, where he must.

#include "engine/events/Events.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/java/AdPlatformUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthUtils.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/TextTools.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <algorithm>

namespace ad {

namespace {

constexpr std::string_view kCountriesThatAsk[] = {"GB", "FR", "DE", "IT", "NL", "BE", "LU", "DK", "IE", "GR",
                                                  "PT", "ES", "AT", "SE", "FI", "MT", "CY", "PL", "HU", "CZ",
                                                  "SK", "SI", "EE", "LV", "LT", "RO", "BG", "HR"};

void startIfAllowed() {
    if (AdConfig::canRequestAd() && !AdUtils::shared()->isInited()) AdUtils::shared()->init();
}

}   // namespace

void AdConfig::requestGDPRInfo() {
    AdPlatformUtils::requestConsentInfoUpdate();
    engine::events().listen(engine::Event<std::string>{"NetworkOnChange"}, [](const std::string& state) {
        if (string2Int(state) == 1 && !canRequestAd()) AdPlatformUtils::requestConsentInfoUpdate();
    });
}

void AdConfig::updateIsCanRequestAd(bool requestSucceeded, bool canRequest) {
    CorvaneTool::AdLog("AdConfig::AdMob:[GDPR]请求成功? State:%s", requestSucceeded ? "True" : "False");
    CorvaneTool::AdLog("AdConfig::AdMob:[GDPR]能否加载广告? State:%s", canRequest ? "True" : "False");
    state()._isCanRequest = canRequest;
    state()._isConsentAnswered = requestSucceeded;
    if (!requestSucceeded) {
        CorvaneTool::AdLog("AdConfig::AdMob:[GDPR]请求失败, 获取国家IP...");
        AdWorthUtils::getInstance()->getCountry([](const std::string& country) {
            CorvaneTool::AdLog("AdConfig::[GDPR]获取到国家IP:%s", country.c_str());
            if (current()._isConsentAnswered) return;   // meanwhile, and his own word holds
            if (country.empty() || isEUCountry(country)) return;
            CorvaneTool::AdLog("AdConfig::[GDPR]%s非欧盟国家, 跳过Admob的判断开始加载", country.c_str());
            state()._isCanRequest = true;
            startIfAllowed();
        });
    }
    if (!canRequestAd()) AdUtils::shared()->adUtilsBanner->onConsentWithdrawn();
    startIfAllowed();
}

bool AdConfig::isEUCountry(const std::string& code) {
    return std::ranges::find(kCountriesThatAsk, code) != std::end(kCountriesThatAsk);
}

}   // namespace ad
