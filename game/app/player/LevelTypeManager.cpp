#include "game/app/player/LevelTypeManager.h"

#include "engine/base/Single.h"
#include "game/app/player/UserGroupManager.h"

LevelTypeManager* LevelTypeManager::getInstance() {
    return engine::Single<LevelTypeManager>::get();
}

int LevelTypeManager::getLevelType() const {
    return UserGroupManager::getInstance()->getUserGroup();
}
