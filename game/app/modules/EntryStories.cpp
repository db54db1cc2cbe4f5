#include "game/app/delegates/MiniGame2DelegateImpl.h"
#include "game/app/modules/Module.h"
#include "game/minigames/MiniGame2System.h"

Module modules::entryStories() {
    return {
        .start =
            [] {
                ministory2::MiniGame2System::getInstance()->setMiniGame2Delegate(MiniGame2DelegateImpl::getInstance());
            },
    };
}
