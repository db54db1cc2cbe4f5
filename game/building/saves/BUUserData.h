#pragma once

#include "engine/base/Single.h"
#include "game/building/tasks/TaskBoardData.h"
#include "game/proto/BuildingUIUserData.pb.h"
#include "game/zyr_utils/tools/SaveFiles.h"

#include <string>

namespace building {

// Remembers what the player has seen of the tasks, so that the board can show what has changed since.
class BUUserData : public engine::Singleton<BUUserData> {
public:
    TaskBoardData getLastTaskBoardData() const;   // empty before the first
    void setLastTaskBoardData(const TaskBoardData& board);

    bool isShowNewTaskTips() const { return _data->is_show_new_task_tips(); }
    void setIsShowNewTaskTips(bool show) { _data.edit().set_is_show_new_task_tips(show); }

    // A task has three kinds of tip, 1 to 3.
    bool getTaskTipAnimPlayed(const std::string& task, int type) const;
    void setTaskTipAnimPlayed(const std::string& task, int type, bool played);

    bool getTaskNewAnimPlayed(const std::string& task) const;
    void setTaskNewAnimPlayed(const std::string& task, bool played);   // once played, it stays so

private:
    zyrutils::SaveFile<buuserdataproto::UserData> _data{"building_ui_userdata.dat"};
};

}   // namespace building
