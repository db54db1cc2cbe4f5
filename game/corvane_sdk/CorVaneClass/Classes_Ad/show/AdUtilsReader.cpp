#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdUtilsReader.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/bidding/AdBidderFactory.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/PreloadStrategyDynamic.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/PreloadStrategyStatic.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/OutsideData.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterFactory.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthStatistic.h"

#include <algorithm>
#include <array>

using engine::Json;

namespace ad {

namespace {

constexpr size_t kMostUnits = 1000;   // of a show type

std::string lacks(const std::string& whole, const std::string& member) {
    return '"' + whole + "\" lacks \"" + member + '"';
}

// Pages may name any network. One that has no units of their kind adds nothing.
bool isNetwork(const std::string& name) {
    return std::ranges::any_of(std::array{ShowBanner, ShowInterstitial, ShowVideo}, [&](AdShowType type) {
        return AdAdapterFactory::adTypeForPlatform(type, name) != AdType_Unknown ||
               AdBidderFactory::adTypeForPlatform(type, name) != AdType_Unknown;
    });
}

size_t countUnits(const Json& networks) {
    size_t count = networks.size();
    for (const auto& [name, units] : networks.toObject()) count += units.size();
    return count;
}

std::string findFaultOfStrategies(const std::string& name, const Json& section) {
    const Json& strategies = section["pools_load_strategy"];
    if (!strategies.isObject()) return lacks(name, "pools_load_strategy");
    for (const auto& [pool, strategy] : strategies.toObject()) {
        if (!section["pools"].has(pool)) return lacks(name, pool);
        if (!strategy["root"].isText()) return lacks(pool, "root");
        if (!strategy["strategy"].isObject()) return lacks(pool, "strategy");
    }
    return {};
}

std::string findFaultOfSection(const std::string& name, const Json& section) {
    for (const char* member : {"pools", "pages"}) {
        if (!section[member].isObject()) return lacks(name, member);
    }
    if (countUnits(section["pools"]) + countUnits(section["bidders"]) > kMostUnits) return "too many units in " + name;
    for (const auto& [pageName, page] : section["pages"].toObject()) {
        if (!page["ctrl"].isObject()) return lacks(pageName, "ctrl");
        if (!page["pools"].isList()) return lacks(pageName, "pools");
    }
    return AdConfig::current()._isDynamic ? "" : findFaultOfStrategies(name, section);
}

}   // namespace

std::string AdUtilsReader::findFault(const Json& config) {
    if (!config.isObject()) return "no configuration under \"ad\"";
    if (!config["platform_ids"].isList()) return lacks("ad", "platform_ids");
    for (const char* member : {"showGap", "bci"}) {
        if (!config["global"].has(member)) return lacks("global", member);
    }
    for (const char* name : {"banners", "interstitials", "videos"}) {
        if (std::string fault = findFaultOfSection(name, config[name]); !fault.empty()) return fault;
    }
    return {};
}

void AdUtilsReader::read(AdShowType showType, const Json& config, AdSection& section) {
    AdUtilsReader reader(showType, config, section);
    reader.readPoolInfo();
    reader.readBiddersInfo();
    reader.readPageInfo();
}

void AdUtilsReader::readPoolInfo() {
    for (const auto& [name, contents] : _config["pools"].toObject()) {
        if (name == kCorvane && _showType != ShowInterstitial) {
            complain(AdConfig::getAdConfigFileName(), "house ads can only be interstitials");
            continue;
        }
        AdPool& pool = _section.pools[name];
        pool.name = name;
        if (AdConfig::current()._isDynamic)
            _readPoolDynamic(pool, contents);
        else
            _readPoolStatic(pool, contents);
    }
    std::ranges::stable_sort(_section.poolItems, std::greater(), &AdPoolItem::priority);
}

// Its units are made when they are first asked for: most of them never are.
void AdUtilsReader::_readPoolDynamic(AdPool& pool, const Json& adKeys) {
    for (const Json& adKey : adKeys.toList()) addToPool(pool, adKey.toText(), int(pool.adKeys.size()));
    pool.poolPreloader = std::make_unique<AdPoolPreloader>(
        _showType, pool.name, std::make_unique<PreloadStrategyDynamic>(_showType, pool.name, pool.adKeys));
}

void AdUtilsReader::_readPoolStatic(AdPool& pool, const Json& priorities) {
    for (const auto& [adKey, priority] : priorities.toObject()) {
        addToPool(pool, adKey, priority.toInt());
        AdAdapterFactory::getInstance()->getOrCreateAdapter(_showType, adKey, pool.name);
    }
    const Json& strategy = _config["pools_load_strategy"][pool.name];
    if (strategy.isNull()) return;
    pool.poolPreloader =
        std::make_unique<AdPoolPreloader>(_showType, pool.name, std::make_unique<PreloadStrategyStatic>(strategy));
}

void AdUtilsReader::addToPool(AdPool& pool, const std::string& adKey, int priority) {
    const AdType type = AdAdapterFactory::adTypeForPlatform(_showType, pool.name);
    if (type == AdType_Unknown) complainOfNetwork("pools", pool.name);
    AdWorthStatistic::getInstance()->insertValueToMap(adKey, {adKey, _showType, type, pool.name, priority});
    _section.poolItems.push_back({adKey, pool.name, priority});
    pool.adKeys.push_back(adKey);
}

void AdUtilsReader::readBiddersInfo() {
    AdWorthStatistic* statistic = AdWorthStatistic::getInstance();
    const bool isByLevel = _showType == ShowBanner && !AdUtils::shared()->adUtilsBanner->isRefreshFacebook();
    for (const auto& [network, priorities] : _config["bidders"].toObject()) {
        const AdType type = AdBidderFactory::adTypeForPlatform(_showType, network);
        for (const auto& [adKey, priority] : priorities.toObject()) {
            if (type == AdType_Unknown) complainOfNetwork("bidders", network);
            AdBidder* bidder = AdBidderFactory::getInstance()->getOrCreateAdapter(_showType, network, adKey);
            if (isByLevel && network == kFacebook) bidder->convertByLevelTime = true;
            _section.bidders[network].push_back(bidder);
            statistic->insertValueToMap(adKey, {adKey, _showType, type, network, priority.toInt()});
        }
    }
}

void AdUtilsReader::readPageInfo() {
    for (const auto& [name, config] : _config["pages"].toObject()) {
        AdPage page{AdCheckChain(_showType, config["ctrl"])};
        for (const Json& item : config["pools"].toList()) {
            const std::string& network = item.toText();
            if (!isNetwork(network)) complainOfNetwork("pages", network);
            if (network == kCorvane && !AdUtils::shared()->isInterstitialAdActivate()) continue;
            if (const auto pool = _section.pools.find(network); pool != _section.pools.end()) {
                page.pools.push_back(&pool->second);
            }
            if (const auto bidders = _section.bidders.find(network); bidders != _section.bidders.end()) {
                std::ranges::copy(bidders->second, back_inserter(page.bidders));
            }
        }
        _section.lowestPageLevel = std::min(_section.lowestPageLevel, page.checkChain.getLevel());
        _section.pages.emplace(name, std::move(page));
    }
}

void AdUtilsReader::complainOfNetwork(const std::string& where, const std::string& name) const {
    complain(AdConfig::getAdConfigFileName(),
             getAdshowTypeString(_showType) + ' ' + where + ": unknown network " + name);
}

}   // namespace ad
