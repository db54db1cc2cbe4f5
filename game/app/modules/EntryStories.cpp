#include "engine/textures/Textures.h"
#include "game/app/delegates/MiniGame2DelegateImpl.h"
#include "game/app/launch/LaunchWelcomePageController.h"
#include "game/app/modules/Module.h"
#include "game/minigames/MiniGame2System.h"

namespace {

void preloadPictures(engine::Node*) {
    const auto* tales = ministory2::MiniGame2System::getInstance();
    if (tales->isMiniStoryAllFinished()) return;
    // They come in place of the welcome page. Its memory is wanted now, for the map's first atlases are about to be
    // made.
    LaunchWelcomePageController::dropPictures();
    tales->preloadPictures();
    engine::textures().addImageAsync("wall.png");   // of their rooms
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
