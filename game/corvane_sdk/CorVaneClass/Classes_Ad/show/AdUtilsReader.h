#pragma once

#include "engine/base/Json.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdPage.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdShowUtils.h"

#include <limits>
#include <map>
#include <string>
#include <vector>

namespace ad {

// All that the configuration says about one show type.
struct AdSection {
    AdPools pools;
    std::vector<AdPoolItem> poolItems;   // highest priority first
    AdBidders bidders;
    std::map<std::string, AdPage> pages;
    int lowestPageLevel = std::numeric_limits<int>::max();
};

// Turns the sections "banners", "interstitials" and "videos" of the configuration into pools, bidders and pages, and
// makes their units known. samples/plain/ad.json shows the form; with dynamic prices a pool is a list of ad keys,
// cheapest first, and needs no strategy.
class AdUtilsReader {
public:
    // Why the mediation can't start on this configuration; "" when it can.
    static std::string findFault(const engine::Json& config);

    static void read(AdShowType showType, const engine::Json& config, AdSection& section);

private:
    AdUtilsReader(AdShowType showType, const engine::Json& config, AdSection& section) :
        _showType(showType), _config(config), _section(section) {}

    void readPoolInfo();
    void _readPoolDynamic(AdPool& pool, const engine::Json& adKeys);
    void _readPoolStatic(AdPool& pool, const engine::Json& priorities);
    void addToPool(AdPool& pool, const std::string& adKey, int priority);
    void readBiddersInfo();
    void readPageInfo();
    void complainOfNetwork(const std::string& where, const std::string& name) const;   // misspelt, or without such ads

    const AdShowType _showType;
    const engine::Json& _config;
    AdSection& _section;
};

}   // namespace ad
