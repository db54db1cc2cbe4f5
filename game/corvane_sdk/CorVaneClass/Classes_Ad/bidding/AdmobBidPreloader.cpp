#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdmobBidPreloader.h"

#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/java/AdPlatformUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/AdPreloader.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneAppConfig.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

using engine::Json;
using zyrAnalytics::ZyrGoogleAnalytics;

namespace ad {

namespace {

// The Java side knows three moments for each show type, numbered through, and then the start.
enum class Moment { shown, showFailed, afterShow };
constexpr int kStart = 9;

constexpr int timingOf(AdShowType type, Moment moment) {
    return 3 * type + int(moment);
}

constexpr std::pair<AdShowType, const char*> kNames[] = {
    {ShowBanner, "banner"}, {ShowInterstitial, "inter"}, {ShowVideo, "rv"}};

void _sendRequestTiming(AdShowType type, int timing) {
    if (!AdConfig::canRequestAd()) return CorvaneTool::AdLog("用户未同意[GDPR]隐私政策,暂不可生成RequestTiming");
    CorvaneTool::AdLog("AdMobBid::[%s]触发Timing : %d", getAdshowTypeString(type).c_str(), timing);
    AdPlatformUtils::notifyAddRequestTiming(type, timing);
}

}   // namespace

void AdmobBidPreloader::startRequest() {
    if (!AdConfig::canRequestAd()) return CorvaneTool::AdLog("用户未同意[GDPR]隐私政策,暂不可加载广告");
    _setRequestScheduler();
    CorvaneTool::AdLog("AdMobBid::设置40S计时器");
    for (const auto& [type, name] : kNames) _sendRequestTiming(type, kStart);
    _timers.once("Admob_Bid_init", 10, [this] { _request(); });
}

void AdmobBidPreloader::notifyShow(AdShowType type) {
    _sendRequestTiming(type, timingOf(type, Moment::shown));
    if (type == ShowInterstitial) {
        _requestCount = 0;
        _request();
        _setRequestScheduler();
        CorvaneTool::AdLog("AdMobBid::[inter]重置40S计时器");
    }
    _timers.once("Zyr_AdmobBidShowScheduler_" + std::to_string(type), 25, [type] {
        CorvaneTool::AdLog("AdMobBid::[%s]25S计时器触发", getAdshowTypeString(type).c_str());
        _sendRequestTiming(type, timingOf(type, Moment::afterShow));
    });
}

void AdmobBidPreloader::notifyShowFailed(AdShowType type) {
    _sendRequestTiming(type, timingOf(type, Moment::showFailed));
}

void AdmobBidPreloader::notifyVideoDontHasVideo() {
    AdPlatformUtils::notifyVideoNeedCheckBidIsExist(timingOf(ShowVideo, Moment::showFailed));
}

void AdmobBidPreloader::nativeOnGoogleBidRequest(int index, int sessionIndex, int bannerPoint, int interPoint,
                                                 int videoPoint) {
    ZyrGoogleAnalytics::getInstance()->onGoogbigRequest({{"requet_index", index},
                                                         {"requet_session_idx", sessionIndex},
                                                         {"banner_point_index", bannerPoint},
                                                         {"inter_point_index", interPoint},
                                                         {"video_point_index", videoPoint}});
}

void AdmobBidPreloader::nativeOnGoogleBidResponse(int code, int elapsed, int resultsCount) {
    ZyrGoogleAnalytics::getInstance()->onGoogbigResponse(
        {{"code", code}, {"elapsed", elapsed}, {"results_count", resultsCount}});
}

void AdmobBidPreloader::_setRequestScheduler() {
    _timers.every("Zyr_AdmobBidRequestScheduler", 40, [this] {
        CorvaneTool::AdLog("AdMobBid::40S计时器触发");
        _request();
    });
}

void AdmobBidPreloader::_request() {
    if (!AdConfig::canRequestAd()) return;
    Json::Object request{{"project_id", CorvaneAppConfig::getInstance()->getFirebaseProjectId()},
                         {"timing_type", _requestCount++}};
    for (const auto& [type, name] : kNames) {
        const AdAuction::Offer best = AdPreloader::shared(type)->getNowMaxPriceAd();
        request[name + std::string("_price")] = double(best.price);
        request[name + std::string("_platform")] = best.network;
    }
    const std::string text = Json(std::move(request)).write();
    CorvaneTool::AdLog("AdMobBid::准备发送通信: %s", text.c_str());
    AdPlatformUtils::notifyStartAdmobBidRequest(text);
}

}   // namespace ad
