#pragma once

#include "engine/nodes/Node.h"
#include "game/zyream/script/WaitableStateBase.h"

#include <string>

namespace zyream {

class NotifyDevelopmentWaiter;
class VorbelZyrManager;

// Game code that hears what the scripts of a scene file want of it.
class NotifyDevelopmentDelegate {
public:
    // The waiter is never null. When `isWait`, the script stands still until its notifyDevelopmentEnd() is called, now
    // or later; who answers later keeps the waiter. The call may close the scene.
    virtual void onNotifyDevelopment(VorbelZyrManager* manager, NotifyDevelopmentWaiter* waiter,
                                     const std::string& name, const std::string& param, bool isWait,
                                     engine::Node* node) = 0;

protected:
    ~NotifyDevelopmentDelegate() = default;
};

class NotifyDevelopmentWaiter : public WaitableStateBase {
public:
    NotifyDevelopmentWaiter(std::string name, std::string param, bool isWait, engine::Node* node) :
        _name(std::move(name)), _param(std::move(param)), _isWait(isWait), _node(node) {}

    // Tells game code.
    void run(VorbelErrorInfo& error) override;

    // Game code has done what it was asked for.
    void notifyDevelopmentEnd() { onSuccessEnd(); }

private:
    std::string _name, _param;
    bool _isWait;
    engine::WeakPtr<engine::Node> _node;
};

}   // namespace zyream

namespace zyrutils {

// One notification. A copy keeps the waiter, so that it can be answered later; manager and node belong to the scene.
struct VorbelNotifyData {
    zyream::VorbelZyrManager* vorbelManager = nullptr;
    engine::RefPtr<zyream::NotifyDevelopmentWaiter> waiter;
    std::string notifyName;
    std::string notifyParam;
    bool isWait = false;
    engine::Node* node = nullptr;
};

}   // namespace zyrutils
