#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/AlgoWaterfall.h"

namespace ad {

// Guesses from a table: for each highest price that a player has ever fetched, the prices that a tenth, two tenths and
// so on of the offers to such players stay below. It reaches at most five steps above that highest price.
class AlgoDataCollection : public AlgoWaterfall {
public:
    AlgoDataCollection(AdShowType showType, std::string network);

private:
    std::vector<int> compute(const PreloadHistory& history) override;
    int _priceToFloor(float price) const;   // of the first price that isn't below it

    int _layers = 0;   // a pass has 2 ^ layers - 1 floors
    std::vector<std::vector<double>> _curves;
};

}   // namespace ad
