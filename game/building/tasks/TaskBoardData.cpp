#include "game/building/tasks/TaskBoardData.h"

#include "game/base_world/tasks/MultiLinkUtils.h"
#include "game/base_world/tasks/TaskSys.h"
#include "game/building/BuildingNames.h"
#include "game/building/tasks/TaskItem.h"

#include <algorithm>
#include <set>

using bworld::MultiLinkNode;

namespace building {

namespace {

// For a trigger: nothing of it can be played now.
bool isWaiting(bworld::TaskItem* task) {
    std::vector<bworld::TaskSubItem*> steps;
    bworld::TaskSys::getTriggeredNodes(task, steps);
    return steps.empty();
}

// A node of another type is a plain one of the world's.
int expOf(const MultiLinkNode* step) {
    const auto* ours = dynamic_cast<const TaskSubItem*>(step);
    return ours ? ours->getExp() : 0;
}

std::string sectionOf(const MultiLinkNode* task) {
    return task->getParentNode() ? task->getParentNode()->getNodeName() : "";
}

TaskBoardCellData describe(TaskItem& task) {
    TaskBoardCellData cell;
    cell.desc = task.getNodeName();
    cell.task_name = task.getNodeId();
    cell.is_finish = task.isNodeFinish();
    cell.Paramters.insert(task.getParamters().begin(), task.getParamters().end());
    cell.room = sectionOf(&task);
    for (const auto& icon : task.getIcons()) {
        cell.icons.push_back(icon.name);
        cell.icon_plists.push_back(icon.plist);
    }
    for (const auto& cost : task.getCosts()) {
        cell.cost_types.push_back(cost.costType);
        cell.cost_nums.push_back(cost.costNum);
    }
    MultiLinkNode::Nodes steps;
    bworld::MultiLinkUtils::getAllChildNodes(&task, steps);
    for (const MultiLinkNode* step : steps) {
        ++cell.sub_task_num;
        cell.sub_task_finish_num += step->isNodeFinish();
        cell.sub_task_exps.push_back(expOf(step));
    }
    return cell;
}

// What the finished steps of a task have brought, and, if that is all of them, those of the tasks behind it.
int64_t _getTaskDayExpAchieve(MultiLinkNode* task, std::set<std::string>& visitedIds) {
    if (!visitedIds.insert(task->getNodeId()).second) return 0;
    int64_t sum = 0;
    if (!task->getFirstChildNodes().empty()) {
        MultiLinkNode::Nodes steps{task->getFirstChildNodes().front()};
        bworld::MultiLinkUtils::getAllNextNodes(steps.front(), steps);
        for (const MultiLinkNode* step : steps) {
            if (!step->isNodeFinish()) return sum;
            sum += expOf(step);
        }
    }
    for (MultiLinkNode* next : task->getNextNodes()) sum += _getTaskDayExpAchieve(next, visitedIds);
    return sum;
}

int expOfDay(const MultiLinkNode* section) {
    if (!section) return 0;
    std::set<std::string> visitedIds;
    int64_t sum = 0;
    for (MultiLinkNode* task : section->getFirstChildNodes()) sum += _getTaskDayExpAchieve(task, visitedIds);
    return int(sum);
}

}   // namespace

const TaskBoardCellData* TaskBoardData::find(const std::string& taskName) const {
    const auto found = std::ranges::find(cells, taskName, &TaskBoardCellData::task_name);
    return found == cells.end() ? nullptr : &*found;
}

TaskBoardData collectTodaysTasks() {
    std::vector<bworld::TaskItem*> tasks;
    bworld::TaskSys::getInstance()->getTriggeredTasks(tasks);
    std::erase_if(tasks, isWaiting);
    if (tasks.empty()) return {};
    const auto isMain = [](const MultiLinkNode* task) { return task->getTaskType() == kMainTask; };

    TaskBoardData board;
    board.day = sectionOf(tasks.front());
    if (const auto first = std::ranges::find_if(tasks, isMain); first != tasks.end())
        board.day_exp_achieve = expOfDay((*first)->getParentNode());
    for (MultiLinkNode* node : tasks) {
        auto* task = dynamic_cast<TaskItem*>(node);
        if (task && isMain(task) && !task->getIcons().empty() && !task->getCosts().empty())
            board.cells.push_back(describe(*task));
    }
    return board;
}

}   // namespace building
