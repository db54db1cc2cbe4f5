#include "engine/base/Single.h"
#include "game/base_story/Classes/Module/BaseStorySystem.h"

base_story::BaseStorySystem* base_story::BaseStorySystem::getInstance() {
    return engine::Single<BaseStorySystem>::get();
}
