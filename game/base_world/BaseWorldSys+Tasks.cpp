#include "game/base_world/BaseWorldSys.h"
#include "game/base_world/tasks/TaskPlayer.h"

namespace bworld {

void BaseWorldSys::init() {
    setTaskPlayerDelegate(this);
}

void BaseWorldSys::setTaskPlayerDelegate(TaskPlayerDelegate* delegate) {
    TaskPlayer::getInstance()->registerDelegate(delegate);
}

void BaseWorldSys::parseTaskChain() {
    const std::string name = _delegate ? _delegate->getTaskConfigFileName() : "";
    TaskSys::getInstance()->parseFile(name.empty() ? "taskChain.pb" : name, true);
}

bool BaseWorldSys::isTaskRunnable(const std::string& taskId) const {
    std::vector<TaskSubItem*> steps;
    TaskSys::getInstance()->getTriggeredSubTasks(steps);
    return std::ranges::any_of(steps, [&](const TaskSubItem* step) {
        return step->getParentNode()->getNodeId() == taskId && isReadyForStoryRes(step->getStoryId());
    });
}

void BaseWorldSys::runTask(const std::string& taskId, const std::function<void(bool)>& done) {
    TaskPlayer::getInstance()->runTask(taskId, done);
}

void BaseWorldSys::getTaskChainAbTestGroupList(std::vector<std::string>& groups) const {
    if (_delegate) _delegate->getTaskChainAbTestGroupList(groups);
}

}   // namespace bworld
