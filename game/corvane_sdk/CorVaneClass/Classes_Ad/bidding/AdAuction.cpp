#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdAuction.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdFlowLogHandle.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthStatistic.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <algorithm>
#include <cmath>

namespace ad {

namespace {

constexpr float priceFloorVector[] = {0.03f,  0.05f,  0.09f,  0.11f,  0.14f,  0.19f,  0.24f,  0.32f,
                                      0.41f,  0.54f,  0.7f,   0.91f,  1.18f,  1.54f,  2.0f,   2.6f,
                                      3.37f,  4.39f,  5.7f,   7.41f,  9.64f,  12.53f, 16.28f, 21.17f,
                                      27.52f, 35.78f, 42.93f, 51.52f, 61.82f, 74.19f, 89.02f};

}   // namespace

AdAuction::AdAuction(AdShowType showType, const AdPools& pools, const AdBidders& bidders) :
    _showType(showType), _pools(pools) {
    for (const auto& [network, list] : bidders) {
        for (AdBidder* bidder : list) _candidates[bidder->adapter->adKey] = AdBiddable(bidder);
    }
}

void AdAuction::doAuction() {
    if (!AdConfig::canRequestAd()) return;   // taken back while the prices were on their way
    const std::string name = getAdshowTypeString(_showType);
    if (_isRunning) return CorvaneTool::AdLog("AdAuction[%s]::正在比价中，不可重复执行", name.c_str());
    _isRunning = true;
    updateAllBiddables();
    std::vector<AdBiddable> ranking = getBeReadyBiddableVector();
    sortPrice(ranking);
    CorvaneTool::AdLog("AdAuction[%s]::开始比价", name.c_str());

    AdBidder* winner = ranking.empty() ? nullptr : ranking[0].bidder;
    if (winner) {
        // What is not for sale has a price below 0.
        winner->notifyWin(ranking.size() > 1 ? std::max(ranking[1].getRealPrice(), 0.f) : 0);
        winner->preloadAd(this);
    }
    for (size_t i = 1; i < ranking.size(); ++i) {
        if (ranking[i].bidder) ranking[i].bidder->notifyLoss(ranking[0]);
    }
    AdFlowLogHandle::share(_showType)->addAuctionResult(ranking);
    if (!winner) onAdBidderPreloadFinish();
}

void AdAuction::onAdBidderPreloadFinish() {
    CorvaneTool::AdLog("AdAuction[%s]::比价结束", getAdshowTypeString(_showType).c_str());
    _isRunning = false;
    tellBanner();
}

void AdAuction::tellBanner() const {
    if (_showType == ShowBanner) AdUtils::shared()->adUtilsBanner->onBannerAdReadyToShow();
}

void AdAuction::updateAllBiddables() {
    for (const auto& [name, pool] : _pools) {
        for (AdAdapter* adapter : pool.adapters()) _candidates.try_emplace(adapter->adKey, adapter);
    }
}

std::vector<AdBiddable> AdAuction::getBeReadyBiddableVector() const {
    std::vector<AdBiddable> ready;
    for (const auto& [adKey, candidate] : _candidates) {
        if (candidate.isCanAuction()) ready.push_back(candidate);
    }
    return ready;
}

AdAuction::Offer AdAuction::getCurrentMaxLoadedAdPrice() const {
    Offer best;
    for (const AdBiddable& candidate : getBeReadyBiddableVector()) {
        const float price = candidate.getLastPrice();
        if (price > best.price) best = {price, candidate.adapter->platform};
    }
    return best;
}

std::vector<std::string> AdAuction::getCurrentLoadedAdInfo() const {
    std::vector<std::string> infos;
    for (const auto& [adKey, candidate] : _candidates) {
        if (!candidate.isCanShow()) continue;
        const int priority = AdWorthStatistic::getInstance()->getPriority(adKey);
        infos.push_back(std::to_string(candidate.adapter->adType) + '_' + std::to_string(priority));
    }
    return infos;
}

void AdAuction::sortPrice(std::vector<AdBiddable>& candidates) {
    std::ranges::stable_sort(candidates, std::greater(), &AdBiddable::getAuctionPrice);
}

void AdAuction::addReadyAds(const AdPool& pool, std::vector<AdBiddable>& candidates) {
    for (AdAdapter* adapter : pool.adapters()) {
        if (adapter->isReady()) candidates.emplace_back(adapter);
    }
}

float AdAuction::getStatisticPrice(float price) {
    return *std::ranges::min_element(priceFloorVector, {}, [price](float step) { return std::abs(step - price); });
}

}   // namespace ad
