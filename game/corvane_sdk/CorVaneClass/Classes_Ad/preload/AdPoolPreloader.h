#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTypes.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/PreloadStrategy.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/Timers.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdListeners.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace ad {

// Loads the units of one pool one after the other, for as long as its strategy names another. Only the answer of the
// unit whose turn it is counts for the pass.
class AdPoolPreloader : private AdPreloadListener {
public:
    using Finished = std::function<void(const std::vector<AdAdapter*>& loaded)>;

    AdPoolPreloader(AdShowType showType, std::string poolName, std::unique_ptr<PreloadStrategy> strategy);

    // `price`: of the best ad in stock. `succeeded` runs after each load, `finished` in a later frame than this;
    // neither does when a pass is running already.
    void start(float price, Finished finished, std::function<void()> succeeded = {});
    bool isRunning() const { return _isRunning; }

    void reloadModel() { _strategy->reloadModel(); }

private:
    void _preloadCurrentAd();
    void ask(AdAdapter* adapter);
    void takeResult(bool isLoaded);
    void logRequestTime(const AdAdapter* adapter, bool isLoaded) const;
    void _finish();

    void onLoadSuccess(AdAdapter* adapter) override;
    void onLoadTimeout(AdAdapter* adapter) override;
    void onLoadFail(AdAdapter* adapter) override;

    const AdShowType _showType;
    const std::string _poolName;
    const std::unique_ptr<PreloadStrategy> _strategy;

    bool _isRunning = false;
    bool _isAsking = false;          // inside `_preloadCurrentAd`
    AdAdapter* _awaited = nullptr;   // whose turn it is
    std::string _results;
    std::vector<AdAdapter*> _loaded;
    Finished _finished;
    std::function<void()> _succeeded;
    Timers _timers;
};

}   // namespace ad
