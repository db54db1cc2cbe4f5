#pragma once

#include "engine/base/RefPtr.h"
#include "game/zyream/script/VorbelErrorInfo.h"
#include "kits/behaviac/Agent.h"

namespace zyr {
class ZyrBehaviacTree;
}

namespace zyream {

// Something that the script of a scene waits for: a timeline, a video, an answer from game code.
//
// It ends once, and then wakes its tree if that has asked for it already. Whoever may end it late keeps a reference;
// the tree may be gone by then, and nothing happens.
class WaitableStateBase : public engine::Ref {
public:
    // Starts what is waited for. The tree holds this wait already.
    virtual void run(VorbelErrorInfo& error) = 0;

    behaviac::EBTStatus getRunningState() const { return _runningState; }

    void onSuccessEnd() { end(behaviac::BT_SUCCESS); }
    void onFailureEnd() { end(behaviac::BT_FAILURE); }

    // The tree that waits; null as soon as it holds another wait or none.
    void setFatherTree(zyr::ZyrBehaviacTree* tree) { _fatherTree = tree; }
    zyr::ZyrBehaviacTree* getFatherTree() const { return _fatherTree; }

private:
    void end(behaviac::EBTStatus how);

    zyr::ZyrBehaviacTree* _fatherTree = nullptr;
    behaviac::EBTStatus _runningState = behaviac::BT_RUNNING;
};

}   // namespace zyream
