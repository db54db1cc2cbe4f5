#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdBidder.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/AdPool.h"

#include <map>
#include <string>
#include <vector>

namespace ad {

// Decides which bidder of one show type may load its ad. The prices that bidders have named meet those of the pools'
// loaded ads; a bidder on top pays the next one's price and loads, and all bidders below the top have lost.
class AdAuction : private AdPreloadListener {
public:
    struct Offer {
        float price = 0;
        std::string network;
    };

    // The pools outlive it.
    AdAuction(AdShowType showType, const AdPools& pools, const AdBidders& bidders);

    // Refused while the last winner is still loading.
    void doAuction();
    void onAdPoolPreloadFinish() const { tellBanner(); }

    // Dynamic pools make their units as they go.
    void updateAllBiddables();

    Offer getCurrentMaxLoadedAdPrice() const;
    std::vector<std::string> getCurrentLoadedAdInfo() const;   // "TYPE_PRIORITY" of each ad that can be shown

    static void sortPrice(std::vector<AdBiddable>& candidates);   // highest first, equal ones stay in order
    static void addReadyAds(const AdPool& pool, std::vector<AdBiddable>& candidates);
    static float getStatisticPrice(float price);   // the nearest step of the ladder of price floors

private:
    std::vector<AdBiddable> getBeReadyBiddableVector() const;
    void onAdBidderPreloadFinish() override;
    void tellBanner() const;

    const AdShowType _showType;
    const AdPools& _pools;
    std::map<std::string, AdBiddable> _candidates;   // by ad key
    bool _isRunning = false;
};

}   // namespace ad
