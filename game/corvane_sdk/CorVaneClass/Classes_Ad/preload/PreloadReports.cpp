// What AdPreloader tells analytics about its passes.

#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdFlowLogHandle.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/StrategyConfigUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/AdPreloader.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/AdTexts.h"

#include <utility>

using zyrAnalytics::ZyrGoogleAnalytics;

namespace ad {

namespace {

// Lengths are in bytes of text. With three infos of 40 bytes, the first two and their commas make
// 82; the third would bring that to 122, more than 100, so it opens the next parameter.
constexpr size_t kChunkLength = 100, kReportedAds = 10;

}   // namespace

// Underscores join the numbers, as in 41_3_7. The flow, request start and request time events
// carry the same text, which lets them be matched.
std::string AdPreloader::getOtherIdx() const {
    return formatted("%d_%d_%d", _preloadIndex, _preloadsSinceLaunch, StrategyConfigUtils::getInstance()->_sessionNum);
}

void AdPreloader::sendFlow(const char* event, bool clear) const {
    ZyrGoogleAnalytics::Parameters parameters{{"other_idx", getOtherIdx()}, {"ad_format", _name}};
    // Has to come before the event is sent: the return value is not used, so what the log knows
    // can reach the event only through the parameters.
    AdFlowLogHandle::share(_showType)->getAdFlowInfo(parameters, clear);
    ZyrGoogleAnalytics::getInstance()->onZyrANACustomEvent(event, parameters);
}

void AdPreloader::sendRequestStart() const {
    ZyrGoogleAnalytics::Parameters parameters{{"other_idx", getOtherIdx()}, {"ad_format", _name}};
    std::string chunk;
    int count = 0;
    // Moves the text out and leaves the chunk empty for the next one. The count goes up with each
    // call, so the names run loaded_ad_0, loaded_ad_1 and so on.
    const auto emit = [&] { parameters["loaded_ad_" + std::to_string(count++)] = std::exchange(chunk, {}); };
    for (const std::string& info : _auction.getCurrentLoadedAdInfo()) {
        if (chunk.size() + info.size() > kChunkLength) emit();
        chunk += info + ',';
    }
    if (!chunk.empty()) emit();
    ZyrGoogleAnalytics::getInstance()->onZyrANACustomEvent("Ad_Request_Start", parameters);
}

// Sends three events: the end of the request, the pools' times, and what the pools now hold. The
// entries set here replace those of the same name from the log.
void AdPreloader::sendPassReport() const {
    AdFlowLogHandle* log = AdFlowLogHandle::share(_showType);
    AdFlowLogHandle::Texts parameters = log->getAdRequestInfos();
    parameters["pos"] = _name;
    parameters["req_idx"] = std::to_string(_preloadIndex);
    parameters["model_ver"] = std::to_string(StrategyConfigUtils::getInstance()->getModelCurVersion());
    parameters["admob_type"] = AdConfig::current()._mediation;
    ZyrGoogleAnalytics::getInstance()->onAdRequestEnd(parameters);
    _sendRequestTime(log->getPoolRequestTimeInfo(), _poolStartTime);
    _sendCurrentPoolInfo();
}

void AdPreloader::sendPriceRequestTime() const {
    // Without bidders no price was asked for, so there is no time to report.
    if (_bidders.empty()) return;
    _sendRequestTime(AdFlowLogHandle::share(_showType)->getRequestPriceRequestTimeInfo(), _priceStartTime);
}

// Takes the times by value, because it adds its own entries to them before sending.
void AdPreloader::_sendRequestTime(AdFlowLogHandle::Texts times, int64_t start) const {
    times["time_req_start"] = std::to_string(start);
    times["adShowType"] = _name;
    times["other_idx"] = getOtherIdx();
    ZyrGoogleAnalytics::getInstance()->onZyrANACustomEvent("RequestTime", times);
}

// Looks at the pools only, not at what bidders have loaded. Of 14 ready ads the ten dearest go
// out, as ad_info_0 to ad_info_9; with none ready the event carries only its position.
void AdPreloader::_sendCurrentPoolInfo() const {
    std::vector<AdBiddable> ready;
    for (const auto& [network, pool] : _pools) AdAuction::addReadyAds(pool, ready);
    AdAuction::sortPrice(ready);
    AdFlowLogHandle::Texts parameters{{"pos", _name}};
    for (size_t i = 0; i < std::min(ready.size(), kReportedAds); ++i) {
        const AdAdapter* unit = ready[i].adapter;
        parameters["ad_info_" + std::to_string(i)] =
            formatted("%d;%s;%0.2f", int(unit->adType), unit->adKey.c_str(), double(ready[i].getStatisticPrice()));
    }
    ZyrGoogleAnalytics::getInstance()->onZyrANACustomEvent("CurrentAdPoolInfo", parameters);
}

}   // namespace ad
