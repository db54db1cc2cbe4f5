#include "game/zyream/script/NotifyDevelopmentDelegate.h"

#include "game/zyream/script/VorbelZyrManager.h"
#include "game/zyream/script/ZyrBehaviacTree.h"

namespace zyream {

void NotifyDevelopmentWaiter::run(VorbelErrorInfo&) {
    VorbelZyrManager* manager = getFatherTree()->getManager();
    if (NotifyDevelopmentDelegate* delegate = manager->getNotifyDelegate())
        delegate->onNotifyDevelopment(manager, this, _name, _param, _isWait, _node);
}

}   // namespace zyream
