/*
 * Picks the dearest loaded ad that a page can show, bidders first and pools only if no bidder has
 * one.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdPage.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdAuction.h"

namespace ad {

AdBiddable AdPage::getMaxPriceBiddable(bool withPools) const {
    std::vector<AdBiddable> ready;
    for (AdBidder* bidder : bidders) {
        if (withPools && bidder->convertByLevelTime) continue;
        // The state alone is not enough: the ad itself must still be ready.
        if (bidder->getState() == AdBidderState::AD_READY && bidder->adapter->isReady()) ready.emplace_back(bidder);
    }
    if (ready.empty() && withPools) {
        for (const AdPool* pool : pools) AdAuction::addReadyAds(*pool, ready);
    }
    AdAuction::sortPrice(ready);
    // The empty answer has a null adapter, which `isReady` takes as no.
    return ready.empty() ? AdBiddable() : ready.front();
}

bool AdPage::isReadyToShowOnlyPlayWithinLevelAd() const {
    // Pools are left out, so the best, if there is one, comes from a bidder.
    const AdBidder* best = getMaxPriceBiddable(false).bidder;
    return best && best->convertByLevelTime;
}

}   // namespace ad
