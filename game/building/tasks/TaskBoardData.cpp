#include "game/building/tasks/TaskBoardData.h"

#include "game/base_world/tasks/MultiLinkUtils.h"
#include "game/base_world/tasks/TaskSys.h"
#include "game/building/BuildingNames.h"
#include "game/building/tasks/TaskItem.h"

#include <algorithm>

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

// The board has a row for it, sooner or later.
bool isForBoard(const MultiLinkNode* node) {
    const auto* task = dynamic_cast<const TaskItem*>(node);
    return task && task->getTaskType() == kMainTask && !task->getIcons().empty() && !task->getCosts().empty();
}

// What all steps have brought that are finished by now.
int _getTaskDayExpAchieve(MultiLinkNode* section) {
    MultiLinkNode::Nodes tasks;
    bworld::MultiLinkUtils::getAllChildNodes(section, tasks);
    int64_t sum = 0;
    for (MultiLinkNode* task : tasks) {
        MultiLinkNode::Nodes steps;
        bworld::MultiLinkUtils::getAllChildNodes(task, steps);
        for (const MultiLinkNode* step : steps) sum += step->isNodeFinish() ? expOf(step) : 0;
    }
    return int(sum);
}

// The first open day with something for the board. Null when there is none.
bworld::TaskSection* findToday() {
    std::vector<bworld::TaskSection*> days;
    bworld::TaskSys::getInstance()->getTriggeredSections(days);
    const auto today = std::ranges::find_if(days, [](bworld::TaskSection* day) {
        MultiLinkNode::Nodes tasks;
        bworld::MultiLinkUtils::getAllChildNodes(day, tasks);
        return std::ranges::any_of(tasks, isForBoard);
    });
    return today == days.end() ? nullptr : *today;
}

}   // namespace

const TaskBoardCellData* TaskBoardData::find(const std::string& taskName) const {
    const auto found = std::ranges::find(cells, taskName, &TaskBoardCellData::task_name);
    return found == cells.end() ? nullptr : &*found;
}

TaskBoardData collectTodaysTasks() {
    std::vector<bworld::TaskItem*> tasks;   // first, for this loads the tasks of open days
    bworld::TaskSys::getInstance()->getTriggeredTasks(tasks);
    std::erase_if(tasks, [](bworld::TaskItem* task) { return !isForBoard(task) || isWaiting(task); });
    TaskBoardData board;
    // Of several open days, that of the first row.
    if (MultiLinkNode* today = tasks.empty() ? findToday() : tasks.front()->getParentNode()) {
        board.day = today->getNodeName();
        board.day_exp_achieve = _getTaskDayExpAchieve(today);
    }
    for (bworld::TaskItem* task : tasks) board.cells.push_back(describe(static_cast<TaskItem&>(*task)));
    return board;
}

}   // namespace building
