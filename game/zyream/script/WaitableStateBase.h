#pragma once

#include "engine/base/RefPtr.h"
#include "game/zyream/script/VorbelErrorInfo.h"
#include "kits/behaviac/Agent.h"

namespace zyr {
class ZyrBehaviacTree;
}

namespace zyream {

class VorbelZyrManager;

// Something that the script of a scene waits for: a timeline, a video, an answer from game code.
//
// It ends once and then wakes its tree, if that has asked for it already. Whoever may end it late keeps a reference;
// the tree may be gone by then, and nothing happens.
class WaitableStateBase : public engine::Ref {
public:
    // Starts what is waited for.
    virtual void run(VorbelErrorInfo& error) = 0;

    behaviac::EBTStatus getRunningState() const { return _runningState; }
    // How it went, where success alone doesn't tell.
    virtual int getOutcome() const { return 0; }

    void onSuccessEnd();
    void onFailureEnd();

    // The tree that waits; null as soon as it holds another wait or none.
    void setFatherTree(zyr::ZyrBehaviacTree* tree) { _fatherTree = tree; }
    zyr::ZyrBehaviacTree* getFatherTree() const { return _fatherTree; }
    void setVorbelZyrManager(VorbelZyrManager* manager);
    VorbelZyrManager* getVorbelZyrManager() const { return _manager; }

protected:
    // Ends it without waking the tree, for what fails at the start.
    void refuse() { _runningState = behaviac::BT_FAILURE; }

private:
    void end(behaviac::EBTStatus how);

    zyr::ZyrBehaviacTree* _fatherTree = nullptr;
    engine::WeakPtr<VorbelZyrManager> _manager;
    behaviac::EBTStatus _runningState = behaviac::BT_RUNNING;
};

}   // namespace zyream
