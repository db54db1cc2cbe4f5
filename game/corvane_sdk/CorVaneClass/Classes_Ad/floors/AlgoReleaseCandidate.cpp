/*
 * Asks a model for the chance of a fill at each price and turns the answers into floors. The
 * constructor queues the loading of the model, and compute gives up until it is ready. _predict
 * then builds one row per price and has _pdfTransform make _noFill of the answers; the searches
 * read that, so they come after it. The run type chooses between the shared search over
 * combinations and a recursive split, whose floors _genValidResult puts in order.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/AlgoReleaseCandidate.h"

#include "engine/files/Files.h"
#include "engine/threads/Tasks.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/StrategyConfigUtils.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace ad {

namespace {

constexpr int kLevels = 3, kFloors = (1 << kLevels) - 1;
// The row that getPreloadFloors prepares must have just as many entries. Its first and last are
// placeholders, which _predict overwrites.
constexpr size_t kColumns = 11, kIndexColumn = 10;
constexpr int64_t kLargestModel = int64_t(64) << 20;

}   // namespace

AlgoReleaseCandidate::AlgoReleaseCandidate(AdShowType showType, std::string network) :
    AlgoWaterfall(showType, std::move(network), "Algorithm_Error_RC"),
    _runType(AdConfig::current()._dyPricingAlgoRunType),
    _isUserAllowATT(CorvanePlatform::getInstance()->isIOSUserAllowATT()) {
    const auto parameters = StrategyConfigUtils::getInstance()->getAlgoRCParas(_network, showType);
    _ecpmUnset = parameters.ecpmUnset;
    _ecpmAverage = parameters.ecpmAverage;
    _loadModel();
}

// The Runner ends its jobs before the ads.
void AlgoReleaseCandidate::_loadModel() {
    const std::string name = StrategyConfigUtils::modelFile(_showType, _network);
    engine::tasks().add(engine::Queue::other, [this, name] {
        // The size is asked first, so that a larger file is never read into memory; the model gets
        // empty bytes in its place.
        const bool isSmall = engine::files().size(name) <= kLargestModel;
        _loadError = _model.load(isSmall ? engine::files().bytes(name) : engine::Bytes());
    });
}

std::vector<int> AlgoReleaseCandidate::compute(const PreloadHistory& history) {
    if (!_model.isReady()) return fail("Init Failed.", _loadError);
    // The configured price is rounded down to an index, the price in stock to the nearest one:
    // 1.75 becomes 1 for the former and 2 for the latter. The higher of the two is the lower
    // bound.
    const int lo = std::max(int(_priceToFloor(_ecpmUnset)), int(std::lrint(_priceToFloor(history.price))));
    const int hi = int(std::lrint(_priceToFloor(kTopPrice)));
    if (hi < lo) return fail("xMax less than xMin!");
    if (const std::string error = _predict(); !error.empty()) return fail("AlgoReleaseCandidate: " + error);

    if (_runType == 1) return _calculatRequestPrices(lo, hi, kFloors, ADSAIterator::Spacing::whereItFits);
    if (_runType == 2) return _calculatRequestPrices(lo, hi, kFloors, ADSAIterator::Spacing::none);
    std::vector<int> floors;
    _calculatRequestPricesIterative(floors, lo, hi, kLevels);
    _genValidResult(floors, lo, hi);
    return floors;
}

std::string AlgoReleaseCandidate::_predict() {
    _featureVector[0] = std::log(_ecpmAverage);
    std::vector<float> rows;
    for (size_t index = 0; index < _prices.size(); ++index) {
        _featureVector[kIndexColumn] = float(index);
        rows.insert(rows.end(), _featureVector.begin(), _featureVector.end());
    }
    // This has to wait until the rows are built, or each would be one column too wide. The vector
    // doesn't grow from pass to pass, as getPreloadFloors assigns it anew.
    _featureVector.push_back(_isUserAllowATT);   // for analytics only

    std::vector<double> chances;
    const std::string error = _model.predict(rows, kColumns, chances);
    if (error.empty()) _noFill = _pdfTransform(std::move(chances));
    return error;
}

// Needs at least two chances. From 0.8, 0.5, 0.6, 0.4 at the indices 1 to 4, the 0.6 is dropped
// and first takes the value of index 2. When 0.4 is accepted, the loop over `between` draws a line
// from 0.5 to 0.4, so index 3 ends at 1 - 0.45 = 0.55. Noise at the very end has no later point
// and keeps the copied value.
std::vector<double> AlgoReleaseCandidate::_pdfTransform(std::vector<double> chances) {
    chances[0] = chances[1];   // the model takes the index 0 for a missing one
    std::vector<double> noFill(chances.size(), 1 - chances[0]);
    size_t kept = 0;
    for (size_t i = 1; i < chances.size(); ++i) {
        if (chances[i] > chances[i - 1]) {
            noFill[i] = noFill[kept];
            continue;
        }
        for (size_t between = kept + 1; between <= i; ++between) {
            noFill[between] = 1 - std::lerp(chances[kept], chances[i], double(between - kept) / double(i - kept));
        }
        kept = i;
    }
    return noFill;
}

// The best single floor, and on each side of it the best again.
void AlgoReleaseCandidate::_calculatRequestPricesIterative(std::vector<int>& floors, int lo, int hi, int levels) const {
    if (levels == 0) return;
    int split = lo;
    for (int floor = lo + 1; floor <= hi; ++floor) {
        if (earnings({&floor, 1}, lo, hi) > earnings({&split, 1}, lo, hi)) split = floor;
    }
    // Pushing the split between its two sides keeps the floors ascending, and three levels give 1
    // + 2 + 4 = 7 of them. Both sides include the split itself, so an index can come up more than
    // once.
    _calculatRequestPricesIterative(floors, lo, split, levels - 1);
    floors.push_back(split);
    _calculatRequestPricesIterative(floors, split, hi, levels - 1);
}

void AlgoReleaseCandidate::_genValidResult(std::vector<int>& floors, int low, int high) {
    if (high - low < int(floors.size())) {
        floors.resize(size_t(std::max(high - low + 1, 0)));
        return std::iota(floors.begin(), floors.end(), low);
    }
    // Upward first, to part equal floors, then downward from `high`. In the range 3 to 8, the
    // floors 3, 3, 8, 8 become 3, 4, 8, 9 and then 3, 4, 7, 8. The range has more indices than
    // there are floors, so the way down doesn't push them below `low`.
    for (size_t i = 1; i < floors.size(); ++i) floors[i] = std::max(floors[i], floors[i - 1] + 1);
    for (auto floor = floors.rbegin(); floor != floors.rend(); ++floor) {
        *floor = std::min(*floor, high);
        high = *floor - 1;
    }
}

float AlgoReleaseCandidate::_priceToFloor(float price) const {
    if (price <= _prices.front()) return 0;
    if (price >= _prices.back()) return float(_prices.size() - 1);
    // The checks above leave a price strictly inside the list, so above[-1] exists and is lower
    // than the price. With the prices 1, 2, 4 a price of 3 gives 1 + 1 / 2 = 1.5.
    const auto above = std::ranges::lower_bound(_prices, price);
    return float(above - _prices.begin() - 1) + (price - above[-1]) / (*above - above[-1]);
}

}   // namespace ad
