/*
 * Finds out the player's country and keeps the table of what an ad is worth there. _init reads the
 * country first, as the packaged prices are chosen by it, then lays saved prices over packaged
 * ones. A country that is new starts a request to the server, and its reply comes in through
 * setEcpms, which also takes the changes of AdWorthRequestController. If no country is known, a
 * second server is asked for one, and its answer can run _init again. The lookups at the end read
 * these tables.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthUtils.h"

#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/AdSource/AdSourceUtils.h"
#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdWorthLogSender.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdBidderFactory.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/AdTexts.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/LoadedSingle.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneAppConfig.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/CorvaneHosts.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/UrlEncodeHelper.h"

#include <algorithm>
#include <cctype>
#include <limits>

using engine::Json;
using engine::settings;

namespace ad {

namespace {

constexpr std::string_view kSavedPrices = "awu_2oi2_sc2";
constexpr std::string_view kCountryKeys[] = {"awu_2oi2_ci1", "awu_2oi2_ci2", "awu_2oi2_ci3"};

// One to three letters, in upper case; "" for anything else.
std::string toCountry(const std::string& text) {
    std::vector<std::string> words;
    std::istringstream stream(text.substr(0, 16));
    for (std::string word; stream >> word;) words.push_back(word);
    // Spaces around the word are dropped, so " us " becomes "US", while "US CA" is refused as two
    // words. The length is checked on the full text, since only its start was split.
    if (text.size() > 16 || words.size() != 1 || words[0].size() > 3) return {};
    for (char& letter : words[0]) {
        // The cast matters: isalpha is undefined for a negative char.
        if (!std::isalpha(uint8_t(letter))) return {};
        letter = char(std::toupper(letter));
    }
    return words[0];
}

std::string firstKnownCountry() {
    std::string country = toCountry(adsource::AdSourceUtils::getInstance()->getCountryCode());
    for (const std::string_view key : kCountryKeys) {
        // The ad source beats the saved values, and an earlier key beats a later one.
        if (country.empty()) country = toCountry(settings().getText(key));
    }
    return country;
}

float priceOf(const Prices& prices, const std::string& key, float otherwise) {
    const auto found = prices.find(key);
    return found == prices.end() ? otherwise : found->second;
}

}   // namespace

AdWorthUtils* AdWorthUtils::getInstance() {
    return loadedSingle(&AdWorthUtils::load);
}

void AdWorthUtils::load() {
    // These don't depend on the country, so they stay out of _init, which may run again.
    _amazonPrices = toPrices(readJsonFile("ad_amazon_worth.json"));
    _init();
}

void AdWorthUtils::_init() {
    if (!CorvaneAppConfig::getInstance()->isUseAdSdk()) return;
    _readCountry();
    if (!canHavePrices()) return;

    const bool isDynamic = AdConfig::current()._isDynamic;
    const Json packaged = readJsonFile(isDynamic ? "dynamic_ad/ad_worth.json" : "ad_worth.json");
    _ecpms = toPrices(Json::parse(settings().getText(kSavedPrices)));
    // merge() leaves keys that are there already: with 3.2 saved and 2.5 packaged, 3.2 stays.
    _ecpms.merge(toPrices(isDynamic ? packaged["prices"] : packaged["countries"][_country]));
    if (!_country.empty()) _bidderDefaults = toPrices(packaged["bidder_default"][_country]);
}

// Dynamic prices are the same everywhere.
bool AdWorthUtils::canHavePrices() const {
    return !_country.empty() || AdConfig::current()._isDynamic;
}

// --- The country ---

void AdWorthUtils::getCountry(std::function<void(const std::string&)> callback) {
    if (!_country.empty()) return callback(_country);
    // One callback is kept, so a second caller who comes before the country is known replaces the
    // first.
    _countryCallback = std::move(callback);
    _readCountry();
}

void AdWorthUtils::storeCountry(const std::string& country) {
    settings().setText(kCountryKeys[0], country);
}

void AdWorthUtils::_readCountry() {
    const std::string country = firstKnownCountry();
    if (!country.empty() && country != _country)
        _onCountryReallyChanged(country);
    else
        _getCountryFromIp1();   // the player may have moved
}

void AdWorthUtils::_onCountryReallyChanged(const std::string& country) {
    // Set before the rest, because the request for prices puts it into its address.
    _country = country;
    AdWorthLogSender::getInstance()->onAdWorthCountryGot(country);
    zyrAnalytics::ZyrGoogleAnalytics::getInstance()->onAdWorthCountryGot(country);
    readEcpmFromServer();
    // Taken out before it runs, so a later change of country doesn't call it again.
    if (const auto callback = std::exchange(_countryCallback, {})) callback(country);
}

void AdWorthUtils::_getCountryFromIp1() {
    const std::string host = corvanehosts::country();
    if (host.empty()) return;
    fetch(host + "/adsaccount/www/getCountry.php", [this](const std::string& reply) {
        const std::string country = toCountry(reply);
        if (country.empty()) return complain("getCountry.php", "the reply is no country");
        storeCountry(country);
        // Without this check an unchanged country would make _init ask this server again after
        // each reply, without end. The ad source still wins: if it says US and US is in use, a
        // reply of DE is stored but changes nothing.
        if (firstKnownCountry() != _country) _init();
    });
}

// --- Prices ---

void AdWorthUtils::readEcpmFromServer() {
    const std::string base = corvanehosts::ecpm();
    if (base.empty() || !canHavePrices()) return;
    const std::string package = UrlEncodeHelper::url_encode(CorvanePlatform::getInstance()->getPackageName());
    const std::string country = AdConfig::current()._isDynamic ? "ALL" : _country;
    fetch(base + "getecpm.php?packagename=" + package + "&country=" + country,
          [this](const std::string& reply) { takeServerPrices(reply); });
}

// Groups of prices; a later group beats an earlier one.
void AdWorthUtils::takeServerPrices(const std::string& reply) {
    const Json groups = Json::parse(reply);
    if (!groups.isObject()) return complain("getecpm.php", "the reply is no table of prices");
    Prices prices;
    for (const auto& [name, group] : groups.toObject()) {
        for (const auto& [adKey, price] : group.toObject()) {
            // A bad price costs that one entry and not the whole reply.
            if (price.isNumber() && isPrice(price.toDouble()))
                prices[adKey] = price.toFloat();
            else
                complain("getecpm.php", "the price of " + adKey + " is none and is left out");
        }
    }
    setEcpms(prices);
}

void AdWorthUtils::setEcpms(const Prices& prices) {
    // No news keeps the table as it is; otherwise keys that aren't named keep their prices.
    if (prices.empty()) return;
    for (const auto& [adKey, price] : prices) _ecpms[adKey] = price;
    settings().setText(kSavedPrices, writePrices(_ecpms));
}

float AdWorthUtils::getEcpmForAdKey(const std::string& adKey) const {
    const AdBidder* bidder = AdBidderFactory::getInstance()->getBidder(adKey);
    return bidder ? bidder->statisticPrice : tablePrice(adKey, 0);
}

float AdWorthUtils::tablePrice(const std::string& adKey, float otherwise) const {
    const size_t cut = adKey.find('_');
    // The full key is tried first, then what follows its first '_': for "ab_cd_ef" that is
    // "cd_ef".
    return priceOf(_ecpms, adKey, cut == adKey.npos ? otherwise : priceOf(_ecpms, adKey.substr(cut + 1), otherwise));
}

std::string AdWorthUtils::getAdKeyPriceLessThanBidder(const std::string& adKey) const {
    const AdBidder* bidder = AdBidderFactory::getInstance()->getBidder(adKey);
    if (!bidder || !isAdTypeFacebookAd(bidder->adapter->adType)) return adKey;
    std::string next = adKey;
    float least = std::numeric_limits<float>::max();
    for (const AdPoolItem& unit : AdUtils::shared()->utilsFor(bidder->getAdShowType())->getAllPoolMap()) {
        // With a bid of 5 and units at 4.2, 3 and 6 the distances are 0.8, 2 and -1, so the unit
        // at 4.2 is chosen. Equal prices don't count, and without a cheaper unit the key of the
        // bidder comes back.
        const float distance = bidder->price - tablePrice(unit.adKey, bidder->price);   // 0 without a price
        if (distance <= 0 || distance >= least) continue;
        least = distance;
        next = unit.adKey;
    }
    return next;
}

float AdWorthUtils::getBidderDefaultEcpm(const std::string& adKey) const {
    return priceOf(_bidderDefaults, adKey, 0);
}

float AdWorthUtils::getAmazonPrice(const std::string& priceKey) const {
    // -1 tells an unknown key from a price of 0.
    return priceOf(_amazonPrices, priceKey, -1);
}

}   // namespace ad
