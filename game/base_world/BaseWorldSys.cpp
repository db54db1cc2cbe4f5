#include "game/base_world/BaseWorldSys.h"

#include "engine/base/Single.h"

namespace bworld {

BaseWorldSys* BaseWorldSys::getInstance() {
    return engine::Single<BaseWorldSys>::get();
}
void BaseWorldSys::init() {}
void BaseWorldSys::setTaskPlayerDelegate(TaskPlayerDelegate*) {}
void BaseWorldSys::loadConfigFileDataAsync() {}
void BaseWorldSys::parseConfig() {}
void BaseWorldSys::onSubTaskEnd(const TaskSubItem*, bool) {}

}   // namespace bworld
