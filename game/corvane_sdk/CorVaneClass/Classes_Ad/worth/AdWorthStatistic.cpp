/*
 * Answers questions about the player's ad shows by joining two sources: the units of the
 * configuration, held here, and the totals in AdWorthDataUtils. Sums over units go through _filte,
 * which picks the units, and then look up the totals by sdkId; questions about the best unit or a
 * class also sort by priority. No result is cached, so a show counts in the next answer. The
 * configuration has to be inserted first, after init() has emptied the old one.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthStatistic.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterFactory.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthDataUtils.h"

#include <algorithm>
#include <climits>
#include <span>

namespace ad {

namespace {

// How many units each class has, by the number of units. Those beyond the twentieth belong to none.
struct Classes {
    size_t high, middle, low;
};
// The numbers of a row add up to its index, as 2 + 2 + 1 does in row 5. interstitials() relies on
// that: a larger sum would make it read past the end of the units.
constexpr Classes kClasses[] = {{0, 0, 0}, {0, 1, 0}, {0, 1, 1}, {1, 1, 1}, {1, 1, 2}, {2, 2, 1}, {2, 2, 2},
                                {2, 2, 3}, {3, 2, 3}, {2, 3, 4}, {2, 4, 4}, {3, 4, 4}, {4, 4, 4}, {4, 4, 5},
                                {5, 4, 5}, {5, 5, 5}, {5, 5, 6}, {5, 6, 6}, {6, 6, 6}, {6, 6, 7}, {6, 7, 7}};

const AdWorthDataUtils& totals() {
    return *AdWorthDataUtils::getInstance();
}

int _sumAdShowFromMap(const std::vector<const AdIdInfo*>& units) {
    int sum = 0;
    for (const AdIdInfo* unit : units) sum += totals().getUserTotalAdShowForKey(unit->sdkId);
    return sum;
}

// Of a unit in the report.
int numberOf(const AdIdInfo& unit) {
    // An admob interstitial with priority 7 gets 7 + 1000 + 200 = 1207. A priority of 100 or more
    // would run into the numbers of the next kind.
    int number = unit.priority;
    if (unit.platform == kAdmob) number += 1000;
    if (unit.platform == kFacebook || unit.platform == kCorvane) number += 2000;
    if (unit.showType <= ShowVideo) number += 100 * (unit.showType + 1);
    return number;
}

}   // namespace

const AdIdInfo* AdWorthStatistic::getAdIdInfo(const std::string& adKey) const {
    const auto found = _units.find(adKey);
    // The pointer leads into the map, so it holds while other units are inserted but not after
    // init().
    return found == _units.end() ? nullptr : &found->second;
}

int AdWorthStatistic::getPriority(const std::string& adKey) const {
    const AdIdInfo* unit = getAdIdInfo(adKey);
    return unit ? unit->priority : -1;
}

AdType AdWorthStatistic::getAdTypeByAdKey(const std::string& adKey) const {
    const AdIdInfo* unit = getAdIdInfo(adKey);
    return unit ? unit->adType : AdType_Unknown;
}

AdShowType AdWorthStatistic::adInterstitialAdWorthType(const std::string& adKey, bool exceptCorvane) const {
    const AdIdInfo* unit = getAdIdInfo(adKey);
    return unit && !(exceptCorvane && unit->adType == Native_Corvane) ? unit->showType : ShowUnknown;
}

AdWorthLevel AdWorthStatistic::adInterstitialAdWorthLevel(const std::string& adKey) const {
    const AdIdInfo* unit = getAdIdInfo(adKey);
    for (const AdWorthLevel level : {AdWorthLevel::high, AdWorthLevel::middle}) {
        // An unknown key gives a null unit, which is in no list, so it ends as low, and so do
        // house ads and units beyond the twentieth.
        if (std::ranges::count(interstitials(level), unit)) return level;
    }
    return AdWorthLevel::low;
}

int AdWorthStatistic::adShow_All() const {
    return totals().getUserTotalAdShow();
}

float AdWorthStatistic::adWorth_All() const {
    return totals().getUserTotalAdWorth();
}

int AdWorthStatistic::adShow_Max(AdShowType type, const std::string& platform) const {
    return totals().getUserTotalAdShowForKey(_maxPrioritySdkId({type, platform}));
}

float AdWorthStatistic::adWorth_Max(AdShowType type, const std::string& platform) const {
    return totals().getUserTotalAdWorthForAdKey(_maxPrioritySdkId({type, platform}));
}

int AdWorthStatistic::adInterstitialShowNum(AdWorthLevel level) const {
    return _sumAdShowFromMap(interstitials(level));
}

std::map<int, int> AdWorthStatistic::statisticMap() const {
    std::map<int, int> report;
    for (const auto& [adKey, unit] : _units) {
        const float worth = totals().getUserTotalAdWorthForAdKey(adKey) * 1000;
        report[10000 + numberOf(unit)] = totals().getUserTotalAdShowForKey(adKey);
        // Capped before the cast, since a float too large for int has no defined result. A worth
        // of 12.5 is reported as 12500.
        report[20000 + numberOf(unit)] = int(std::min<double>(worth, INT_MAX));
    }
    return report;
}

std::vector<const AdIdInfo*> AdWorthStatistic::_filte(const Filter& filter) const {
    std::vector<const AdIdInfo*> units;
    for (const auto& [adKey, unit] : _units) {
        // An empty option lets every unit pass.
        if (filter.showType && unit.showType != *filter.showType) continue;
        if (filter.platform && unit.platform != *filter.platform) continue;
        if (filter.withHouseAds || unit.adType != Native_Corvane) units.push_back(&unit);
    }
    return units;
}

std::vector<const AdIdInfo*> AdWorthStatistic::byPriority(const Filter& filter) const {
    std::vector<const AdIdInfo*> units = _filte(filter);
    // Stable, so units of equal priority stay in the order of their ad keys.
    std::ranges::stable_sort(units, std::greater(), &AdIdInfo::priority);
    return units;
}

std::string AdWorthStatistic::_maxPrioritySdkId(const Filter& filter) const {
    const std::vector<const AdIdInfo*> units = byPriority(filter);
    return units.empty() ? "" : units.front()->sdkId;
}

std::vector<const AdIdInfo*> AdWorthStatistic::interstitials(AdWorthLevel level) const {
    const std::vector<const AdIdInfo*> sorted = byPriority({ShowInterstitial, {}, false});
    // With 23 units the last row counts, 6, 7 and 7, and the three lowest are left out; with 5
    // units, high gets the first two, middle the next two and low the last.
    const auto [high, middle, low] = kClasses[std::min(sorted.size(), std::size(kClasses) - 1)];
    const auto part = [&](size_t first, size_t count) {
        return std::vector(sorted.begin() + long(first), sorted.begin() + long(first + count));
    };
    switch (level) {
    case AdWorthLevel::high: return part(0, high);
    case AdWorthLevel::middle: return part(high, middle);
    default: return part(high + middle, low);
    }
}

int AdWorthStatistic::shows(const Filter& filter) const {
    return _sumAdShowFromMap(_filte(filter));
}

float AdWorthStatistic::worth(const Filter& filter) const {
    float sum = 0;
    for (const AdIdInfo* unit : _filte(filter)) sum += totals().getUserTotalAdWorthForAdKey(unit->sdkId);
    return sum;
}

}   // namespace ad
