// What the world's facade offers of the tasks.

#include "game/base_world/BaseWorldSys.h"
#include "game/base_world/tasks/TaskPlayer.h"

namespace bworld {

bool BaseWorldSys::isTaskRunnable(const std::string& taskId) {
    std::vector<TaskSubItem*> steps;
    TaskSys::getInstance()->getTriggeredSubTasks(steps);
    return std::ranges::any_of(steps, [&](const TaskSubItem* step) {
        return step->getParentNode()->getNodeId() == taskId && isReadyForStoryRes(step->getStoryId());
    });
}

void BaseWorldSys::runTask(const std::string& taskId, const std::function<void(bool)>& done) {
    TaskPlayer::getInstance()->runTask(taskId, done);
}

}   // namespace bworld
