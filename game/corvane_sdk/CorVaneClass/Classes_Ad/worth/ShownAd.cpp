// How AdWorthUtils books an ad that has been shown, and whom it tells.

#include "engine/net/Http.h"
#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdBidderFactory.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthStatistic.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthUtils.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/CorvaneAdStatistics.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneAppConfig.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/CorvaneHosts.h"

#include <algorithm>

using engine::Json;

namespace ad {

namespace {

void _sendFacebookEncrptedCPMToZyrServer(const std::string& encryptedCpm) {
    const std::string host = corvanehosts::cpmLog();
    if (host.empty()) return;
    const Json report = Json::Object{{"cpm", encryptedCpm},
                                     {"local_time", engine::clock().seconds()},
                                     {"pkg", CorvanePlatform::getInstance()->getPackageName()},
                                     {"uuid", CorvaneFile::getInstance()->getRandomUUID()}};
    engine::http().send({host + "/favr.log", true, report.write(), {"Content-Type: application/json"}},
                        [](const engine::HttpResponse&) {});
}

void sendRevenueEvents(const std::string& adKey, AdType adType, float ecpm, const std::string& timing) {
    CorvaneAppConfig* app = CorvaneAppConfig::getInstance();
    CorvanePlatform* platform = CorvanePlatform::getInstance();
    if (app->isTestOpen("isSendGoogleAROTestFirebaseEvent")) {
        const AdIdInfo* unit = AdWorthStatistic::getInstance()->getAdIdInfo(adKey);
        platform->sendFirebaseOnAdShowEvent(unit ? unit->platform : "", getAdshowTypeString(adType), timing, ecpm);
    }
    if (app->isEventOpen("Facebook_IAA")) platform->sendFacebookIAAEvent(ecpm / 1000);
}

}   // namespace

void AdWorthUtils::hasDisplayPlacement(const std::string& adKey, AdType adType, const std::string& adPlatform) {
    const float ecpm = std::max(getEcpmForAdKey(adKey), 0.f);   // a price that was withdrawn is no debt
    AdWorthDataUtils::getInstance()->addUserTotalAdWorthForAdType(adKey, ecpm);

    const AdBidder* bidder = AdBidderFactory::getInstance()->getBidder(adKey);
    const std::string encryptedCpm = bidder && isAdTypeFacebookAd(adType) ? bidder->encryptCpm : "";
    if (!encryptedCpm.empty()) _sendFacebookEncrptedCPMToZyrServer(encryptedCpm);
    CorvaneAdStatistics::getInstance()->recordAdShow(adKey, bidder, ecpm);
    event::AdWorthEventDataUtils::getInstance()->showsSinceReport.addAdShowInfoInMins(adType, ecpm);

    const std::string timing = getAdShowTimingString(adKey);
    auto* analytics = zyrAnalytics::ZyrGoogleAnalytics::getInstance();
    analytics->onAdShow(adKey, ecpm, adType, adPlatform, timing, encryptedCpm);
    analytics->setPrice(ecpm);
    sendRevenueEvents(adKey, adType, ecpm, timing);
}

std::string AdWorthUtils::getAdShowTimingString(const std::string& adKey) {
    const AdShowType type = AdWorthStatistic::getInstance()->adInterstitialAdWorthType(adKey, false);
    const AdShowUtils* utils = AdUtils::shared()->utilsFor(type);
    return utils ? utils->getCurrentShowingPageName() : "Unknown";
}

}   // namespace ad
