/*
 * Decides when pools load, when bidders are asked and when the auction runs. No variant counts
 * answers itself: each callback looks at the present state of pools and bidders, and the answer
 * that leaves nothing to wait for starts the next step. Every path to the auction goes through
 * `_prepareAuction`, which may be called too early and then does nothing.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/PreloaderVariants.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterFactory.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <algorithm>

namespace ad {

// --- With a pool that stands by ---

const AdPool* AdPreloaderWithReserve::reserve() const {
    // Needs both under that network. With a pool but no bidder nothing stands by, and the pool
    // loads with the others.
    return _bidders.contains(kAdmob) ? admobPool() : nullptr;
}

void AdPreloaderWithReserve::_cbBidderRequestFinished(const AdBidder& bidder) {
    if (const AdPool* pool = reserve(); pool && bidder.getPlatform() == kAdmob) {
        // Returns without trying the auction. The pool's own finish does that later, when its ads
        // can take part.
        if (bidder.getState() == AdBidderState::REQUEST_PRICE_ERROR) return _preloadPool(*pool);
        if (bidder.getState() == AdBidderState::PRICE_READY) pool->resestAdapterState();
    }
    _prepareAuction();
}

void AdPreloaderWithReserve::_prepareAuction() {
    // With three bidders the first two answers stop here, and the third goes on to the auction.
    if (isAnyBidderAsking()) return;
    sendPriceRequestTime();
    CorvaneTool::AdLog("AdPreloader[%s]::bidder请价全部完成，比价就绪", name());
    _auction.doAuction();
}

// --- Parallel ---

void AdPreloaderParallel::_preloadAll() {
    sendRequestStart();
    if (!_bidders.empty()) _requestPriceAll();
    // A null reserve leaves no pool out.
    preloadPools(reserve());
}

void AdPreloaderParallel::_cbPoolPreloadFinished(const AdPool& pool, const std::vector<AdAdapter*>& loaded) {
    for (const AdAdapter* adapter : loaded) {
        CorvaneTool::AdLog("AdPreloader[%s]::[%s]请求成功", name(), adapter->adKey.c_str());
    }
    CorvaneTool::AdLog("AdPreloader[%s]::pool[%s]请求结束，共成功%d个", name(), pool.name.c_str(), int(loaded.size()));
    if (!isAnyPoolLoading()) {
        CorvaneTool::AdLog("AdPreloader[%s]::---------------所有Pool请求全部完成---------------", name());
        sendPassReport();
        _auction.onAdPoolPreloadFinish();
    }
    // Its bidder may have been the last to answer, and the others' prices wait.
    if (&pool == reserve()) _prepareAuction();
}

// --- Serial ---

void AdPreloaderTemp::_preloadAll() {
    // If no pool starts to load, no pool will report its end either, so the prices have to be
    // asked for at once.
    if (!preloadPools(reserve())) _requestPriceAll();
}

void AdPreloaderTemp::_cbPoolPreloadFinished(const AdPool& pool, const std::vector<AdAdapter*>&) {
    if (isAnyPoolLoading()) return;
    sendPassReport();
    // The reserve loads only after its bidder has failed, so the prices have been asked for
    // already. Asking again here could fail again and load the reserve once more, in a circle.
    if (&pool == reserve())
        _prepareAuction();
    else
        _requestPriceAll();
}

// Another bidder may answer last while the reserve is still loading. The auction then waits, and
// the end of that pool calls this again.
void AdPreloaderTemp::_prepareAuction() {
    if (!admobPool() || !admobPool()->isLoading()) AdPreloaderWithReserve::_prepareAuction();
}

// --- The auction waits for one network ---

void AdPreloaderAdmob::_preloadAll() {
    // Null: here the pool of "admob" loads with the rest, even when it has a bidder too.
    preloadPools(nullptr);
    if (!_bidders.empty()) _requestPriceAll();
}

void AdPreloaderAdmob::_cbPoolPreloadFinished(const AdPool&, const std::vector<AdAdapter*>&) {
    if (!isAnyPoolLoading()) sendPassReport();
    // Tried after every pool, not just the last. Once the one network is ready, each later answer
    // calls for an auction again.
    _prepareAuction();
}

void AdPreloaderAdmob::_cbBidderRequestFinished(const AdBidder&) {
    if (!isAnyBidderAsking()) sendPriceRequestTime();
    _prepareAuction();
}

void AdPreloaderAdmob::_prepareAuction() {
    if (!isAuctionReady()) return;
    CorvaneTool::AdLog("AdPreloader[%s]::AdmobAds全部准备完成，比价就绪", name());
    _auction.doAuction();
}

// Without pool and bidder of that network, everybody must have answered. Otherwise its pool must
// be done, and if it has bidders, one answer is enough: with one still asking and one in error,
// the auction is ready.
bool AdPreloaderAdmob::isAuctionReady() const {
    const auto bidders = _bidders.find(kAdmob);
    if (!admobPool() && bidders == _bidders.end()) return !isWaitingForAnswers();
    if (admobPool() && admobPool()->isLoading()) return false;
    const auto hasAnswered = [](const AdBidder* b) { return b->getState() != AdBidderState::REQUETING_PRICE; };
    return bidders == _bidders.end() || std::ranges::any_of(bidders->second, hasAnswered);
}

}   // namespace ad
