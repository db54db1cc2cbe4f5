#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/AdPoolPreloader.h"

#include "engine/threads/Tasks.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdFlowLogHandle.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterFactory.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <set>
#include <utility>

namespace ad {

AdPoolPreloader::AdPoolPreloader(AdShowType showType, std::string poolName, std::unique_ptr<PreloadStrategy> strategy) :
    _showType(showType), _poolName(std::move(poolName)), _strategy(std::move(strategy)) {}

void AdPoolPreloader::start(float price, Finished finished, std::function<void()> succeeded) {
    CorvaneTool::AdLog("AdPoolPreloader::start");
    if (_isRunning) return CorvaneTool::AdLog("AdPoolPreloader::上次请求尚未结束，不可执行");
    _isRunning = true;
    _finished = std::move(finished);
    _succeeded = std::move(succeeded);
    _results.clear();

    // The Runner ends its jobs before the ads.
    _strategy->saveDataBeforeStart();
    const auto plan = [this, price] { _strategy->start(price); };
    const auto load = [this] {
        _strategy->saveDataAfterStart();
        _preloadCurrentAd();
    };
    if (_strategy->isNeedSubThread()) return engine::tasks().add(engine::Queue::other, plan, load);
    plan();
    load();
}

// Goes on until a network has to answer. A unit that comes up twice on the way would do so for ever.
void AdPoolPreloader::_preloadCurrentAd() {
    if (std::exchange(_isAsking, true)) return;
    std::set<std::string> seen;
    while (!_awaited && _strategy->_hasCurrentAd && AdConfig::canRequestAd()) {
        const std::string adKey = _strategy->getCurrentAdKey();
        if (!seen.insert(adKey).second) break;
        ask(AdAdapterFactory::getInstance()->getOrCreateAdapter(_showType, adKey, _poolName));
    }
    _isAsking = false;
    if (_awaited) return;
    CorvaneTool::AdLog("AdPoolPreloader[%s]::本次请求全部结束", _poolName.c_str());
    _timers.once("on_pool_preload_finished", 0.1f, [this] { _finish(); });
}

void AdPoolPreloader::ask(AdAdapter* adapter) {
    _awaited = adapter;
    if (!adapter->isCanLoad()) return onLoadFail(adapter);
    if (adapter->isReady()) {
        CorvaneTool::AdLog("AdPoolPreloader::广告本就加载成功直接回调:%s", adapter->adKey.c_str());
        CorvaneTool::AdLog("AdPoolPreloader::广告加载成功: %s", adapter->adKey.c_str());
        return takeResult(true);
    }
    CorvaneTool::AdLog("AdPoolPreloader::开始请求广告:%s", adapter->adKey.c_str());
    adapter->preload(this);
}

void AdPoolPreloader::onLoadSuccess(AdAdapter* adapter) {
    const char* adKey = adapter->adKey.c_str();
    if (adapter != _awaited) return CorvaneTool::AdLog("AdPoolPreloader[%u]::广告超时后加载成功:%s", _showType, adKey);
    CorvaneTool::AdLog("AdPoolPreloader::广告加载成功: %s", adKey);
    logRequestTime(adapter, true);
    _loaded.push_back(adapter);
    takeResult(true);
}

void AdPoolPreloader::onLoadTimeout(AdAdapter* adapter) {
    CorvaneTool::AdLog("AdPoolPreloader::广告加载超时: %s", adapter->adKey.c_str());
    onLoadFail(adapter);
}

void AdPoolPreloader::onLoadFail(AdAdapter* adapter) {
    const char* adKey = adapter->adKey.c_str();
    if (adapter != _awaited) return CorvaneTool::AdLog("AdPoolPreloader::广告超时后加载失败: %s", adKey);
    CorvaneTool::AdLog("AdPoolPreloader::广告加载失败: %s", adKey);
    logRequestTime(adapter, false);
    takeResult(false);
}

void AdPoolPreloader::takeResult(bool isLoaded) {
    _awaited = nullptr;
    _results += isLoaded ? '1' : '0';
    if (isLoaded && _succeeded) _succeeded();
    if (isLoaded)
        _strategy->onAdPreloadSuccess();
    else
        _strategy->onAdPreloadFailed();
    _preloadCurrentAd();
}

void AdPoolPreloader::logRequestTime(const AdAdapter* adapter, bool isLoaded) const {
    AdFlowLogHandle::share(_showType)->addPoolRequestTime(adapter->platform, adapter->adKey, adapter->getRequestTime(),
                                                          isLoaded);
}

void AdPoolPreloader::_finish() {
    _isRunning = false;
    RequestInfo info{.results = _results};
    _strategy->makeRequestEndInfo(info);
    AdFlowLogHandle::share(_showType)->addAdPoolRequestStrategy(_poolName, std::move(info));
    // It may start the next pass.
    std::exchange(_finished, {})(std::exchange(_loaded, {}));
}

}   // namespace ad
