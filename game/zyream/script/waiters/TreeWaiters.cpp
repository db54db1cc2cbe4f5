#include "game/zyream/script/waiters/TreeWaiters.h"

#include "game/zyream/script/ZyrBehaviacTree.h"

using namespace engine;

namespace zyream {

void SubTreeWaiter::run(VorbelErrorInfo&) {
    const RefPtr<VorbelZyrManager> manager(_manager.get());
    zyr::ZyrBehaviacTree* tree =
        manager ? manager->createBehaviacTree(_start.file, _start.bools, _start.texts) : nullptr;
    if (!tree) return onFailureEnd();
    tree->addZyrBehaviacTreeDelegate(this);
    tree->runBehaviacTree();
}

void LoopWaiter::goOn() {
    const RefPtr<LoopWaiter> hold(this);
    _isStarting = true;
    while (startPass() && _hasPassEnded) {
    }
    _isStarting = false;
}

// False when there is none: the loop has ended, nobody waits for it any more, or it goes on with the next update.
bool LoopWaiter::startPass() {
    if (getRunningState() != behaviac::BT_RUNNING || !getFatherTree()) return false;
    const RefPtr<VorbelZyrManager> manager(getFatherTree()->getManager());
    if (!manager || !manager->takeLoopPass(this)) return false;

    ++_times;
    _hasPassEnded = false;
    zyr::ZyrBehaviacTree* tree = manager->createBehaviacTree(_body.file, _body.bools, _body.texts);
    if (!tree) {
        onFailureEnd();
        return false;
    }
    tree->addZyrBehaviacTreeDelegate(this);
    tree->setLoopWaiter(this);
    tree->runBehaviacTree();
    return true;
}

void LoopWaiter::onTreeRunningEnd(zyr::ZyrBehaviacTree*, behaviac::EBTStatus, const std::string&) {
    _hasPassEnded = true;
    if (!_isStarting) goOn();   // else the call that started this pass starts the next one
}

}   // namespace zyream
