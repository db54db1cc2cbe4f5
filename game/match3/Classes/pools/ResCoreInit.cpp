/*
 * Brings in the core files first and then fills the pools, either within one call or spread over
 * scheduler callbacks. Both ways share one list of steps, one for each preload entry. The spread
 * way polls the loader until it has finished, then runs one step per callback and calls the finish
 * callback after the last.
 */
#include "game/match3/Classes/pools/ResCoreInit.h"

#include "engine/schedule/Scheduler.h"
#include "game/match3/Classes/pools/CtlGamePool.h"
#include "game/match3/Classes/pools/ResAsyncMgr.h"
#include "game/zyr_utils/loading/ResLoader.h"

#include <utility>

namespace {

constexpr float kFilesShare = 90;   // of the progress
constexpr float kStepInterval = 0.02f;
constexpr char kNextStep[] = "_loadNextFunAsync";

zyrutils::ResLoader* coreFiles() {
    return match3::ResAsyncMgr::getInstance()->loaderOf(M3_CORE);
}

}   // namespace

ResCoreInit::~ResCoreInit() {
    engine::scheduler().cancelAll(this);
}

void ResCoreInit::loadRes() {
    if (std::exchange(_loaded, true)) return;
    coreFiles()->startLoad();
    _initLoadFuns();
    for (const auto& step : _steps) step();
}

void ResCoreInit::loadResAsync(std::function<void(float)> progress, std::function<void()> finish) {
    if (std::exchange(_loaded, true)) return;
    _progress = std::move(progress);
    _finish = std::move(finish);
    _initLoadFuns();
    // File progress is scaled to its share: 50 percent of the files is reported as 45.
    const auto report = [this](float percent) {
        if (_progress) _progress(percent * kFilesShare / 100);
    };
    coreFiles()->startLoadAsync(_life.guard(report), {});
    _waitForFiles();
}

void ResCoreInit::_initLoadFuns() {
    for (const s_ccb_preload& entry : CtlGamePool::getPreloadCCB())
        _steps.emplace_back([entry] { CtlGamePool::getInstance()->initCCBPoolByUpdate(entry); });
}

// The launch may have started the loader long ago, and a loader tells its end only to who started it.
void ResCoreInit::_waitForFiles() {
    if (coreFiles()->isFinished()) return _loadNextFunAsync();
    engine::scheduler().once(this, kNextStep, 0, [this](float) { _waitForFiles(); });
}

void ResCoreInit::_loadNextFunAsync() {
    if (_nextStep >= _steps.size()) {
        // The callback is moved out of the member before it runs, so it can't be called a second
        // time. With no steps at all it runs at once.
        if (const auto finish = std::exchange(_finish, {})) finish();
        return;
    }
    _steps[_nextStep++]();
    engine::scheduler().once(this, kNextStep, kStepInterval, [this](float) { _loadNextFunAsync(); });
    // The index has already moved on, so with 10 steps the third reports 90 + 10 * 3 / 10 = 93.
    if (_progress) _progress(kFilesShare + (100 - kFilesShare) * float(_nextStep) / float(_steps.size()));
}
