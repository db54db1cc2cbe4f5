#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdBiddable.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdBidder.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthUtils.h"

namespace ad {

AdBiddable::AdBiddable(AdBidder* from) : adapter(from->adapter), bidder(from) {}

bool AdBiddable::isCanAuction() const {
    return bidder ? bidder->getState() == AdBidderState::PRICE_READY : adapter->isReady();
}

bool AdBiddable::isCanShow() const {
    return bidder ? bidder->isCanShow() : adapter->isReady();
}

float AdBiddable::getRealPrice() const {
    return bidder ? bidder->price : AdWorthUtils::getInstance()->getEcpmForAdKey(adapter->adId);
}

float AdBiddable::getAuctionPrice() const {
    return bidder ? bidder->getConvertedPrice() : getRealPrice();
}

float AdBiddable::getStatisticPrice() const {
    return bidder ? bidder->statisticPrice : getRealPrice();
}

float AdBiddable::getLastPrice() const {
    return bidder ? bidder->lastPrice : getRealPrice();
}

}   // namespace ad
