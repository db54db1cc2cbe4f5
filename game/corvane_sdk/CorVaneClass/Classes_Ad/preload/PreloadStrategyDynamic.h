#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/AlgoBase.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/PreloadStrategy.h"

#include <memory>
#include <vector>

namespace ad {

// Feels for the highest price that a network will pay for this player. The pool has a unit for each price floor,
// cheapest first; an algorithm picks a few floors from what the network paid before. A pass begins in their middle and
// moves up after a success, down after a failure, twice at most.
class PreloadStrategyDynamic : public PreloadStrategy {
public:
    PreloadStrategyDynamic(AdShowType showType, std::string network, std::vector<std::string> adKeys);

    void saveDataBeforeStart() override;
    void start(float price) override;
    bool isNeedSubThread() const override { return _algorithm->isNeedSubThread(); }
    void saveDataAfterStart() override;

    std::string getCurrentAdKey() override;
    void onAdPreloadSuccess() override;
    void onAdPreloadFailed() override;
    void makeRequestEndInfo(RequestInfo& info) const override;

    void reloadModel() override { _algorithm->reloadModel(); }

private:
    std::string _getUserDefaultKey(const char* name) const;
    void keep(const char* name, int& counter, int value);
    int currentIndex() const { return _floors[size_t(_position)]; }
    void moveTo(int position);

    const AdShowType _showType;
    const std::string _network;
    const std::vector<std::string> _adKeys;
    std::unique_ptr<AlgoBase> _algorithm;
    PreloadHistory _history;

    // Of this pass
    std::vector<int> _floors, _tried;   // indices of prices, and of ad keys
    int _position = 0;                  // in the floors
    int _moves = 0;
};

}   // namespace ad
