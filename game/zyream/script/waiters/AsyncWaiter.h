#pragma once

#include "engine/base/Containers.h"
#include "game/zyream/script/VorbelErrorInfo.h"

#include <string>

namespace zyream {

class AsyncWaiterContainer;
class VorbelZyrManager;

// Runs a tree when something has ended, while the tree that asked for it has long gone on.
// Lives in the container of its scene's scripts until then.
class AsyncWaiter : public engine::Ref {
public:
    // `callback` is a tree file.
    AsyncWaiter(VorbelZyrManager* manager, std::string callback);

    // Starts what is waited for.
    virtual void run(VorbelErrorInfo& error) = 0;

    void addToContainer(AsyncWaiterContainer* container);

protected:
    // Leaves the container; it may be freed by this.
    void onEnd();
    void endAndCall();

private:
    friend class AsyncWaiterContainer;
    engine::WeakPtr<VorbelZyrManager> _manager;
    std::string _callback;
    AsyncWaiterContainer* _container = nullptr;
};

class AsyncWaiterContainer {
public:
    AsyncWaiterContainer() = default;
    AsyncWaiterContainer(const AsyncWaiterContainer&) = delete;
    AsyncWaiterContainer& operator=(const AsyncWaiterContainer&) = delete;

protected:
    ~AsyncWaiterContainer();

private:
    friend class AsyncWaiter;
    engine::RefVector<AsyncWaiter> _waiters;
};

}   // namespace zyream
