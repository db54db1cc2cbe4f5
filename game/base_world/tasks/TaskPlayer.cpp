#include "game/base_world/tasks/TaskPlayer.h"

#include "engine/base/Single.h"

namespace bworld {

TaskPlayer* TaskPlayer::getInstance() {
    return engine::Single<TaskPlayer>::get();
}
void TaskPlayer::resumeAutoTask() {}

}   // namespace bworld
