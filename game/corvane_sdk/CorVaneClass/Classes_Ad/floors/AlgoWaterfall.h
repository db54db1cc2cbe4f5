#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/ADSAIterator.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/AlgoBase.h"

#include <span>
#include <string>

namespace ad {

// What the two real algorithms share. Each has its own guess at how likely a request at each floor stays unfilled;
// from that follows what a set of floors will earn: each earns its price when the network's offer lies between it and
// the next, and below the lowest the ad in stock does.
//
// A computation that fails is reported, and a fixed spread of floors is used.
class AlgoWaterfall : public AlgoBase {
public:
    void prepare() override;
    void reportError() override;
    std::vector<int> getPreloadFloors(const PreloadHistory& history) override;
    bool isNeedSubThread() const override { return true; }
    std::vector<float> getFeaturesVector() const override { return _featureVector; }

protected:
    static constexpr float kTopPrice = 100;

    AlgoWaterfall(AdShowType showType, std::string network, const char* errorEvent);

    // The features are filled in from the second to the tenth, the others are -1.
    virtual std::vector<int> compute(const PreloadHistory& history) = 0;
    std::vector<int> fail(std::string error, const std::string& cause = "");   // the cause is for the log only

    // These two need `_noFill`. Of equal ones the first wins.
    double earnings(std::span<const int> floors, int lo, int hi) const;
    std::vector<int> _calculatRequestPrices(int lo, int hi, int count, ADSAIterator::Spacing spacing) const;

    const AdShowType _showType;
    const std::string _network;
    const std::vector<float> _prices;   // another network's, for one without its own
    std::vector<double> _worths;        // by index: the network's own price, else 0
    std::vector<double> _noFill;        // by index: how likely nobody offers so much
    std::vector<float> _featureVector;

private:
    const char* const _errorEvent;
    std::string _error, _cause;
    float _inputPrice = 0;
    int _days = 0, _session = 0;
    uint32_t _seed = 0;
};

}   // namespace ad
