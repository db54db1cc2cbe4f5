#include "game/base_world/tasks/TaskSys.h"

#include "engine/base/Single.h"

namespace bworld {

TaskSys* TaskSys::getInstance() {
    return engine::Single<TaskSys>::get();
}
void TaskSys::registerMultiLinkNodeDelegate(MultiLinkNodeDelegate*) {}

}   // namespace bworld
