#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/AdPreloader.h"

#include "engine/files/Settings.h"
#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/PreloaderVariants.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterFactory.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <algorithm>

namespace ad {

namespace {

constexpr std::string_view kLater = "ad_net_err_repreload";
constexpr float kFirstPassSeconds = 5, kRetrySeconds = 180;

template <class F> bool anyBidder(const AdBidders& bidders, F test) {
    return std::ranges::any_of(bidders, [&](const auto& network) { return std::ranges::any_of(network.second, test); });
}

}   // namespace

std::unique_ptr<AdPreloader> AdPreloader::create(AdShowType showType, AdAuction& auction, const AdPools& pools,
                                                 const AdBidders& bidders) {
    switch (AdUtils::shared()->getAdPreloaderType()) {
    case AdPreloaderType::serial: return std::make_unique<AdPreloaderTemp>(showType, auction, pools, bidders);
    case AdPreloaderType::parallel: return std::make_unique<AdPreloaderParallel>(showType, auction, pools, bidders);
    default: return std::make_unique<AdPreloaderAdmob>(showType, auction, pools, bidders);
    }
}

AdPreloader* AdPreloader::shared(AdShowType showType) {
    const AdShowUtils* utils = AdUtils::shared()->utilsFor(showType);
    return utils ? utils->getPreloader() : nullptr;
}

AdPreloader::AdPreloader(AdShowType showType, AdAuction& auction, const AdPools& pools, const AdBidders& bidders) :
    _auction(auction), _pools(pools), _bidders(bidders), _showType(showType), _name(getAdshowTypeString(showType)),
    _preloadIndex(engine::settings().getInt(indexKey())) {}

void AdPreloader::firstPreloadAllPool() {
    _timers.once(kLater, kFirstPassSeconds, [this] { preloadAllAd(); });
}

void AdPreloader::preloadAllAd() {
    CorvaneTool::AdLog("AdPreloader[%s]::全部广告开始请求", name());
    if (CorvanePlatform::getInstance()->isNetworkAvailable()) return startPass();
    if (_timers.isSet(kLater)) return CorvaneTool::AdLog("AdPreloader[%s]::无网络，等待尝试重新加载", name());
    CorvaneTool::AdLog("AdPreloader[%s]::无网络，等待3分钟尝试重新加载", name());
    _timers.once(kLater, kRetrySeconds, [this] { startPass(); });
}

void AdPreloader::startPass() {
    if (!AdConfig::canRequestAd()) return;   // the player has taken his consent back
    ++_preloadsSinceLaunch;
    engine::settings().setInt(indexKey(), ++_preloadIndex);
    _preloadAll();
}

std::string AdPreloader::indexKey() const {
    return std::to_string(_showType) + "_CorvaneAdPreloadIdx";
}

void AdPreloader::_requestPriceAll() {
    if (!AdConfig::canRequestAd()) return;
    if (!anyBidder(_bidders, std::mem_fn(&AdBidder::isCanRequestPrice))) {
        CorvaneTool::AdLog("AdPreloader[%s]::没有可以开始请价的Bid,直接开始本轮竞价", name());
        return _auction.doAuction();
    }
    _priceStartTime = engine::clock().seconds();
    for (const auto& [network, bidders] : _bidders) {
        for (AdBidder* bidder : bidders) {
            if (bidder->getState() == AdBidderState::HANG_UP) continue;
            CorvaneTool::AdLog("AdPreloader[%s]::bidder[%s]开始问价", name(), network.c_str());
            bidder->requestPrice([this, bidder] { _cbBidderRequestFinished(*bidder); });
        }
    }
}

bool AdPreloader::preloadPools(const AdPool* except) {
    bool isAny = false;
    for (const auto& [network, pool] : _pools) {
        if (&pool == except || !pool.poolPreloader) continue;
        isAny = true;
        _poolStartTime = engine::clock().seconds();
        _preloadPool(pool);
    }
    return isAny;
}

void AdPreloader::_preloadPool(const AdPool& pool) {
    _auction.updateAllBiddables();
    CorvaneTool::AdLog("AdPreloader[%s]::[%s]开始加载", name(), pool.name.c_str());
    pool.poolPreloader->start(getNowMaxPriceAd().price, [this, &pool](const std::vector<AdAdapter*>& loaded) {
        _cbPoolPreloadFinished(pool, loaded);
    });
}

const AdPool* AdPreloader::admobPool() const {
    const auto found = _pools.find(kAdmob);
    return found != _pools.end() && found->second.poolPreloader ? &found->second : nullptr;
}

bool AdPreloader::isAnyPoolLoading() const {
    return std::ranges::any_of(_pools, [](const auto& pool) { return pool.second.isLoading(); });
}

bool AdPreloader::isAnyBidderAsking() const {
    return anyBidder(_bidders, [](const AdBidder* b) { return b->getState() == AdBidderState::REQUETING_PRICE; });
}

}   // namespace ad
