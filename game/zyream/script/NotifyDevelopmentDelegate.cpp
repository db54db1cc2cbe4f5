/*
 * Carries a script's notification to the delegate of its scene's manager, if there is one, and
 * gives handlers the means to answer later.
 */
#include "game/zyream/script/NotifyDevelopmentDelegate.h"

#include "engine/base/Text.h"
#include "game/zyream/script/VorbelZyrManager.h"
#include "game/zyream/script/ZyrBehaviacTree.h"

namespace zyream {

void NotifyDevelopmentWaiter::run(VorbelErrorInfo&) {
    VorbelZyrManager* manager = getFatherTree()->getManager();
    if (NotifyDevelopmentDelegate* delegate = manager->getNotifyDelegate())
        delegate->onNotifyDevelopment(manager, this, _name, _param, _isWait, _node);
}

}   // namespace zyream

namespace zyrutils {

std::function<void()> VorbelNotifyData::keepAnswer() const {
    // With nothing to wait for, the caller still gets a function that it can call without a check.
    if (!waiter || !isWait) return [] {};
    waiter->keep();
    // The captured reference keeps the waiter alive until the answer is dropped.
    return [waiter = waiter] { waiter->notifyDevelopmentEnd(); };
}

std::vector<std::string> VorbelNotifyData::words() const {
    // "a，b,,c" gives "a", "b" and "c".
    return engine::split(engine::replaceAll(notifyParam, "，", ","), ",", engine::EmptyPieces::drop);
}

}   // namespace zyrutils
