#include "game/building/board/TaskBoardUIController.h"

#include "engine/actions/act.h"
#include "engine/base/Text.h"
#include "engine/base/Value.h"
#include "engine/textures/Textures.h"
#include "game/base_world/BaseWorldSys.h"
#include "game/base_world/tasks/TaskSys.h"
#include "game/building/BuildingNames.h"
#include "game/building/BuildingSys.h"
#include "game/building/saves/BUUserData.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/zyr_utils/texts/LbNumberIncrease.h"

#include <utility>

using namespace engine;
using zyrutils::ZUVorbelLayer;

namespace building {

namespace {

using Self = TaskBoardUIController;

BuildingDelegate* app() {
    return BuildingSys::getInstance()->getBuildingDelegate();
}

// The key itself when there is no text for it.
std::string translate(const std::string& key) {
    const std::string text = app() && !key.empty() ? app()->getMultiLanguage(key) : "";
    return text.empty() ? key : text;
}

template <class T> T firstOf(const std::vector<T>& list) {
    return list.empty() ? T() : list.front();
}

// Each chapter may have a day of that name.
bool isDayOpen(const std::string& name) {
    bool isKnown = false;
    for (const auto& [id, day] : bworld::TaskSys::getInstance()->getTaskSectionMap()) {
        if (day->getNodeName() != name) continue;
        if (day->isNodeFinish()) return false;
        isKnown = true;
    }
    return isKnown;
}

std::vector<std::string> partsOf(const zyrutils::VorbelNotifyData& data) {
    return split(data.notifyParam, ",", EmptyPieces::dropLast);
}

}   // namespace

TaskBoardUIController* TaskBoardUIController::create() {
    return createRef<TaskBoardUIController>();
}

void TaskBoardUIController::popTaskBoardUI(Node* parent, const TaskBoardData& data, std::function<void()> onClose) {
    _taskBoardData = data;
    _lastTaskBoardData = BUUserData::getInstance()->getLastTaskBoardData();
    // Of that, the player sees a day that goes on, or celebrates one that is done. An update can put another day before
    // one that isn't.
    const bool isSameDay = _lastTaskBoardData.day == data.day;
    if (isSameDay ? _lastTaskBoardData.cells.empty() : isDayOpen(_lastTaskBoardData.day)) _lastTaskBoardData = {};
    _closeCallback = std::move(onClose);
    _createBoardLayer();
    parent->add(_boardLayer);
    BUUserData::getInstance()->setIsShowNewTaskTips(false);
    if (app()) app()->updateBtnTaskTip();
    _checkAndCleanTaskBoardData();
    CorvanePlatform::getInstance()->setMultipleTouchEnabled(false);
    if (_boardLayer->runBehaviacWhitFunName(board::kOpen).empty()) dismiss();
}

void TaskBoardUIController::_createBoardLayer() {
    std::vector<bworld::TaskSection*> openDays;
    bworld::TaskSys::getInstance()->getTriggeredSections(openDays);
    static constexpr zyrutils::Answer<Self> kAnswers[] = {
        {board::notify::kCloses, &Self::beginClosing},
        {board::notify::kClosed, &Self::dismiss},
        {board::notify::kRowHeight, &Self::setRowHeight},
        {board::notify::kRowSpacing, &Self::setRowSpacing},
        {board::notify::kRowHolder, &Self::_initTaskCellScroll},
        {board::notify::kLoadOldRows, &Self::_loadLastOpenTaskBoardCells},
        {board::notify::kSetClickable, &Self::_setTouchEnable},
        {board::notify::kTouchBlock, &Self::setTouchBlock},
        {board::notify::kFillBar, &Self::fillBar},
        {board::notify::kCountPercent, &Self::countPercent},
        {board::notify::kPlayCompleted, &Self::_playTaskCompleteAnim},
        {board::notify::kPlayNew, &Self::_playTaskNewAnim},
    };
    _boardLayer = ZUVorbelLayer::createVorbelLayer(board::kFile);
    _boardLayer->registerOnNotify(zyrutils::answering(this, kAnswers));
    _boardLayer->setCoderDataVar(board::kClickable, "0");
    _boardLayer->setCoderDataVar(board::kAllDoneText, board::kAllDone);
    _boardLayer->setCoderDataVar(board::kProgress, std::to_string(_taskBoardData.day_exp_achieve));
    _boardLayer->setCoderDataVar(board::kDay, translate(_taskBoardData.day));
    _boardLayer->setCoderDataVar(board::kIsDayOpen, openDays.empty() ? "0" : "1");
    _boardLayer->setCoderDataVar(board::kHasRows, _taskBoardData.cells.empty() ? "0" : "1");
    _boardLayer->setCoderDataVar(board::kOldProgress, std::to_string(_lastTaskBoardData.day_exp_achieve));
    _boardLayer->setCoderDataVar(board::kOldDay, translate(_lastTaskBoardData.day));
}

// Of the old rows stay those that are still there, and those that lacked only their last step: they get their tick.
void TaskBoardUIController::_checkAndCleanTaskBoardData() {
    std::erase_if(_taskBoardData.cells, [](const TaskBoardCellData& cell) { return cell.is_finish; });
    std::erase_if(_lastTaskBoardData.cells, [this](const TaskBoardCellData& cell) {
        return !_taskBoardData.find(cell.task_name) && int64_t(cell.sub_task_finish_num) + 1 != cell.sub_task_num;
    });
    BUUserData::getInstance()->setLastTaskBoardData(_taskBoardData);
}

void TaskBoardUIController::_setTouchEnable(const Notification& data) {
    const bool on = data.notifyParam == "1";
    if (_boardLayer) _boardLayer->setCoderDataVar(board::kClickable, on ? "1" : "0");
    for (const auto& row : _rows.all()) row->setCoderDataVar(board::kClickable, on ? "1" : "0");
    if (_touchBlockNode) _touchBlockNode->setVisible(!on);
}

void TaskBoardUIController::close() {
    if (std::exchange(_isClosing, true)) return;
    if (_boardLayer->runBehaviacWhitFunName(board::kClose).empty()) dismiss();
}

void TaskBoardUIController::dismiss() {
    if (!_boardLayer) return;
    _isClosing = true;
    std::exchange(_boardLayer, nullptr)->leave();
    CorvanePlatform::getInstance()->setMultipleTouchEnabled(true);
    if (const auto closed = std::exchange(_closeCallback, {})) closed();
}

// --- The board's requests ---

void TaskBoardUIController::setRowHeight(const Notification& data) {
    _rows.setRowHeight(Value(data.notifyParam).toInt());
}

void TaskBoardUIController::setRowSpacing(const Notification& data) {
    _rows.setSpacing(Value(data.notifyParam).toInt());
}

void TaskBoardUIController::fillBar(const Notification& data) {
    if (!data.node) return;
    data.node->run(act::progressTo(Value(data.notifyParam).toFloat(), float(_taskBoardData.day_exp_achieve)));
}

void TaskBoardUIController::countPercent(const Notification& data) {
    if (!data.node) return;
    data.node->run(zyrutils::LbNumberIncrease::create(
        Value(data.notifyParam).toFloat(), _lastTaskBoardData.day_exp_achieve, _taskBoardData.day_exp_achieve));
}

void TaskBoardUIController::_loadLastOpenTaskBoardCells() {
    for (const TaskBoardCellData& cell : _lastTaskBoardData.cells) {
        if (!_rows.find(cell.task_name)) _createTaskBoardCell(cell, int(_rows.all().size()), row::kRest);
    }
}

void TaskBoardUIController::_playTaskCompleteAnim(const Notification& data) {
    _completing.clear();
    _allCompleted = {};
    for (const TaskBoardCellData& old : _lastTaskBoardData.cells) {
        const TaskBoardCellData* now = _taskBoardData.find(old.task_name);
        BoardRows::Row* row = _rows.find(old.task_name);
        if (!row || (now && now->sub_task_finish_num == old.sub_task_finish_num)) continue;
        row->setCoderDataVar(row::kStepsDone, std::to_string(now ? now->sub_task_finish_num : old.sub_task_num));
        _completing.insert(row->getVorbelZyrManager());
        if (row->runBehaviacWhitFunName(row::kComplete).empty()) _completing.erase(row->getVorbelZyrManager());
    }
    if (!_completing.empty()) _allCompleted = data.keepAnswer();
}

// A new row whose place is taken appears when the others have moved.
void TaskBoardUIController::_playTaskNewAnim(const Notification& data) {
    for (const auto& row : std::vector(_rows.all())) {
        if (_taskBoardData.find(row->getName())) continue;
        _unloadTaskIcon(row->getName());
        _rows.remove(row);
    }
    addNewRowsWhereFree();

    bool isMoving = false;
    for (int place = 0; place < int(_taskBoardData.cells.size()); ++place) {
        BoardRows::Row* row = _rows.find(_taskBoardData.cells[place].task_name);
        if (!row || row->getTag() == place) continue;
        _rows.move(row, place);
        isMoving = true;
    }
    if (!isMoving || !_boardLayer) return;
    _boardLayer->run(
        act::sequence(act::delay(BoardRows::kMoveSeconds), act::call([self = WeakPtr(this), goOn = data.keepAnswer()] {
                          if (self) self->addNewRowsWhereFree();
                          goOn();
                      })));
}

void TaskBoardUIController::addNewRowsWhereFree() {
    for (int place = 0; place < int(_taskBoardData.cells.size()); ++place) {
        const TaskBoardCellData& cell = _taskBoardData.cells[place];
        if (!_rows.find(cell.task_name) && _rows.isFree(place)) _createTaskBoardCell(cell, place, row::kAppear);
    }
}

void TaskBoardUIController::_createTaskBoardCell(const TaskBoardCellData& cell, int place, const char* firstFunction) {
    static constexpr zyrutils::Answer<Self> kAnswers[] = {
        {row::notify::kRunTask, &Self::_runTask},
        {row::notify::kPlayCost, &Self::_playCostPropertyAnim},
        {row::notify::kTooDear, &Self::explainPrice},
        {row::notify::kNotRunnable, &Self::explainWaiting},
        {row::notify::kCompleted, &Self::_oneCellPlayTaskCompleteFinish},
        {board::notify::kSetClickable, &Self::_setTouchEnable},
    };
    if (!_rows.isPlaced()) return;
    ZUVorbelLayer* layer = ZUVorbelLayer::createVorbelLayer(row::kFile);
    layer->registerOnNotify(zyrutils::answering(this, kAnswers));
    _rows.add(layer, cell.task_name, place);

    // A task that is done waits for nothing, though it can't be run any more.
    const bool isRunnable =
        !_taskBoardData.find(cell.task_name) || bworld::BaseWorldSys::getInstance()->isTaskRunnable(cell.task_name);
    layer->setCoderDataVar(board::kClickable, "0");
    layer->setCoderDataVar(row::kRunnable, isRunnable ? "1" : "0");
    layer->setCoderDataVar(row::kTask, cell.task_name);
    layer->setCoderDataVar(row::kDescription, translate(cell.desc));
    layer->setCoderDataVar(row::kSteps, std::to_string(cell.sub_task_num));
    layer->setCoderDataVar(row::kStepsDone, std::to_string(cell.sub_task_finish_num));
    layer->setCoderDataVar(row::kCostType, firstOf(cell.cost_types));
    layer->setCoderDataVar(row::kCost, std::to_string(firstOf(cell.cost_nums)));
    layer->setCoderDataVar(row::kIcon, firstOf(cell.icons));
    layer->setCoderDataVar(row::kIconSheet, firstOf(cell.icon_plists));
    layer->runBehaviacWhitFunName(firstFunction);
}

void TaskBoardUIController::_unloadTaskIcon(const std::string& taskName) {
    if (const TaskBoardCellData* cell = _lastTaskBoardData.find(taskName)) textures().remove(firstOf(cell->icons));
}

// --- The rows' requests ---

void TaskBoardUIController::_oneCellPlayTaskCompleteFinish(const Notification& data) {
    _completing.erase(data.vorbelManager);
    if (!_completing.empty()) return;
    if (const auto goOn = std::exchange(_allCompleted, {})) goOn();
}

// "x,y,type,amount"
void TaskBoardUIController::_playCostPropertyAnim(const Notification& data) {
    const auto arrived = [scripts = WeakPtr(data.vorbelManager), self = WeakPtr(this)] {
        if (scripts && self && !self->_isClosing) scripts->runBehaviacWhitFunName(row::kCostHasArrived);
    };
    const auto parts = partsOf(data);
    if (parts.size() < 4 || !app()) return arrived();
    app()->playCostPropertyAnim4StartTask({Value(parts[0]).toFloat(), Value(parts[1]).toFloat()}, parts[2], parts[3],
                                          arrived);
}

// "task,type,amount". The board begins to close first: a task may end inside the call, and ask for the next board.
void TaskBoardUIController::_runTask(const Notification& data) {
    if (_isClosing) return;
    const auto parts = partsOf(data);
    close();
    if (parts.size() < 3) return;
    bworld::BaseWorldSys::getInstance()->runTask(parts[0], [parts](bool succeeded) {
        if (app() && succeeded) app()->costPropertyNum(parts[1], parts[2]);
        if (app()) app()->taskFinished(parts[0], succeeded);
    });
}

void TaskBoardUIController::explainPrice(const Notification& data) {
    if (_isClosing) return;
    if (app()) app()->popupNoPropertyLayer4StartTask(data.notifyParam);
    close();
}

void TaskBoardUIController::explainWaiting() {
    if (_isClosing) return;
    if (app()) app()->popupExecUnallowedTaskTips();
    close();
}

}   // namespace building
