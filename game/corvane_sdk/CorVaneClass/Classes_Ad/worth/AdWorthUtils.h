#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTypes.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/OutsideData.h"

#include <functional>
#include <string>

namespace ad {

// What a thousand shows of each ad unit pay in the player's country, in dollars (its eCPM), and the booking of each
// show at that price.
//
// A bidder is worth its last bid. The others' prices come from the makers' server, and from "ad_worth.json" for units
// of which the server has said nothing. The country is that of the advertisement that brought the player, else the
// one that his address lies in.
class AdWorthUtils {
public:
    static AdWorthUtils* getInstance();

    // --- The country ---
    // At once when it is known, else when it is found; only the last who asked is told then.
    void getCountry(std::function<void(const std::string& country)> callback);
    // As if the server had named it, for the next look at the sources.
    static void storeCountry(const std::string& country);

    // --- Prices ---
    void readEcpmFromServer();
    void refreshOnAdStrategyChanged() { _init(); }
    void refreshOnCountryChanged() { _init(); }

    // "network_ABC" has the price of "ABC" unless it has its own; 0 without either.
    float getEcpmForAdKey(const std::string& adKey) const;
    void setEcpms(const Prices& prices);   // others keep theirs
    void setEcpmForAdKey(const std::string& adKey, float ecpm) { setEcpms({{adKey, ecpm}}); }
    float getBidderDefaultEcpm(const std::string& adKey) const;   // the least that a bidder must offer
    float getAmazonPrice(const std::string& priceKey) const;      // -1 for an unknown one
    // The pool's unit with the price next below a bidder's; the key itself when there is none.
    std::string getAdKeyPriceLessThanBidder(const std::string& adKey) const;

    // --- A shown ad ---
    void hasDisplayPlacement(const std::string& adKey, AdType adType, const std::string& adPlatform);
    static std::string getAdShowTimingString(const std::string& adKey);   // its page

    std::string _country;   // "" as long as it is unknown

private:
    void load();
    void _init();
    bool canHavePrices() const;
    void _readCountry();
    void _onCountryReallyChanged(const std::string& country);
    void _getCountryFromIp1();
    void takeServerPrices(const std::string& reply);
    float tablePrice(const std::string& adKey, float otherwise) const;

    Prices _ecpms, _bidderDefaults, _amazonPrices;
    std::function<void(const std::string& country)> _countryCallback;
};

}   // namespace ad
