#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdFlowLogHandle.h"

#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdBiddable.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/AdTexts.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapter.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthStatistic.h"

#include <algorithm>
#include <array>
#include <utility>

namespace ad {

namespace {

constexpr size_t kChunkLength = 100;
constexpr size_t kKeptEntries = 500;   // more than the reported chunks can hold

int _getAdShowWeight(const std::string& adKey) {
    return AdWorthStatistic::getInstance()->getPriority(adKey);
}

AdFlowLogHandle::Texts take(AdFlowLogHandle::Texts& times, const char* type) {
    times["type"] = type;
    return std::exchange(times, {});
}

}   // namespace

std::string RequestInfo::formatInfo2String() const {
    return formatted("%0.4f;%s;%s;%s;%d;%d", double(startPrice), vector2String(plannedIndices).c_str(),
                     vector2String(requestedIndices).c_str(), results.c_str(), highestFilledIndex, runType);
}

AdFlowLogHandle* AdFlowLogHandle::share(AdShowType type) {
    auto& all = *engine::Single<std::array<AdFlowLogHandle, 3>>::get();
    return &all[std::min(type, ShowVideo)];
}

void AdFlowLogHandle::addAdStateInfo(const std::string& adKey, AdType type, AdFlowLogState state) {
    add(formatted("%d_%d_%d", int(state), int(type), _getAdShowWeight(adKey)));
}

void AdFlowLogHandle::addAuctionResult(const std::vector<AdBiddable>& ranking) {
    for (const AdBiddable& candidate : ranking) {
        add(formatted("A_%d_%d_%0.3f", int(candidate.adapter->adType), _getAdShowWeight(candidate.adapter->adKey),
                      double(candidate.getStatisticPrice())));
    }
}

void AdFlowLogHandle::add(std::string entry) {
    if (_isLog && _flow.size() < kKeptEntries) _flow.push_back(std::move(entry));
}

std::vector<std::string> AdFlowLogHandle::getAdFlowInfo(bool clear) {
    std::vector<std::string> chunks;
    std::string chunk;
    for (const std::string& entry : _flow) {
        if (chunk.size() + entry.size() + 1 >= kChunkLength) chunks.push_back(std::exchange(chunk, {}));
        if (!chunk.empty()) chunk += '*';
        chunk += entry;
    }
    if (!chunk.empty()) chunks.push_back(chunk);
    if (clear) clearInfo();
    return chunks;
}

void AdFlowLogHandle::getAdFlowInfo(std::map<std::string, engine::Json>& parameters, bool clear, size_t count) {
    const std::vector<std::string> chunks = getAdFlowInfo(clear);
    for (size_t i = 0; i < std::min(chunks.size(), count); ++i) {
        parameters["flow_" + std::to_string(i)] = chunks[i];
    }
}

void AdFlowLogHandle::addAdPoolRequestStrategy(const std::string& pool, RequestInfo info) {
    if (_isRequest) _requests[pool] = std::move(info);
}

AdFlowLogHandle::Texts AdFlowLogHandle::getAdRequestInfos() const {
    Texts texts;
    int count = 0;
    for (const auto& [pool, info] : _requests) {
        const std::string number = std::to_string(++count);
        texts["info_channel_" + number] = pool + ';' + info.formatInfo2String();
        texts["info_feature_" + number] = pool + ';' + vector2String(info.features);
    }
    return texts;
}

RequestInfo AdFlowLogHandle::getAdPlatformRequestInfo(const std::string& pool) const {
    const auto found = _requests.find(pool);
    return found == _requests.end() ? RequestInfo() : found->second;
}

void AdFlowLogHandle::addPoolRequestTime(const std::string& network, const std::string& adKey, int seconds,
                                         bool succeeded) {
    _poolTimes[network] += requestTime(adKey, seconds, succeeded);
}

void AdFlowLogHandle::addRequestPriceRequestTime(const std::string& network, const std::string& adKey, int seconds,
                                                 bool succeeded) {
    _priceTimes[network] += requestTime(adKey, seconds, succeeded);
}

AdFlowLogHandle::Texts AdFlowLogHandle::getPoolRequestTimeInfo() {
    return take(_poolTimes, "pool");
}

AdFlowLogHandle::Texts AdFlowLogHandle::getRequestPriceRequestTimeInfo() {
    return take(_priceTimes, "bid_request");
}

std::string AdFlowLogHandle::requestTime(const std::string& adKey, int seconds, bool succeeded) {
    return formatted("%d:%d_%d;", _getAdShowWeight(adKey), seconds, int(succeeded));
}

}   // namespace ad
