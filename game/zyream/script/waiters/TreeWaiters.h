#pragma once

#include "game/zyream/script/VorbelZyrManager.h"
#include "game/zyream/script/waiters/WaitableStateBase.h"

#include <string>

namespace zyr {

// A wait that hears how another tree ends.
class ZyrBehaviacTreeDelegate : public zyream::WaitableStateBase {
public:
    virtual void onTreeRunningEnd(ZyrBehaviacTree* tree, behaviac::EBTStatus status, const std::string& name) = 0;
};

}   // namespace zyr

namespace zyream {

// What a tree hands to those that it starts.
struct TreeStart {
    std::string file;
    VorbelZyrManager::BoolParameters bools;
    VorbelZyrManager::TextParameters texts;
};

// Until another tree ends, however it does.
class SubTreeWaiter : public zyr::ZyrBehaviacTreeDelegate {
public:
    // The tree runs in the scene of `manager`; without one the wait fails at once.
    SubTreeWaiter(TreeStart start, VorbelZyrManager* manager) : _start(std::move(start)), _manager(manager) {}
    void run(VorbelErrorInfo& error) override;
    void onTreeRunningEnd(zyr::ZyrBehaviacTree*, behaviac::EBTStatus, const std::string&) override { onSuccessEnd(); }

private:
    TreeStart _start;
    engine::WeakPtr<VorbelZyrManager> _manager;
};

// Runs a tree again and again, until one of these runs ends the loop.
class LoopWaiter : public zyr::ZyrBehaviacTreeDelegate {
public:
    explicit LoopWaiter(TreeStart body) : _body(std::move(body)) {}
    void run(VorbelErrorInfo&) override { goOn(); }

    int getLoopTimes() const { return _times; }   // the current pass, from 1
    void onLoopEnd() { onSuccessEnd(); }          // for the body

    // Starts passes until one takes its time, or the scene has had enough of them for now.
    void goOn();
    void onTreeRunningEnd(zyr::ZyrBehaviacTree* tree, behaviac::EBTStatus status, const std::string& name) override;

private:
    bool startPass();

    TreeStart _body;
    int _times = 0;
    bool _isStarting = false, _hasPassEnded = false;
};

}   // namespace zyream
