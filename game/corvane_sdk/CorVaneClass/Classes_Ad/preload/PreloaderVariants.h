#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/AdPreloader.h"

// The three orders of a pass. They differ most in what they do when "admob" has both a pool and a bidder.
namespace ad {

// What the first two share: that pool stands by, and loads only when its bidder has no price.
class AdPreloaderWithReserve : public AdPreloader {
public:
    using AdPreloader::AdPreloader;

protected:
    void _cbBidderRequestFinished(const AdBidder& bidder) override;
    virtual void _prepareAuction();

    const AdPool* reserve() const;   // null when no pool stands by
};

// "parallel": pools and bidders at once. The auction waits for the bidders only.
class AdPreloaderParallel : public AdPreloaderWithReserve {
public:
    using AdPreloaderWithReserve::AdPreloaderWithReserve;

private:
    void _preloadAll() override;
    void _cbPoolPreloadFinished(const AdPool& pool, const std::vector<AdAdapter*>& loaded) override;
};

// "serial": the pools first, then the bidders.
class AdPreloaderTemp : public AdPreloaderWithReserve {
public:
    using AdPreloaderWithReserve::AdPreloaderWithReserve;

private:
    void _preloadAll() override;
    void _cbPoolPreloadFinished(const AdPool& pool, const std::vector<AdAdapter*>& loaded) override;
    void _prepareAuction() override;
};

// "parallel_and_auction_by_admob": all at once. The auction waits for that one network, or for all when it is absent.
class AdPreloaderAdmob : public AdPreloader {
public:
    using AdPreloader::AdPreloader;

private:
    void _preloadAll() override;
    void _cbPoolPreloadFinished(const AdPool& pool, const std::vector<AdAdapter*>& loaded) override;
    void _cbBidderRequestFinished(const AdBidder& bidder) override;
    void _prepareAuction();
    bool isAuctionReady() const;
};

}   // namespace ad
