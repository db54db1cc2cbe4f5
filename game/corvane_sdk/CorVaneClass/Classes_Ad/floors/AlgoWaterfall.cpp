/*
 * Carries a computation from the player's history to a set of floors and reports what went wrong.
 * prepare gathers the days, session and seed on the engine thread, so that getPreloadFloors can
 * run on a worker without asking for them. That fills the features and calls compute, which sets
 * _noFill and usually ends in _calculatRequestPrices. fail only stores its texts; reportError
 * sends them once the computation is over.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/AlgoWaterfall.h"

#include "engine/time/Random.h"
#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/StrategyConfigUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/AdTexts.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthUtils.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/GTUser.h"

#include <limits>
#include <utility>

namespace ad {

namespace {

// Seven spaced floors out of 30 indices leave 24 positions and 346104 combinations, so this many
// random ones are tried instead.
constexpr int kMostCombinations = 1000;

}   // namespace

AlgoWaterfall::AlgoWaterfall(AdShowType showType, std::string network, const char* errorEvent) :
    _showType(showType), _network(std::move(network)),
    _prices(StrategyConfigUtils::getInstance()->getPriceVector(_network)), _errorEvent(errorEvent) {
    for (int i = 0; i < int(_prices.size()); ++i) {
        _worths.push_back(double(StrategyConfigUtils::getInstance()->getPrice(_network, i)));
    }
}

void AlgoWaterfall::prepare() {
    _days = event::AdWorthEventDataUtils::getInstance()->common().hoursSinceFirstLaunch / 24;
    _session = StrategyConfigUtils::getInstance()->_sessionNum;
    _seed = engine::entropy32();
}

void AlgoWaterfall::reportError() {
    if (_error.empty()) return;
    // Has to come before the map below, which moves _error out. That also keeps a later report
    // silent unless a computation fails again.
    complain("price floors of " + getAdshowTypeString(_showType) + ' ' + _network, _error + _cause);
    const std::map<std::string, std::string> parameters{
        {"error", std::exchange(_error, {})},
        {"platform", _network},
        {"ad_showtype", std::to_string(_showType)},
        {"country", AdWorthUtils::getInstance()->_country},
        {"input_price", formatted("%g", double(_inputPrice))},
        {"user_group", std::to_string(gtuser2::GTUser::getInstance()->getUserGroup())}};
    zyrAnalytics::ZyrGoogleAnalytics::getInstance()->onZyrANACustomEvent(_errorEvent, parameters);
}

std::vector<int> AlgoWaterfall::getPreloadFloors(const PreloadHistory& history) {
    _inputPrice = history.price;
    const float successes = float(history.successes), failures = float(history.failures);
    // Three successes and one failure give a rate of 0.75. Without failures it is 1, even for a
    // player who has had no requests yet.
    _featureVector = {-1,
                      float(_days),
                      float(_session),
                      float(history.passesSinceLaunch),
                      float(history.preloads),
                      successes,
                      failures,
                      float(history.maxSuccessIndex),
                      float(history.lastMaxFilledIndex),
                      failures > 0 ? successes / (successes + failures) : 1,
                      -1};
    // Both algorithms rely on this check: one interpolates between neighbouring prices, the other
    // looks at the end of the list without asking whether it is empty.
    return _prices.size() < 2 ? fail("no list of prices") : compute(history);
}

std::vector<int> AlgoWaterfall::fail(std::string error, const std::string& cause) {
    _cause = cause.empty() ? "" : ' ' + cause;
    _error = std::move(error);
    // These are indices, like the result of compute, not prices.
    return {4, 6, 8, 10, 15, 21, 27};
}

// Floors must ascend within lo and hi. For the floors 1 and 3 in the range 0 to 4, with _noFill
// 0.1, 0.3, 0.6, 0.8, 0.9 and worths 1, 2 and 5 at the indices 0, 1 and 3, the sum is 0.2 * 1 +
// 0.5 * 2 + 0.1 * 5 = 1.7. Offers beyond hi aren't counted.
double AlgoWaterfall::earnings(std::span<const int> floors, int lo, int hi) const {
    double sum = 0;
    size_t below = size_t(lo);
    for (const int floor : floors) {
        sum += (_noFill[size_t(floor)] - _noFill[below]) * _worths[below];
        below = size_t(floor);
    }
    return sum + (_noFill[size_t(hi)] - _noFill[below]) * _worths[below];
}

std::vector<int> AlgoWaterfall::_calculatRequestPrices(int lo, int hi, int count, ADSAIterator::Spacing spacing) const {
    std::vector<int> best;
    // Not 0, so that the first combination is taken even if it earns nothing.
    double most = std::numeric_limits<double>::lowest();
    for (ADSAIterator combinations(lo, hi, count, kMostCombinations, spacing, _seed); combinations.hasNext();) {
        const std::vector<int>& floors = combinations.getNextVector();
        const double earned = earnings(floors, lo, hi);
        if (earned <= most) continue;
        most = earned;
        // A copy is needed, since `floors` refers to the iterator's own vector, which the next
        // combination overwrites.
        best = floors;
    }
    return best;
}

}   // namespace ad
