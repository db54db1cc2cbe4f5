#pragma once

#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdBidder.h"

#include <map>
#include <string>

namespace ad {

// Owns all bidders, one for each ad key, until the game ends.
class AdBidderFactory : public engine::Singleton<AdBidderFactory> {
public:
    static AdType adTypeForPlatform(AdShowType showType, const std::string& platform);

    AdBidder* getBidder(const std::string& adKey);   // null when there is none
    AdBidder* getOrCreateAdapter(AdShowType showType, const std::string& platform, const std::string& adKey);

private:
    std::map<std::string, AdBidder> _bidders;
};

}   // namespace ad
