#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/AlgoWaterfall.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/TreeModel.h"

namespace ad {

// Guesses with a model of boosted trees, which the makers train on all players' histories: for each price, how likely
// this player's request is to be filled.
//
// The model is loaded and asked in one queue of jobs, so the two never meet.
class AlgoReleaseCandidate : public AlgoWaterfall {
public:
    AlgoReleaseCandidate(AdShowType showType, std::string network);

    int getRunType() const override { return _runType; }
    void reloadModel() override { _loadModel(); }

    // By index, from the chances of a fill. A chance that is higher than its cheaper neighbour's is taken for noise.
    static std::vector<double> _pdfTransform(std::vector<double> chances);

    // Makes ascending floors strictly so and keeps them up to `high`; a range without room for more is taken whole.
    static void _genValidResult(std::vector<int>& floors, int low, int high);

private:
    void _loadModel();
    std::vector<int> compute(const PreloadHistory& history) override;
    std::string _predict();   // answers the error
    void _calculatRequestPricesIterative(std::vector<int>& floors, int lo, int hi, int levels) const;
    float _priceToFloor(float price) const;   // between two indices, as the price lies between theirs

    const int _runType;   // 1: spaced combinations, 2: any combinations, else by splitting the range
    float _ecpmUnset = 0, _ecpmAverage = 0;
    bool _isUserAllowATT;
    TreeModel _model;
    std::string _loadError;
};

}   // namespace ad
