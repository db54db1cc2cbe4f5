#pragma once

#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTypes.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace ad {

// One ad unit, as the mediation's configuration describes it.
struct AdIdInfo {
    std::string sdkId;
    AdShowType showType = ShowUnknown;
    AdType adType = AdType_Unknown;
    std::string platform;   // the network's name, such as "admob"
    int priority = 0;
};

// The interstitial units of the networks fall into three classes by their priorities.
enum class AdWorthLevel { low, middle, high };

// Knows all ad units of the configuration, and sums the player's shows and their worth by kind, network and class.
class AdWorthStatistic : public engine::Singleton<AdWorthStatistic> {
public:
    void init() { _units.clear(); }
    void insertValueToMap(const std::string& adKey, const AdIdInfo& info) { _units[adKey] = info; }
    const AdIdInfo* getAdIdInfo(const std::string& adKey) const;   // null for an unknown key
    int getPriority(const std::string& adKey) const;               // -1
    AdType getAdTypeByAdKey(const std::string& adKey) const;       // AdType_Unknown
    // Of its pool; ShowUnknown for a house ad too, if those don't count.
    AdShowType adInterstitialAdWorthType(const std::string& adKey, bool exceptCorvane) const;
    AdWorthLevel adInterstitialAdWorthLevel(const std::string& adKey) const;   // low

    // Also of units that the configuration has dropped.
    int adShow_All() const;
    float adWorth_All() const;

    int adShow(AdShowType type) const { return shows({type}); }
    float adWorth(AdShowType type) const { return worth({type}); }
    int adShow(const std::string& platform) const { return shows({{}, platform}); }
    float adWorth(const std::string& platform) const { return worth({{}, platform}); }
    int adShow(AdShowType type, const std::string& platform) const { return shows({type, platform}); }
    float adWorth(AdShowType type, const std::string& platform) const { return worth({type, platform}); }
    int adShowExceptCorvane(AdShowType type) const { return shows({type, {}, false}); }
    // Of the unit with the highest priority.
    int adShow_Max(AdShowType type, const std::string& platform) const;
    float adWorth_Max(AdShowType type, const std::string& platform) const;
    int adInterstitialShowNum(AdWorthLevel level) const;

    // All units for a report: shows under 10000, thousandfold worth under 20000, each plus numbers for network, kind
    // and priority. Of two units with the same number the last counts.
    std::map<int, int> statisticMap() const;

private:
    struct Filter {
        std::optional<AdShowType> showType;
        std::optional<std::string> platform;
        bool withHouseAds = true;
    };
    std::vector<const AdIdInfo*> _filte(const Filter& filter) const;
    std::vector<const AdIdInfo*> byPriority(const Filter& filter) const;   // highest first
    std::string _maxPrioritySdkId(const Filter& filter) const;             // ""
    std::vector<const AdIdInfo*> interstitials(AdWorthLevel level) const;
    int shows(const Filter& filter) const;
    float worth(const Filter& filter) const;

    std::map<std::string, AdIdInfo> _units;
};

}   // namespace ad
