#include "engine/base/Single.h"
#include "game/base_world/BaseWorldSys.h"
#include "game/base_world/behaviors/BaseWorldBtLoader.h"
#include "game/base_world/characters/Character.h"
#include "game/base_world/tasks/TaskSys.h"
#include "game/base_world/triggers/TriggerModule.h"

using engine::Single;

namespace bworld {

BaseWorldSys* BaseWorldSys::getInstance() {
    return Single<BaseWorldSys>::get();
}
void BaseWorldSys::init() {}
void BaseWorldSys::setTaskPlayerDelegate(TaskPlayerDelegate*) {}
void BaseWorldSys::loadConfigFileDataAsync() {}
void BaseWorldSys::parseConfig() {}

TaskPlayer* TaskPlayer::getInstance() {
    return Single<TaskPlayer>::get();
}
void TaskPlayer::resumeAutoTask() {}

TaskSys* TaskSys::getInstance() {
    return Single<TaskSys>::get();
}
void TaskSys::registerMultiLinkNodeDelegate(MultiLinkNodeDelegate*) {}

Character* Character::createWith(const std::string&, const std::string&) {
    return nullptr;
}

}   // namespace bworld

namespace trigger {

TriggerModule* TriggerModule::getInstance() {
    return Single<TriggerModule>::get();
}
bool TriggerModule::parseFile(const std::string&) {
    return false;
}
void TriggerModule::setBool(const std::string&, bool) {}

}   // namespace trigger

void behaviac::BaseWorldBtLoader::addMetaToZyrLader() {}
