#include "game/app/player/LevelTypeManager.h"

#include "game/app/player/UserGroupManager.h"

int LevelTypeManager::getLevelType() const {
    return UserGroupManager::getInstance()->getUserGroup();
}
