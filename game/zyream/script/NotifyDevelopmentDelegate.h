#pragma once

#include "engine/nodes/Node.h"
#include "game/zyream/script/waiters/WaitableStateBase.h"

#include <functional>
#include <string>
#include <vector>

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
    // Game code will tell so later; nobody answers in its place.
    void keep() { _isKept = true; }
    bool isKept() const { return _isKept; }

private:
    std::string _name, _param;
    bool _isWait;
    bool _isKept = false;
    engine::WeakPtr<engine::Node> _node;
};

}   // namespace zyream

namespace zyrutils {

// One notification; manager and node belong to the scene. A script that waits goes on when the handler returns, unless
// the handler keeps the answer.
struct VorbelNotifyData {
    zyream::VorbelZyrManager* vorbelManager = nullptr;
    engine::RefPtr<zyream::NotifyDevelopmentWaiter> waiter;
    std::string notifyName;
    std::string notifyParam;
    bool isWait = false;
    engine::Node* node = nullptr;

    // The script waits until the result is called. Calling it twice, or after the scene has gone, does no harm.
    [[nodiscard]] std::function<void()> keepAnswer() const;
    // Of the parameter: what stands between its commas, narrow or wide, without empty pieces.
    std::vector<std::string> words() const;
};

}   // namespace zyrutils
