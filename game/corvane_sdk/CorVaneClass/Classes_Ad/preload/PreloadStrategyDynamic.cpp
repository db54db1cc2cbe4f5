/*
 * Walks a pool's units by price floor and remembers in the settings how that went, so that the
 * algorithm can choose from it in the next pass, even after a restart. Two levels of index are in
 * play: `_position` points into `_floors`, and the value found there points into `_adKeys`.
 * `start` may run on a worker, so it changes only this object; settings and shared objects are
 * touched in the steps before and after it and when a result comes in.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/PreloadStrategyDynamic.h"

#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdFlowLogHandle.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/AlgoDataCollection.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/AlgoReleaseCandidate.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/StrategyConfigUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterFactory.h"

namespace ad {

namespace {

// Parts of the stored keys. A changed name finds nothing stored, and its counter begins again at
// the default.
constexpr char kLastMaxFilled[] = "ps_last_max_filled_price_key";
constexpr char kPreloads[] = "ps_preload_count";
constexpr char kSuccesses[] = "ps_preload_success_count";
constexpr char kFailures[] = "ps_preload_fail_count";
constexpr char kMaxSuccess[] = "ps_max_preload_success_idx";
// The first request is not a move, so a pass asks for three units at most.
constexpr int kMostMoves = 2;

// The order of the tests counts: `kCorvane` has its own algorithm whatever the show type and the
// configuration say. Videos never get the tree model, even when it is configured.
std::unique_ptr<AlgoBase> algorithmFor(AdShowType showType, const std::string& network) {
    if (network == kCorvane) return std::make_unique<StrategyAlgorithmCorvane>();
    if (showType != ShowVideo && AdConfig::current()._dyPricingAlgorithm == AdStrategyType::treeModel) {
        return std::make_unique<AlgoReleaseCandidate>(showType, network);
    }
    return std::make_unique<AlgoDataCollection>(showType, network);
}

}   // namespace

// The algorithm is made from the member `_network`, since the parameter has been moved from by
// then. `_network` must therefore stay declared before `_algorithm`.
PreloadStrategyDynamic::PreloadStrategyDynamic(AdShowType showType, std::string network,
                                               std::vector<std::string> adKeys) :
    _showType(showType),
    _network(std::move(network)), _adKeys(std::move(adKeys)), _algorithm(algorithmFor(_showType, _network)) {
    const auto stored = [this](const char* name, int otherwise) {
        return engine::settings().getInt(_getUserDefaultKey(name), otherwise);
    };
    _history.preloads = stored(kPreloads, 0);
    _history.successes = stored(kSuccesses, 0);
    _history.failures = stored(kFailures, 0);
    _history.maxSuccessIndex = stored(kMaxSuccess, 0);
    // -1 stands for no fill yet, because 0 is a real index, that of the cheapest unit.
    _history.lastMaxFilledIndex = stored(kLastMaxFilled, -1);
}

// The pass is counted before the algorithm prepares. The count since launch lives in memory only,
// the other one is stored too.
void PreloadStrategyDynamic::saveDataBeforeStart() {
    ++_history.passesSinceLaunch;
    keep(kPreloads, _history.preloads, _history.preloads + 1);
    _algorithm->prepare();
}

void PreloadStrategyDynamic::start(float price) {
    _history.price = price;
    _moves = 0;
    _tried.clear();
    _floors = _algorithm->getPreloadFloors(_history);
    _hasCurrentAd = !_floors.empty() && !_adKeys.empty();
    if (!_hasCurrentAd) return;

    // The pool may have fewer units than the network has prices.
    const int last = int(_adKeys.size()) - 1;
    // With four units `last` is 3: floors {2, 3, 5} shrink to {2, 3}, while {5, 7} would leave
    // nothing and so become {3}, the dearest unit there is.
    std::erase_if(_floors, [last](int index) { return index > last; });
    if (_floors.empty()) _floors = {last};
    _position = AlgoBase::getStartIndex(int(_floors.size()));
    // Comes after the algorithm has read the value of the passes before. From here on it gathers
    // the best of this pass; the stored value stays until a success replaces it, since any index
    // is above -1.
    _history.lastMaxFilledIndex = -1;
}

void PreloadStrategyDynamic::saveDataAfterStart() {
    _algorithm->reportError();
    // A current ad implies at least one floor, without which `back` would not be allowed.
    if (_hasCurrentAd) StrategyConfigUtils::getInstance()->updateMaxFloor(_showType, _floors.back());
}

// Call it once for each request, and only while there is a current ad: every call adds an entry to
// the indices reported as tried.
std::string PreloadStrategyDynamic::getCurrentAdKey() {
    _tried.push_back(currentIndex());
    return _adKeys[size_t(currentIndex())];
}

void PreloadStrategyDynamic::onAdPreloadSuccess() {
    // Read before `moveTo` changes the position, so that the fill is booked on the unit that
    // loaded.
    const int index = currentIndex();
    if (_history.lastMaxFilledIndex < index) keep(kLastMaxFilled, _history.lastMaxFilledIndex, index);
    if (_history.maxSuccessIndex < index) keep(kMaxSuccess, _history.maxSuccessIndex, index);
    keep(kSuccesses, _history.successes, _history.successes + 1);
    moveTo(AlgoBase::getNextIndexWithSuccess(_position, int(_floors.size())));
}

void PreloadStrategyDynamic::onAdPreloadFailed() {
    keep(kFailures, _history.failures, _history.failures + 1);
    moveTo(AlgoBase::getNextIndexWithFailure(_position, int(_floors.size())));
}

// Ends the pass on a negative position, after two moves, or when there have been as many requests
// as floors. With two floors the first move is allowed (1 < 2) and the second is not.
void PreloadStrategyDynamic::moveTo(int position) {
    ++_moves;
    _hasCurrentAd = _moves <= kMostMoves && _moves < int(_floors.size()) && position >= 0;
    if (_hasCurrentAd) _position = position;
}

// The planned indices may include floors that were never requested; the tried ones are in the
// order of the requests.
void PreloadStrategyDynamic::makeRequestEndInfo(RequestInfo& info) const {
    info.startPrice = _history.price;
    info.highestFilledIndex = _history.lastMaxFilledIndex;
    info.runType = _algorithm->getRunType();
    info.plannedIndices = _floors;
    info.requestedIndices = _tried;
    info.features = _algorithm->getFeaturesVector();
}

std::string PreloadStrategyDynamic::_getUserDefaultKey(const char* name) const {
    // The inner parentheses make a string first; `name + '_'` would move the pointer instead. The
    // show type enters as its number, so renumbering `AdShowType` would cut the link to stored
    // values.
    return name + ('_' + _network) + '_' + std::to_string(_showType);
}

// `counter` is a field of `_history`, so memory and settings change together.
void PreloadStrategyDynamic::keep(const char* name, int& counter, int value) {
    counter = value;
    engine::settings().setInt(_getUserDefaultKey(name), value);
}

}   // namespace ad
