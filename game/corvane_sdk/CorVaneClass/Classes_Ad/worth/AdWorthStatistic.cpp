#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthStatistic.h"

#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthDataUtils.h"

#include <algorithm>
#include <span>

namespace ad {

namespace {

// How many units each class has, by the number of units. Those beyond the twentieth belong to none.
struct Classes {
    size_t high, middle, low;
};
constexpr Classes kClasses[] = {{0, 0, 0}, {0, 1, 0}, {0, 1, 1}, {1, 1, 1}, {1, 1, 2}, {2, 2, 1}, {2, 2, 2},
                                {2, 2, 3}, {3, 2, 3}, {2, 3, 4}, {2, 4, 4}, {3, 4, 4}, {4, 4, 4}, {4, 4, 5},
                                {5, 4, 5}, {5, 5, 5}, {5, 5, 6}, {5, 6, 6}, {6, 6, 6}, {6, 6, 7}, {6, 7, 7}};

const AdWorthDataUtils& totals() {
    return *AdWorthDataUtils::getInstance();
}

int _sumAdShowFromMap(std::span<const AdIdInfo* const> units) {
    int sum = 0;
    for (const AdIdInfo* unit : units) sum += totals().getUserTotalAdShowForKey(unit->sdkId);
    return sum;
}

}   // namespace

AdWorthStatistic* AdWorthStatistic::getInstance() {
    return engine::Single<AdWorthStatistic>::get();
}

const AdIdInfo* AdWorthStatistic::getAdIdInfo(const std::string& adKey) const {
    const auto found = _units.find(adKey);
    return found == _units.end() ? nullptr : &found->second;
}

int AdWorthStatistic::getPriority(const std::string& adKey) const {
    const AdIdInfo* unit = getAdIdInfo(adKey);
    return unit ? unit->priority : -1;
}

int AdWorthStatistic::adShow_All() const {
    return totals().getUserTotalAdShow();
}

float AdWorthStatistic::adWorth_All() const {
    return totals().getUserTotalAdWorth();
}

int AdWorthStatistic::adShow_Max(AdShowType type, const std::string& platform) const {
    const std::vector<const AdIdInfo*> units = byPriority({type, platform});
    return units.empty() ? 0 : totals().getUserTotalAdShowForKey(units.front()->sdkId);
}

int AdWorthStatistic::adInterstitialShowNum(AdWorthLevel level) const {
    const std::vector<const AdIdInfo*> sorted = byPriority({ShowInterstitial, {}, false});
    const auto [high, middle, low] = kClasses[std::min(sorted.size(), std::size(kClasses) - 1)];
    const std::span units(sorted);
    switch (level) {
    case AdWorthLevel::high: return _sumAdShowFromMap(units.first(high));
    case AdWorthLevel::middle: return _sumAdShowFromMap(units.subspan(high, middle));
    default: return _sumAdShowFromMap(units.subspan(high + middle, low));
    }
}

std::vector<const AdIdInfo*> AdWorthStatistic::_filte(const Filter& filter) const {
    std::vector<const AdIdInfo*> units;
    for (const auto& [adKey, unit] : _units) {
        if (filter.showType && unit.showType != *filter.showType) continue;
        if (filter.platform && unit.platform != *filter.platform) continue;
        if (filter.withHouseAds || unit.adType != Native_Corvane) units.push_back(&unit);
    }
    return units;
}

std::vector<const AdIdInfo*> AdWorthStatistic::byPriority(const Filter& filter) const {
    std::vector<const AdIdInfo*> units = _filte(filter);
    std::ranges::stable_sort(units, std::greater(), &AdIdInfo::priority);
    return units;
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
