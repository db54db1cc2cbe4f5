#include "game/app/delegates/MiniGame2DelegateImpl.h"
#include "game/app/modules/Module.h"
#include "game/minigames/MiniGame2System.h"

namespace {

void preloadPictures(engine::Node*) {
    ministory2::MiniGame2System::getInstance()->preloadPictures();
}

}   // namespace

Module modules::entryStories() {
    return {
        .start =
            [] {
                ministory2::MiniGame2System::getInstance()->setMiniGame2Delegate(MiniGame2DelegateImpl::getInstance());
            },
        .steps = {{LoadStep::people, preloadPictures}},
    };
}
