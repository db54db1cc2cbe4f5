#include "game/zyream/script/waiters/WaitableStateBase.h"

#include "game/zyream/script/ZyrBehaviacTree.h"

namespace zyream {

void WaitableStateBase::end(behaviac::EBTStatus how) {
    if (_runningState != behaviac::BT_RUNNING) return;
    const engine::RefPtr<WaitableStateBase> hold(this);   // the tree lets go of it
    _runningState = how;
    if (_fatherTree) _fatherTree->updateBySubTree();
}

}   // namespace zyream
