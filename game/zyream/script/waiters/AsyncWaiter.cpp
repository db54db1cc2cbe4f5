/*
 * Keeps a waiter in its scene's container until its event comes, then takes it out and may run its
 * callback tree.
 */
#include "game/zyream/script/waiters/AsyncWaiter.h"

#include "game/zyream/script/VorbelZyrManager.h"

using namespace engine;

namespace zyream {

AsyncWaiter::AsyncWaiter(VorbelZyrManager* manager, std::string callback) :
    _manager(manager), _callback(std::move(callback)) {}

void AsyncWaiter::addToContainer(AsyncWaiterContainer* container) {
    _container = container;
    container->_waiters.push(this);
}

void AsyncWaiter::onEnd() {
    // The pointer is cleared first, so a second call does nothing.
    if (AsyncWaiterContainer* container = std::exchange(_container, nullptr)) container->_waiters.erase(this);
}

void AsyncWaiter::endAndCall() {
    // `_manager` and `_callback` are still read after the container's reference is gone.
    const RefPtr<AsyncWaiter> hold(this);
    onEnd();
    if (VorbelZyrManager* manager = _manager) manager->runBehaviacTree(_callback);
}

AsyncWaiterContainer::~AsyncWaiterContainer() {
    // Waiters held elsewhere may outlive the container and must not reach back into it.
    for (const auto& waiter : _waiters) waiter->_container = nullptr;
}

}   // namespace zyream
