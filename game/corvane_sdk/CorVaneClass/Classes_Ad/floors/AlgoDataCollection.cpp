/*
 * Rates each price by a configured curve and lets the shared search pick the floors. The
 * constructor reads the curves once. Each compute takes the one for the player's highest success,
 * fills _noFill from it, bounds the range and calls _calculatRequestPrices, which reads _noFill
 * and so must come last.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/AlgoDataCollection.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/StrategyConfigUtils.h"

#include <algorithm>

namespace ad {

namespace {

constexpr int kMostLayers = 6, kReach = 5;

// Eleven are configured; one more lets the curve run out.
constexpr size_t kCurvePoints = 12;
constexpr double kStep = 0.1, kRunOut = 2.5;

// A price halfway between curve[2] and curve[3] stops at i = 3 and gives 0.1 * (2 + 0.5) = 0.25. A
// curve of another length gives 0 for every price, so all sets of floors earn the same.
double _discreteFunction(const std::vector<double>& curve, double price) {
    if (curve.size() != kCurvePoints || price <= curve.front()) return 0;
    if (price >= curve.back()) return kStep * double(kCurvePoints - 1);
    size_t i = 1;
    while (curve[i] < price) ++i;
    return kStep * (double(i - 1) + (price - curve[i - 1]) / (curve[i] - curve[i - 1]));
}

}   // namespace

AlgoDataCollection::AlgoDataCollection(AdShowType showType, std::string network) :
    AlgoWaterfall(showType, std::move(network), "Algorithm_Error_DC") {
    const engine::Json parameters = StrategyConfigUtils::getInstance()->getAlgoDCParas(_network, showType);
    _layers = parameters["Max_layer"].toInt();
    for (const auto& [name, prices] : parameters["Parameters"].toObject()) {
        std::vector<double>& curve = _curves.emplace_back();
        for (const engine::Json& price : prices.toList()) curve.push_back(price.toDouble());
        if (!curve.empty()) curve.push_back(curve.back() * kRunOut);
    }
}

std::vector<int> AlgoDataCollection::compute(const PreloadHistory& history) {
    if (_curves.empty() || _layers < 1 || _layers > kMostLayers) return fail("no usable parameters");
    const int reached = std::clamp(history.maxSuccessIndex, 0, int(_prices.size()));
    // Curves are picked by their place in the table, not by name; the last one also serves all
    // higher indices.
    const std::vector<double>& curve = _curves[std::min(size_t(reached), _curves.size() - 1)];
    _noFill.clear();
    for (const double worth : _worths) _noFill.push_back(_discreteFunction(curve, worth));

    const int lo = _priceToFloor(history.price), top = _priceToFloor(kTopPrice);
    // With reached = 7 and lo = 3 the range ends at 12, or at top if that is lower. Once the ad in
    // stock is worth more than the player ever fetched, that limit could fall below lo, so the
    // range goes up to top.
    const int hi = lo > reached ? top : std::min(top, reached + kReach);
    return _calculatRequestPrices(lo, hi, (1 << _layers) - 1, ADSAIterator::Spacing::whereItFits);
}

int AlgoDataCollection::_priceToFloor(float price) const {
    return int(std::min(std::ranges::lower_bound(_prices, price), _prices.end() - 1) - _prices.begin());
}

}   // namespace ad
