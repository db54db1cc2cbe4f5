#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdBidder.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/AdPool.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdCheckChain.h"

#include <vector>

namespace ad {

// A place in the game at which an ad may show: when it may, and whose ads serve it.
struct AdPage {
    bool isCheckChainOK() const { return checkChain.check(); }
    bool isReady() const { return isCheckChainOK() && getMaxPriceBiddable(true).adapter; }

    // A bidder that has loaded comes before any pool: it has won its auction. Without pools, banners that are bought
    // for a whole level take part too. Nobody, when nothing is loaded.
    AdBiddable getMaxPriceBiddable(bool withPools) const;
    bool isReadyToShowOnlyPlayWithinLevelAd() const;

    AdCheckChain checkChain;
    std::vector<const AdPool*> pools;
    std::vector<AdBidder*> bidders;
};

}   // namespace ad
