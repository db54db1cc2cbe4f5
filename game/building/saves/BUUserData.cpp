#include "game/building/saves/BUUserData.h"

namespace building {

namespace {

TaskBoardCellData read(const buuserdataproto::TaskBoardCellData& saved) {
    TaskBoardCellData cell;
    cell.icons.assign(saved.icons().begin(), saved.icons().end());
    cell.icon_plists.assign(saved.icon_plists().begin(), saved.icon_plists().end());
    cell.desc = saved.desc();
    cell.task_name = saved.task_name();
    cell.is_finish = saved.is_finish();
    cell.cost_types.assign(saved.cost_types().begin(), saved.cost_types().end());
    cell.cost_nums.assign(saved.cost_nums().begin(), saved.cost_nums().end());
    cell.sub_task_num = saved.sub_task_num();
    cell.sub_task_finish_num = saved.sub_task_finish_num();
    cell.sub_task_exps.assign(saved.sub_task_exps().begin(), saved.sub_task_exps().end());
    for (const auto& [key, value] : saved.paramters()) cell.Paramters[key] = value;
    cell.room = saved.room();
    cell.spare_num = saved.spare_num();
    return cell;
}

void write(const TaskBoardCellData& cell, buuserdataproto::TaskBoardCellData& saved) {
    saved.mutable_icons()->Add(cell.icons.begin(), cell.icons.end());
    saved.mutable_icon_plists()->Add(cell.icon_plists.begin(), cell.icon_plists.end());
    saved.set_desc(cell.desc);
    saved.set_task_name(cell.task_name);
    saved.set_is_finish(cell.is_finish);
    saved.mutable_cost_types()->Add(cell.cost_types.begin(), cell.cost_types.end());
    saved.mutable_cost_nums()->Add(cell.cost_nums.begin(), cell.cost_nums.end());
    saved.set_sub_task_num(cell.sub_task_num);
    saved.set_sub_task_finish_num(cell.sub_task_finish_num);
    saved.mutable_sub_task_exps()->Add(cell.sub_task_exps.begin(), cell.sub_task_exps.end());
    for (const auto& [key, value] : cell.Paramters) (*saved.mutable_paramters())[key] = value;
    saved.set_room(cell.room);
    saved.set_spare_num(cell.spare_num);
}

}   // namespace

TaskBoardData BUUserData::getLastTaskBoardData() const {
    const buuserdataproto::TaskBoardData& saved = _data->last_task_board_data();
    if (!saved.has_data()) return {};
    TaskBoardData board{{}, saved.day(), saved.day_exp_achieve(), saved.star()};
    for (const auto& cell : saved.cells()) board.cells.push_back(read(cell));
    return board;
}

void BUUserData::setLastTaskBoardData(const TaskBoardData& board) {
    buuserdataproto::TaskBoardData& saved = *_data.edit().mutable_last_task_board_data();
    saved.set_has_data(true);
    saved.clear_cells();
    for (const TaskBoardCellData& cell : board.cells) write(cell, *saved.add_cells());
    saved.set_day(board.day);
    saved.set_day_exp_achieve(board.day_exp_achieve);
    saved.set_star(board.star);
}

bool BUUserData::getTaskTipAnimPlayed(const std::string& task, int type) const {
    const auto found = _data->tasktipstates().find(task);
    if (found == _data->tasktipstates().end()) return false;
    const buuserdataproto::TaskTipStates& tips = found->second;
    return (type == 1 && tips.type1_played()) || (type == 2 && tips.type2_played()) ||
           (type == 3 && tips.type3_played());
}

void BUUserData::setTaskTipAnimPlayed(const std::string& task, int type, bool played) {
    buuserdataproto::TaskTipStates& tips = (*_data.edit().mutable_tasktipstates())[task];
    if (type == 1) tips.set_type1_played(played);
    if (type == 2) tips.set_type2_played(played);
    if (type == 3) tips.set_type3_played(played);
}

bool BUUserData::getTaskNewAnimPlayed(const std::string& task) const {
    const auto found = _data->tasknewstates().find(task);
    return found != _data->tasknewstates().end() && found->second;
}

void BUUserData::setTaskNewAnimPlayed(const std::string& task, bool played) {
    (*_data.edit().mutable_tasknewstates())[task] |= played;
}

}   // namespace building
