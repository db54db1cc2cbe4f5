#pragma once

#include "game/base_world/tasks/TaskNodes.h"

#include <string>
#include <vector>

namespace building {

// A task of the home, with the picture that the board shows for it and the price that the player pays.
class TaskItem : public bworld::TaskItem {
public:
    struct TaskItemIcon {
        std::string name, plist;
    };
    struct TaskItemCost {
        std::string costType;
        int costNum = 0;
    };

    // A `taskProtoHome::Task`. A damaged one is logged and leaves the task without picture and price.
    bool parseCustomData(const std::string& data) override;

    const std::vector<TaskItemIcon>& getIcons() const { return _icons; }
    const std::vector<TaskItemCost>& getCosts() const { return _costs; }

private:
    std::vector<TaskItemIcon> _icons;
    std::vector<TaskItemCost> _costs;
};

// One step of such a task. It brings its day further by so many percent.
class TaskSubItem : public bworld::TaskSubItem {
public:
    bool parseCustomData(const std::string& data) override;   // a `taskProtoHome::SubTask`

    int getExp() const { return _exp; }

private:
    int _exp = 0;
};

}   // namespace building
