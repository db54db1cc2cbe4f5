#pragma once

namespace ad {

class AdAdapter;
class AdBidder;

// A candidate for an auction or a show: a bidder, or a unit of a pool, whose price stands in a table.
struct AdBiddable {
    AdBiddable() = default;   // nobody
    explicit AdBiddable(AdBidder* from);
    explicit AdBiddable(AdAdapter* poolAd) : adapter(poolAd) {}

    bool isCanAuction() const;   // it has named a price, or is loaded
    bool isCanShow() const;

    float getRealPrice() const;
    float getAuctionPrice() const;     // banners are compared for the same time on the screen
    float getStatisticPrice() const;   // what a show is booked with
    float getLastPrice() const;        // also one that was refused

    AdAdapter* adapter = nullptr;
    AdBidder* bidder = nullptr;   // null for a pool's ad
};

}   // namespace ad
