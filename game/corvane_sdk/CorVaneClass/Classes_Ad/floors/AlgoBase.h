#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTypes.h"

#include <vector>

namespace ad {

// What a network has paid this player's requests so far. Indices are those of its ascending prices.
struct PreloadHistory {
    float price = 0;   // of the best ad in stock
    int passesSinceLaunch = 0, preloads = 0, successes = 0, failures = 0;
    int maxSuccessIndex = 0;       // ever
    int lastMaxFilledIndex = -1;   // in the last pass; -1: nothing loaded
};

// Chooses the few price floors that a dynamic pool tries in a pass.
class AlgoBase {
public:
    virtual ~AlgoBase() = default;

    // On the engine thread, before and after each computation.
    virtual void prepare() {}
    virtual void reportError() {}

    // Ascending indices of prices. On a worker, if the algorithm needs one.
    virtual std::vector<int> getPreloadFloors(const PreloadHistory& history) = 0;
    virtual bool isNeedSubThread() const { return false; }

    // Of the last computation, for analytics.
    virtual std::vector<float> getFeaturesVector() const { return {}; }
    virtual int getRunType() const { return 1; }

    virtual void reloadModel() {}

    // The way through `count` floors, by their positions: from the middle two steps outward, or one step back.
    // -1 ends the pass.
    static int getStartIndex(int count) { return count / 2; }
    static int getNextIndexWithSuccess(int position, int count);
    static int getNextIndexWithFailure(int position, int count);
};

// House ads have no prices: the pool's first unit is all there is.
class StrategyAlgorithmCorvane : public AlgoBase {
public:
    std::vector<int> getPreloadFloors(const PreloadHistory&) override { return {0}; }
};

}   // namespace ad
