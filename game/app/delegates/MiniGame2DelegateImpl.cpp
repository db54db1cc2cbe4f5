/*
 * Connects the entry stories to the app: it opens their levels, leaves their scene when they are
 * finished, and reads and changes the player's stars.
 */
#include "game/app/delegates/MiniGame2DelegateImpl.h"

#include "engine/app/Stage.h"
#include "game/app/delegates/PlayerProps.h"
#include "game/app/levels/Levels.h"
#include "game/app/player/UserDataManager.h"
#include "game/minigames/MiniGame2System.h"

void MiniGame2DelegateImpl::miniStoryLevelStart(const ministory2::StoryCfg& cfg) {
    // Nobody is held in a story whose level can't be played.
    if (Levels::getInstance()->openStoryLevel(cfg) == Levels::Opening::broken)
        ministory2::MiniGame2System::getInstance()->leaveStories();
}

void MiniGame2DelegateImpl::miniStoryAllFinished() {
    engine::stage().pop();
}

int MiniGame2DelegateImpl::getStarNum() {
    return UserDataManager::getInstance()->getStarNum();
}

// Goes through playerprops so that the map's star counter is refreshed too.
void MiniGame2DelegateImpl::changeStarNum(int delta) {
    playerprops::changeStars(delta);
}
