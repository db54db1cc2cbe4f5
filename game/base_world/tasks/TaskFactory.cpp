#include "game/base_world/tasks/TaskFactory.h"

#include "engine/base/Single.h"

namespace bworld {

TaskFactory* TaskFactory::getInstance() {
    return engine::Single<TaskFactory>::get();
}

}   // namespace bworld
