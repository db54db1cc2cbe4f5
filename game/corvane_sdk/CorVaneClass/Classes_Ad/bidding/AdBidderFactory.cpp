#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdBidderFactory.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterFactory.h"

namespace ad {

namespace {

constexpr NetworkTypes kNetworks[] = {
    {kFacebook, {Banner_Facebook_Bid, Interstitial_Facebook_Bid, Video_Facebook_Bid}},
    {"pangle", {Banner_Pangle_Bid, Interstitial_Pangle_Bid, Video_Pangle_Bid}},
    {kAdmob, {Banner_Admob_Bid, Interstitial_Admob_Bid, Video_Admob_Bid}},
    {"inmobi", {Banner_Inmobi_Bid, Interstitial_Inmobi_Bid, Video_Inmobi_Bid}},
    {"bigo", {Banner_Bigo_Bid, Interstitial_Bigo_Bid, Video_Bigo_Bid}},
    {"chartboost", {Banner_Chartboost_Bid, Interstitial_Chartboost_Bid, Video_Chartboost_Bid}},
    {"amazon", {Banner_Amazon_Bid, Interstitial_Amazon_Bid, AdType_Unknown}},
};

}   // namespace

AdType AdBidderFactory::adTypeForPlatform(AdShowType showType, const std::string& platform) {
    return NetworkTypes::find(kNetworks, showType, platform);
}

AdBidder* AdBidderFactory::getBidder(const std::string& adKey) {
    const auto found = _bidders.find(adKey);
    return found == _bidders.end() ? nullptr : &found->second;
}

AdBidder* AdBidderFactory::getOrCreateAdapter(AdShowType showType, const std::string& platform,
                                              const std::string& adKey) {
    const AdType type = adTypeForPlatform(showType, platform);
    AdAdapter* adapter = AdAdapterFactory::getInstance()->getOrCreateBidderAdapter(type, adKey, platform);
    return &_bidders.try_emplace(adKey, adapter).first->second;
}

}   // namespace ad
