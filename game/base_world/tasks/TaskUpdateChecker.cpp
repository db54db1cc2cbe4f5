#include "game/base_world/tasks/TaskUpdateChecker.h"

#include "game/base_world/tasks/TaskSys.h"

#include <algorithm>
#include <set>

namespace bworld {

namespace {

// Several steps may share a story. Each telling counts for one of them.
void finishToldSteps() {
    std::set<std::string> booked;
    std::vector<TaskSubItem*> unbooked;
    for (const auto& [id, task] : TaskSys::getInstance()->getTaskItemMap()) {
        MultiLinkNode::Nodes steps;
        MultiLinkUtils::getAllChildNodes(task, steps);
        for (MultiLinkNode* node : steps) {
            auto* step = static_cast<TaskSubItem*>(node);
            if (step->getStoryId().empty() || !step->isTold()) continue;
            if (step->isNodeFinish() || !step->isEndTriggered())
                booked.insert(step->getStoryId());
            else
                unbooked.push_back(step);
        }
    }
    for (TaskSubItem* step : unbooked)
        if (booked.insert(step->getStoryId()).second) step->setNodeFinish(true);
}

// Active, or as soon as the player reaches its parent: that one may come after other new work.
bool isOpen(MultiLinkNode* node) {
    return !node->isNodeFinish() && node->isPreNodesFinish() && node->isStartTriggered();
}

bool isClosedByTrigger(const MultiLinkNode* node) {
    return !node->getEndTriggerName().empty() && node->isEndTriggered();
}

}   // namespace

void TaskUpdateChecker::checkDownTo(MultiLinkNodeType lowest, const std::string& partId) {
    TaskSys* tasks = TaskSys::getInstance();
    for (const auto& [id, part] : tasks->getTaskPartMap()) {
        if (!partId.empty() && id != partId) continue;
        MultiLinkNode::Nodes layer{part};
        _check(layer);
        for (int type = MLNT_CHAPTER; type <= lowest; ++type) {
            MultiLinkNode::Nodes below;
            for (MultiLinkNode* node : layer) MultiLinkUtils::getAllChildNodes(node, below);
            layer = std::move(below);
            if (type == MLNT_SECTION) {
                for (MultiLinkNode* section : layer) tasks->loadTaskSectionChain(static_cast<TaskSection*>(section));
            }
            _check(layer);
        }
    }
}

void TaskUpdateChecker::finishWhatIsWhole() {
    finishToldSteps();
    const auto finish = [](const auto& nodes) {
        for (const auto& [id, node] : nodes) {
            MultiLinkNode::Nodes below;
            MultiLinkUtils::getAllChildNodes(node, below);
            if (below.empty() || node->isNodeFinish() || !node->isEndTriggered()) continue;
            if (std::ranges::all_of(below, &MultiLinkNode::isNodeFinish)) node->setNodeFinish(true);
        }
    };
    const TaskSys* tasks = TaskSys::getInstance();
    finish(tasks->getTaskItemMap());
    finish(tasks->getTaskSectionMap());
    finish(tasks->getTaskChapterMap());
}

void TaskUpdateChecker::openAbove(MultiLinkNode* node) {
    if (node->getNodeType() != MLNT_SUBTASK && isOpen(node)) _traverseUpwards(node->getParentNode());
}

void TaskUpdateChecker::_check(const MultiLinkNode::Nodes& layer) {
    for (MultiLinkNode* node : layer) {
        MultiLinkNode::Nodes below;
        MultiLinkUtils::getAllChildNodes(node, below);
        if (std::ranges::any_of(below, isOpen)) _traverseUpwards(node);
    }
}

void TaskUpdateChecker::_traverseUpwards(MultiLinkNode* node) {
    for (; node && node->isNodeFinish() && !isClosedByTrigger(node); node = node->getParentNode())
        node->setNodeFinish(false);
}

}   // namespace bworld
