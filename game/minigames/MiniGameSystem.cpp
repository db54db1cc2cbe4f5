#include "game/minigames/MiniGameSystem.h"

#include "engine/base/Single.h"

namespace minigame {

MiniGameSystem* MiniGameSystem::getInstance() {
    return engine::Single<MiniGameSystem>::get();
}
void MiniGameSystem::showMiniGameIcon(engine::Node*) {}
bool MiniGameSystem::showMiniGameBoardWithFirstScene(engine::Node*) {
    return false;
}

}   // namespace minigame
