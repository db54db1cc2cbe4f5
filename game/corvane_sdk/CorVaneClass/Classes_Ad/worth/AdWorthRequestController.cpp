/*
 * Asks a server for fresh prices when a level starts and passes them on to AdWorthUtils.
 * onLevelStart checks the limits and sends the request; the reply goes through takeReply, which
 * gathers withdrawals, network prices and floors into one set of changes. The later steps
 * overwrite the earlier ones, so their order decides which price a unit gets. _adEcpmMap is saved
 * beside this and isn't read for pricing here.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthRequestController.h"

#include "engine/files/Codec.h"
#include "engine/files/Settings.h"
#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthUtils.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/CorvaneHosts.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/UrlEncodeHelper.h"

#include <algorithm>

using engine::Json;

namespace ad {

namespace {

constexpr std::string_view kSaved = "AdWorthRequestController_SaveKey_AdEcpmMap";
constexpr int kSecondsBetween = 180, kLevelsBetween = 4;
constexpr float kNotForSale = -999;
constexpr AdShowType kShowTypes[] = {ShowBanner, ShowInterstitial, ShowVideo};

const std::vector<AdPoolItem>& itemsOf(AdShowType type) {
    return AdUtils::shared()->utilsFor(type)->getAllPoolMap();
}

bool isGiven(const Json& price) {
    // Negative numbers are refused, so a reply can't bring in the mark for a withdrawn price by
    // itself.
    return price.isNumber() && price.toDouble() >= 0 && isPrice(price.toDouble());
}

}   // namespace

AdWorthRequestController::AdWorthRequestController() :
    _adEcpmMap(toPrices(Json::parse(engine::settings().getText(kSaved)))) {}

void AdWorthRequestController::onLevelStart(int level) {
    if (!AdUtils::shared()->isInited() || !isCanRequest(level)) return;
    // Noted before sending, so a request that fails or finds no host uses up the wait as well.
    _lastRequestTime = engine::clock().seconds();
    _lastRequestLevel = level;
    sendRequestForEcpm("smaato");
}

bool AdWorthRequestController::isCanRequest(int level) const {
    // Both limits are strict: after a request at level 10, level 14 is refused and level 15 passes
    // if more than 180 seconds have gone by. A last level below 1 means that the levels don't
    // count yet.
    return engine::clock().seconds() - _lastRequestTime > kSecondsBetween &&
           !AdWorthUtils::getInstance()->_country.empty() &&
           (_lastRequestLevel < 1 || level - _lastRequestLevel > kLevelsBetween);
}

void AdWorthRequestController::sendRequestForEcpm(const std::string& network) {
    const std::string base = corvanehosts::ecpm();
    if (base.empty()) return;
    const std::string package = UrlEncodeHelper::url_encode(CorvanePlatform::getInstance()->getPackageName());
    const std::string address =
        base + "getsmaatoecpm.php?country=" + AdWorthUtils::getInstance()->_country + "&packagename=" + package;
    CorvaneTool::AdLog("%s", address.c_str());
    const auto failed = [address] {
        CorvaneTool::AdLog("AdWorthRequestController:HTTP smaato banner get error : %s", address.c_str());
    };
    fetch(
        address, [this, network](const std::string& body) { takeReply(network, body); }, failed);
}

// An empty reply withdraws all prices, and so does one with floors before it names new ones.
void AdWorthRequestController::takeReply(const std::string& network, const std::string& body) {
    const std::string text(engine::asText(engine::codec::fromBase64(body)));
    CorvaneTool::AdLog("AdWorthRequestController:HTTP smaato banner get return : %s", text.c_str());
    const Json reply = Json::parse(text);
    // An empty body isn't an error but an order to withdraw, so it must get past this check.
    if (!body.empty() && !reply.isObject()) return complain("getsmaatoecpm.php", "the reply is no table of prices");

    Prices changes;
    // Withdrawals come first: a unit may go to -999 here, to 1.2 by its network's price and to 1.5
    // by its floor, and 1.5 is what counts.
    if (body.empty() || reply.has("floor_prices")) _checkPlatformAdIsExist(changes);
    _setDataFromServer(network, reply, changes);
    _parseAdFloor(reply["floor_prices"], changes);
    AdWorthUtils::getInstance()->setEcpms(changes);
    engine::settings().setText(kSaved, writePrices(_adEcpmMap));
}

void AdWorthRequestController::_checkPlatformAdIsExist(Prices& changes) {
    for (const AdShowType type : kShowTypes) {
        for (const AdPoolItem& item : itemsOf(type)) {
            // Units of both networks lose their prices, whichever network was asked for.
            if (item.poolName == "smaato" || item.poolName == "pangle") changes[item.adKey] = kNotForSale;
        }
    }
    _adEcpmMap.clear();
}

// The network's one price for each show type goes to its first unit.
void AdWorthRequestController::_setDataFromServer(const std::string& network, const Json& reply, Prices& changes) {
    for (const AdShowType type : kShowTypes) {
        const std::string name = getAdshowTypeString(type);
        if (!isGiven(reply[name])) continue;
        _adEcpmMap[network + '_' + name] = reply[name].toFloat();
        // Both calls of itemsOf must give the same list, since the iterator of one is compared
        // with the end of the other.
        const auto first = std::ranges::find(itemsOf(type), network, &AdPoolItem::poolName);
        if (first != itemsOf(type).end()) changes[first->adKey] = reply[name].toFloat();
    }
}

void AdWorthRequestController::_parseAdFloor(const Json& floors, Prices& changes) {
    for (const char* group : {"banners", "inters", "videos"}) {
        for (const auto& [adKey, price] : floors[group].toObject()) {
            if (!adKey.empty() && isGiven(price)) changes[adKey] = _adEcpmMap[adKey] = price.toFloat();
        }
    }
}

}   // namespace ad
