/*
 * Runs a behaviour tree once per event: the first tick happens inside runBehaviacTree, and only a
 * tree still running after it joins the manager for more. When a tick gives a result, the callback
 * hears it and the agent may be destroyed. Slow actions are polled through a shared status that
 * their callback fills in.
 */
#include "game/zyr_utils/agents/ZUBehaviacTree.h"

#include "engine/base/Single.h"
#include "game/zyr_utils/agents/ZUBehaviacTreeManger.h"

#include <utility>

using behaviac::EBTStatus;

namespace zyrutils {

ZUBehaviacTree::~ZUBehaviacTree() {
    if (auto* manager = engine::Single<ZUBehaviacTreeManger>::peek()) manager->_removeBehaviacTree(this);
}

bool ZUBehaviacTree::loadBt(const std::string& name) {
    const std::string path = name.substr(0, name.find(".xml"));
    if (!btload(path)) return false;
    btsetcurrent(path);
    return true;
}

void ZUBehaviacTree::runBehaviacTree(const Data& data, Done done, bool releaseWhenDone) {
    if (isDestroyed()) return;
    _running = true;
    _releaseWhenDone = releaseWhenDone;
    setData(data);
    _doneCallback = std::move(done);
    _update();
    if (isRunning()) ZUBehaviacTreeManger::getInstance()->_addBehaviacTree(this);
}

void ZUBehaviacTree::_update() {
    if (!isRunning()) return;
    const EBTStatus status = btexec();
    if (status == behaviac::BT_RUNNING || isDestroyed()) return;

    // Cleared before the callback, so that a run started there and still going saves the agent
    // from destroy_ below.
    _running = false;
    if (const Done done = std::exchange(_doneCallback, {})) done(status == behaviac::BT_SUCCESS);
    if (_releaseWhenDone && !_running) destroy_();
}

EBTStatus ZUBehaviacTree::_runIntervalAction(std::string_view name, const std::function<void(Done)>& action) {
    if (_intervalActionStatus && name == _intervalActionName) {
        const EBTStatus status = *_intervalActionStatus;
        if (status != behaviac::BT_RUNNING) _intervalActionStatus = nullptr;
        return status;
    }
    _intervalActionName = name;
    // Even an action that calls back at once is answered with BT_RUNNING now; its result is read
    // in the next call.
    _intervalActionStatus = std::make_shared<EBTStatus>(behaviac::BT_RUNNING);
    if (action) {
        action([status = _intervalActionStatus](bool success) {
            *status = success ? behaviac::BT_SUCCESS : behaviac::BT_FAILURE;
        });
    }
    return behaviac::BT_RUNNING;
}

}   // namespace zyrutils
