#pragma once

#include <map>
#include <string>
#include <vector>

namespace building {

// One task as the board shows it.
struct TaskBoardCellData {
    std::vector<std::string> icons, icon_plists;   // the board shows the first
    std::string desc;                              // the key of its text
    std::string task_name;                         // its id
    bool is_finish = false;
    std::vector<std::string> cost_types;   // the player pays the first
    std::vector<int> cost_nums;
    int sub_task_num = 0;
    int sub_task_finish_num = 0;
    std::vector<int> sub_task_exps;
    std::map<std::string, std::string> Paramters;
    std::string room;   // the name of its section
    int spare_num = 0;

    bool operator==(const TaskBoardCellData&) const = default;
};

// The tasks of one day.
struct TaskBoardData {
    std::vector<TaskBoardCellData> cells;   // from the top
    std::string day;
    int day_exp_achieve = 0;   // percent
    int star = 0;

    const TaskBoardCellData* find(const std::string& taskName) const;   // null when it isn't there

    bool operator==(const TaskBoardData&) const = default;
};

// From the tasks that the world has open. Rows are only those that the player can begin now, with a picture and a
// price. The day stays until it is done, also while all its tasks wait.
TaskBoardData collectTodaysTasks();

}   // namespace building
