#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"

#include "engine/files/Settings.h"
#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdFlowLogHandle.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/StrategyConfigUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/AdPreloader.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"

using engine::Json;

namespace zyrAnalytics {

namespace {

constexpr std::string_view kIndex = "ana_log_index", kCountry = "ana20201231_k2cou";
constexpr int kCustomEvent = 31, kPlainEvent = 94;
constexpr std::string_view kRecentShows = "ANA_kZyrGeneralEvent_5Mins_Ad_Shows";

ZyrGoogleAnalytics::Parameters fromTexts(const std::map<std::string, std::string>& texts) {
    return {texts.begin(), texts.end()};
}

// Adds which pass has brought the ads of this kind, and what has happened to them since the last such event.
ZyrGoogleAnalytics::Parameters withFlow(ad::AdShowType showType, ZyrGoogleAnalytics::Parameters parameters) {
    if (const ad::AdPreloader* preloader = ad::AdPreloader::shared(showType))
        parameters["other_idx"] = preloader->getOtherIdx();
    ad::AdFlowLogHandle::share(showType)->getAdFlowInfo(parameters, true);
    return parameters;
}

}   // namespace

ZyrGoogleAnalytics::ZyrGoogleAnalytics() :
    _index(engine::settings().getInt(kIndex)), _resumedAt(engine::clock().seconds()) {
    CorvanePlatform::getInstance()->SetGoogleAnalyticsUserID(CorvaneFile::getInstance()->getRandomUUID());
}

void ZyrGoogleAnalytics::send(const std::string& event, int type, Parameters parameters) {
    engine::settings().setInt(kIndex, ++_index);
    parameters["event_type_int"] = type;
    parameters["log_index"] = _index;
    parameters["user_group"] = CorvaneSdk::getInstance()->_userGroup;
    parameters["mediation"] = ad::AdConfig::current()._mediation;
    parameters["ad_strategy"] = ad::AdConfig::current()._nowAdStrategyStr;
    CorvanePlatform::getInstance()->SendGoogleAnalyticsEventLog(event, Json(parameters).write());
}

void ZyrGoogleAnalytics::onZyrANACustomEvent(const std::string& name, const Parameters& parameters) {
    Parameters all;
    for (const auto& [key, value] : parameters) all["zyrctm_" + key] = value;
    all["zyrctm_event_name"] = name;
    all["zyrctm_firstver"] = CorvaneFile::getInstance()->getFirstVersionCode();
    send("ANA_kce_" + name, kCustomEvent, std::move(all));
}

void ZyrGoogleAnalytics::onZyrANACustomEvent(const std::string& name,
                                             const std::map<std::string, std::string>& parameters) {
    onZyrANACustomEvent(name, fromTexts(parameters));
}

void ZyrGoogleAnalytics::onZyrAnalyticsEventNoParam(const std::string& name) {
    if (name != kRecentShows) return send(name, kPlainEvent, {});
    send(name, kPlainEvent,
         fromTexts(ad::event::AdWorthEventDataUtils::getInstance()->showsSinceReport.getAdShowInfoInMins()));
}

void ZyrGoogleAnalytics::onZyrAnalyticsEventPurchase(const std::string& name, float value) {
    send(name, kPlainEvent, {{"zyr_ad_purchase", double(value)}, {"currency", "USD"}, {"value", double(value)}});
}

void ZyrGoogleAnalytics::onAppPause() {
    const int64_t now = engine::clock().seconds();
    onZyrANACustomEvent("AppPause", Parameters{{"session_time", now - _resumedAt}});
    _resumedAt = now;
}

void ZyrGoogleAnalytics::onAppResume() {
    _resumedAt = engine::clock().seconds();
    onZyrANACustomEvent("AppResume", Parameters());
}

void ZyrGoogleAnalytics::onLevelStart(int levelType, int level) {
    onZyrANACustomEvent("LevelStart", Parameters{{"level_type", levelType}, {"level", level}});
}

void ZyrGoogleAnalytics::onLevelEnd(int levelType, int level, int action, int moves) {
    onZyrANACustomEvent("LevelEnd",
                        Parameters{{"level_type", levelType}, {"level", level}, {"action", action}, {"moves", moves}});
}

void ZyrGoogleAnalytics::onAdShouldShow(ANA_AD_TYPE kind, const std::string& page, int level) {
    onZyrANACustomEvent("AdShouldShow", Parameters{{"ad_type", int(kind)}, {"timing", page}, {"level", level}});
}

void ZyrGoogleAnalytics::onAdShowFailed(ad::AdShowType showType, const std::string& reason) {
    const Parameters failure{{"ad_show_type", ad::getAdshowTypeString(showType)},
                             {"fail_type", reason},
                             {"session_changed", ad::StrategyConfigUtils::getInstance()->_isNewSession}};
    onZyrANACustomEvent("AdShowFail", withFlow(showType, failure));
}

void ZyrGoogleAnalytics::onInternetOKShouldShowAd(const std::string& adId) {
    onZyrANACustomEvent("InternetOKShouldShowAd", Parameters{{"ad_id", adId}});
}

void ZyrGoogleAnalytics::onAdShow(const std::string& adKey, float ecpm, int adType, const std::string& platform,
                                  const std::string& timing, const std::string& fbEncryptedCpm) {
    const Parameters show{
        {"ad_id", adKey},          {"ecpm", double(ecpm)}, {"price", double(_price)},           {"ad_type", adType},
        {"ad_platform", platform}, {"timing", timing},     {"fb_encrypted_cpm", fbEncryptedCpm}};
    onZyrANACustomEvent("AdShow", withFlow(ad::getAdShowTypeByAdType(ad::AdType(adType)), show));
}

void ZyrGoogleAnalytics::onAdClicked(const std::string& adId) {
    onZyrANACustomEvent("AdClicked", Parameters{{"ad_id", adId}});
}

void ZyrGoogleAnalytics::onAdWorthCountryGot(const std::string& country) {
    engine::settings().setText(kCountry, country);
    onZyrANACustomEvent("AdWorthCountry", Parameters{{"country", country}});
}

void ZyrGoogleAnalytics::onAdRequestEnd(const std::map<std::string, std::string>& parameters) {
    Parameters all = fromTexts(parameters);
    all["country"] = engine::settings().getText(kCountry);
    onZyrANACustomEvent("AdRequestEnd", all);
}

void ZyrGoogleAnalytics::onGoogbigRequest(const Parameters& parameters) {
    onZyrANACustomEvent("GoogbigRequest", parameters);
}

void ZyrGoogleAnalytics::onGoogbigResponse(const Parameters& parameters) {
    onZyrANACustomEvent("GoogbigResponse", parameters);
}

void ZyrGoogleAnalytics::onFacebookBannerBid(int oldTime, int lastLevelTime) {
    onZyrANACustomEvent("FacebookBannerBid", Parameters{{"old_time", oldTime}, {"last_lvl_time", lastLevelTime}});
}

}   // namespace zyrAnalytics
