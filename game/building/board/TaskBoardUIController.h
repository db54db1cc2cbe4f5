#pragma once

#include "game/building/board/BoardRows.h"
#include "game/building/tasks/TaskBoardData.h"

#include <functional>
#include <set>
#include <string>

namespace building {

// The board on which the player sees the day's tasks and pays for one.
//
// It opens as the player saw it last and then shows what has happened since: finished tasks are ticked off and go, the
// others close up, new ones appear, and the day's bar fills. The scene files lead; they ask here for each of these
// steps. A task is paid for when its story has been told, in the frame that marks it as done.
class TaskBoardUIController : public engine::Ref {
public:
    static TaskBoardUIController* create();
    bool init() { return true; }

    // `onClose` runs once; inside the call when the board's scene file is no good.
    void popTaskBoardUI(engine::Node* parent, const TaskBoardData& data, std::function<void()> onClose);
    bool isClosing() const { return _isClosing; }
    void dismiss();   // takes it away at once

private:
    using Notification = zyrutils::VorbelNotifyData;

    void _createBoardLayer();
    void _checkAndCleanTaskBoardData();
    void _setTouchEnable(const Notification& data);
    void close();

    // --- The board's requests ---
    void beginClosing() { _isClosing = true; }   // also when the player closes it
    void setRowHeight(const Notification& data);
    void setRowSpacing(const Notification& data);
    void _initTaskCellScroll(const Notification& data) { _rows.placeInto(data.node); }
    void setTouchBlock(const Notification& data) { _touchBlockNode = data.node; }
    void fillBar(const Notification& data);
    void countPercent(const Notification& data);
    void _loadLastOpenTaskBoardCells();
    void _playTaskCompleteAnim(const Notification& data);
    void _playTaskNewAnim(const Notification& data);

    void _createTaskBoardCell(const TaskBoardCellData& cell, int place, const char* firstFunction);
    void addNewRowsWhereFree();
    void _unloadTaskIcon(const std::string& taskName);

    // --- The rows' requests ---
    void _oneCellPlayTaskCompleteFinish(const Notification& data);
    void _playCostPropertyAnim(const Notification& data);
    void _runTask(const Notification& data);
    void explainPrice(const Notification& data);
    void explainWaiting();

    TaskBoardData _taskBoardData, _lastTaskBoardData;
    engine::RefPtr<zyrutils::ZUVorbelLayer> _boardLayer;
    engine::WeakPtr<engine::Node> _touchBlockNode;
    BoardRows _rows;
    std::function<void()> _closeCallback;
    bool _isClosing = false;

    std::set<const zyream::VorbelZyrManager*> _completing;   // the scripts of rows that are being ticked off
    std::function<void()> _allCompleted;
};

}   // namespace building
