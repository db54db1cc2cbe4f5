#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdAuction.h"

#include <cstdint>
#include <memory>
#include <string>

namespace ad {

// Keeps ads of one show type in stock. In a pass the pools load, the bidders name their prices, and the auction runs
// when all are in that it waits for; PreloaderVariants.h has the orders in which that can happen.
//
// Passes may overlap: a pool that is still loading, a bidder that is busy and a running auction just go on.
class AdPreloader {
public:
    // Of the kind that the configuration names. Auction, pools and bidders outlive it.
    static std::unique_ptr<AdPreloader> create(AdShowType showType, AdAuction& auction, const AdPools& pools,
                                               const AdBidders& bidders);
    static AdPreloader* shared(AdShowType showType);   // null before the mediation's start

    AdPreloader(AdShowType showType, AdAuction& auction, const AdPools& pools, const AdBidders& bidders);
    virtual ~AdPreloader() = default;

    void firstPreloadAllPool();   // in five seconds, when the game is up
    void preloadAllAd();          // now; without a network, in three minutes
    bool isWaitingForAnswers() const { return isAnyPoolLoading() || isAnyBidderAsking(); }

    AdAuction::Offer getNowMaxPriceAd() const { return _auction.getCurrentMaxLoadedAdPrice(); }

    // --- Analytics ---
    std::string getOtherIdx() const;   // which pass this is: of the install, of the run, and in which session
    void sendBeforeLevelEndAdRequest() const { sendFlow("BeforeLevelEndAdRequest", true); }
    void sendOnPauseEvent() const { sendFlow("OnPause", false); }

protected:
    virtual void _preloadAll() = 0;
    virtual void _cbPoolPreloadFinished(const AdPool& pool, const std::vector<AdAdapter*>& loaded) = 0;
    virtual void _cbBidderRequestFinished(const AdBidder& bidder) = 0;

    void _requestPriceAll();
    bool preloadPools(const AdPool* except);   // answers whether there was any
    void _preloadPool(const AdPool& pool);

    const AdPool* admobPool() const;   // null unless there is one that can load
    bool isAnyPoolLoading() const;
    bool isAnyBidderAsking() const;
    const char* name() const { return _name.c_str(); }

    void sendRequestStart() const;
    void sendPassReport() const;
    void sendPriceRequestTime() const;

    AdAuction& _auction;
    const AdPools& _pools;
    const AdBidders& _bidders;

private:
    void startPass();
    std::string indexKey() const;
    void _sendRequestTime(std::map<std::string, std::string> times, int64_t start) const;
    void _sendCurrentPoolInfo() const;
    void sendFlow(const char* event, bool clear) const;

    const AdShowType _showType;
    const std::string _name;
    int _preloadIndex, _preloadsSinceLaunch = 0;
    int64_t _poolStartTime = 0, _priceStartTime = 0;
    Timers _timers;
};

}   // namespace ad
