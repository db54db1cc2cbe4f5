#include "game/base_world/tasks/TaskPlayer.h"

#include "engine/base/Single.h"
#include "game/base_world/BaseWorldSys.h"
#include "game/base_world/objects/ObjectSys.h"
#include "game/base_world/objects/OpenEnd.h"
#include "game/base_world/saves/UserData.h"

namespace bworld {

namespace {

void answer(const std::function<void(bool)>& done, bool success) {
    if (done) done(success);
}

// Runs the function when the last copy of what this returns is gone.
std::shared_ptr<void> whenLetGo(std::function<void()> f) {
    return std::shared_ptr<void>(nullptr, [f = std::move(f)](void*) { f(); });
}

// Null when none is open.
TaskSubItem* firstOpenStep(MultiLinkNode* task) {
    std::vector<TaskSubItem*> steps;
    TaskSys::getTriggeredNodes(task, steps);
    return steps.empty() ? nullptr : steps.front();
}

TaskSubItem* firstAutomaticStep() {
    std::vector<TaskItem*> tasks;
    TaskSys::getInstance()->getTriggeredTasks(tasks);
    for (TaskItem* task : tasks)
        if (TaskSubItem* step = task->isAutomatic() ? firstOpenStep(task) : nullptr) return step;
    return nullptr;
}

}   // namespace

TaskPlayer::TaskPlayer() {
    init();
}

TaskPlayer::~TaskPlayer() {
    if (TaskSys* tasks = engine::Single<TaskSys>::peek()) tasks->unRegisterMultiLinkNodeDelegate(this);
}

bool TaskPlayer::init() {
    TaskSys::getInstance()->registerMultiLinkNodeDelegate(this);
    return true;
}

void TaskPlayer::runTask(const std::string& taskId, const std::function<void(bool)>& done) {
    const auto& tasks = TaskSys::getInstance()->getTaskItemMap();
    const auto found = tasks.find(taskId);
    TaskSubItem* step = found == tasks.end() ? nullptr : firstOpenStep(found->second);
    if (!step) return answer(done, false);
    _playStory(step, done);
}

bool TaskPlayer::resumeAutoTask() {
    TaskSubItem* step = _underWay.empty() ? firstAutomaticStep() : nullptr;
    if (step) _playStory(step);
    return !_underWay.empty();
}

bool TaskPlayer::isAutoTaskDue() const {
    const TaskSubItem* step = firstAutomaticStep();
    return step && BaseWorldSys::getInstance()->isReadyForStoryRes(step->getStoryId());
}

void TaskPlayer::onNodeFinish(const MultiLinkNode* node) {
    const bool isStep = node->getNodeType() == MLNT_SUBTASK;
    if (isStep) _delegates.tell(&TaskPlayerDelegate::onSubTaskEnd, static_cast<const TaskSubItem*>(node), true);
    _delegates.tell(&TaskPlayerDelegate::onStoryPutOff);
    if (!node->isAutomatic() || !(isStep || node->getNodeType() == MLNT_TASK)) return;
    for (MultiLinkNode* next : node->getNextNodes()) {
        if (!next->isActive()) continue;
        if (TaskSubItem* step = isStep ? static_cast<TaskSubItem*>(next) : firstOpenStep(next)) _playStory(step);
    }
}

void TaskPlayer::onStartTriggered(const MultiLinkNode* node) {
    if (node->isAutomatic() && node->getNodeType() == MLNT_SUBTASK)
        _playStory(static_cast<TaskSubItem*>(const_cast<MultiLinkNode*>(node)));
    else
        _delegates.tell(&TaskPlayerDelegate::onStoryPutOff);
}

void TaskPlayer::_playStory(TaskSubItem* subTask, const Done& done) {
    BaseWorldSys* world = BaseWorldSys::getInstance();
    const std::string& story = subTask->getStoryId();
    if (_underWay.contains(subTask) || !world->getBaseWorldDelegate()) return answer(done, false);
    if (!world->isReadyForStoryRes(story)) {
        // Only a story that nobody waits for is put off: who asked for one asks again.
        if (!done) return _delegates.tell(&TaskPlayerDelegate::onStoryPutOff);
        return done(false);
    }

    _underWay.insert(subTask);
    _delegates.tell(&TaskPlayerDelegate::onStoryStart, story);
    _delegates.tell(&TaskPlayerDelegate::onSubTaskStart, subTask);
    const OpenEnd end(_life.guard([this, subTask, done](bool isWhole) {
        _underWay.erase(subTask);
        if (isWhole)
            storySucceeded(subTask, done);
        else
            storyFailed(subTask, done);
    }));
    // A story that is broken off runs neither of its callbacks, and lets both go.
    const auto hold = whenLetGo([end] { end.giveUp(); });
    world->getBaseWorldDelegate()->playStory(
        story, [end, hold] { end(true); },
        [end, hold] {
            if (!end.isOpen()) return;
            end(false);
            if (BaseWorldDelegate* delegate = BaseWorldSys::getInstance()->getBaseWorldDelegate())
                delegate->stopStory();
        });
}

void TaskPlayer::storySucceeded(TaskSubItem* subTask, const Done& done) {
    UserData::getInstance()->setStoryFinish(subTask->getStoryId(), true);
    _delegates.tell(&TaskPlayerDelegate::onStoryEnd, subTask->getStoryId(), true);
    MultiLinkUtils::checkChainCompletion(subTask);
    // The player gets the map back, to do what fires the end trigger. Meanwhile another task may play by itself.
    if (!subTask->isNodeFinish()) {
        _delegates.tell(&TaskPlayerDelegate::onSubTaskEnd, subTask, false);
        _delegates.tell(&TaskPlayerDelegate::onStoryPutOff);
    }
    ObjectSys::getInstance()->saveObjectsUserData();
    answer(done, true);
}

void TaskPlayer::storyFailed(TaskSubItem* subTask, const Done& done) {
    _delegates.tell(&TaskPlayerDelegate::onStoryEnd, subTask->getStoryId(), false);
    _delegates.tell(&TaskPlayerDelegate::onSubTaskEnd, subTask, false);
    answer(done, false);
}

}   // namespace bworld
