#include "game/base_world/tasks/TaskUpdateChecker.h"

#include "game/base_world/tasks/TaskSys.h"

#include <algorithm>

namespace bworld {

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

void TaskUpdateChecker::_check(const MultiLinkNode::Nodes& layer) {
    for (MultiLinkNode* node : layer) {
        for (MultiLinkNode* head : node->getFirstChildNodes()) {
            if (!head->isNodeFinish()) continue;
            MultiLinkNode::Nodes open;
            MultiLinkUtils::getNextTriggeredLinkNodes(head, open);
            if (!open.empty()) _traverseUpwards(node);
        }
    }
}

void TaskUpdateChecker::_traverseUpwards(MultiLinkNode* node) {
    for (; node && node->isNodeFinish(); node = node->getParentNode()) node->setNodeFinish(false);
}

}   // namespace bworld
