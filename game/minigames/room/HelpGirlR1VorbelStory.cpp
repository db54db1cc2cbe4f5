/*
 * Leads a room story through its tasks: the settings keep the task that was paid last, and
 * _currentTask the one that is being offered. A tap heard from the scene goes to the task layer,
 * vorbelStartTask() records the payment and has the scene show the task, and showNextTask() moves
 * on. The record is thus one behind the current task while payment is awaited, and equal to it
 * from the payment until the next task is shown.
 */
#include "game/minigames/room/HelpGirlR1VorbelStory.h"

#include "engine/files/Settings.h"
#include "game/minigames/room/HelpGirlR1Layer.h"
#include "game/minigames/room/RoomNames.h"
#include "game/zyream/script/ScriptNumbers.h"

#include <algorithm>
#include <optional>
#include <span>

using namespace engine;

namespace ministory2 {

namespace {

constexpr int kStoryRoom = 1;
// Task 0 is where a room begins.
constexpr int kRoom0[] = {0}, kRoom1[] = {0, 2, 2, 2, 2, 2, 3, 3, 3, 3, 5};
constexpr std::span<const int> kCosts[] = {kRoom0, kRoom1};

constexpr int kLayerZ = 1, kLayerTag = 1;

std::string overKey(int room) {
    return "userdefault_savekey_vorbelStoryIsOverTesselroom_" + std::to_string(room);
}

std::string recordKey(int room) {   // of the task that was paid last
    return "userdefault_savekey_vorbelStoryIsHaveRecordTesselroom_" + std::to_string(room);
}

// Entry 0 is no paid task, so the eleven entries of room 1 give 10, and room 0 gives 0.
int lastTaskOf(int room) {
    return int(kCosts[room].size()) - 1;
}

// With all tasks done the current one lies just past the table, 11 in room 1. It costs 0 instead
// of being read from beyond the end.
int costOf(int room, int task) {
    return task <= lastTaskOf(room) ? kCosts[room][size_t(task)] : 0;
}

// Empty when there are fewer than two words, and the callers then drop the notification.
std::optional<Vec2> placeIn(const zyrutils::VorbelNotifyData& data) {
    const auto words = data.words();
    if (words.size() < 2) return {};
    return Vec2(zyream::readNumber(words[0]), zyream::readNumber(words[1]));
}

}   // namespace

HelpGirlR1VorbelStory::HelpGirlR1VorbelStory() :
    StoryRound({.sceneFile = room::kFile,
                .startTimer = "enterVorbelStoryNode",
                .endTimer = "tmpSystem->tmpSystem->vorbelDidExit",
                .endDelay = 1}) {}

bool HelpGirlR1VorbelStory::isStoryOver() const {
    return settings().getBool(overKey(_roomIndex));
}

bool HelpGirlR1VorbelStory::enter(Node* parent) {
    _roomIndex = kStoryRoom;
    // The story goes on one behind the last paid task: a record of 0 gives task 1, 4 gives 5, and
    // 10 or more gives 11.
    setCurrentTask(std::clamp(settings().getInt(recordKey(_roomIndex)), 0, lastTaskOf(_roomIndex)) + 1);
    if (!StoryRound::enter(parent)) return false;
    _taskLayer = HelpGirlR1Layer::Layer();
    parent->add(_taskLayer, kLayerZ, kLayerTag);
    return true;
}

void HelpGirlR1VorbelStory::close() {
    // The pointer is emptied before the layer closes, so getTaskLayer() already gives null
    // meanwhile, and a second close() passes this by.
    if (HelpGirlR1Layer* layer = std::exchange(_taskLayer, nullptr)) layer->close();
    StoryRound::close();
}

HelpGirlR1Layer* HelpGirlR1VorbelStory::getTaskLayer() const {
    return _taskLayer;
}

void HelpGirlR1VorbelStory::setRoomIndex(int room) {
    _roomIndex = std::clamp(room, 0, int(std::size(kCosts)) - 1);
    // Clamped anew, since the other room may have fewer tasks: task 7 becomes 1 in room 0.
    setCurrentTask(_currentTask);
}

void HelpGirlR1VorbelStory::setCurrentTask(int task) {
    _currentTask = std::clamp(task, 0, lastTaskOf(_roomIndex) + 1);
}

HelpGirlR1VorbelStory::TaskInfo HelpGirlR1VorbelStory::getTaskInfo() const {
    return {lastTaskOf(_roomIndex), _currentTask, costOf(_roomIndex, _currentTask)};
}

void HelpGirlR1VorbelStory::changeTaskCost(int stars) {
    _starCount = stars;
    const int cost = getTaskInfo().cost;
    show(room::function::kUpdateBubble, {{room::kIsAffordable, stars >= cost}},
         {{room::kTaskId, std::to_string(_currentTask)}, {room::kCost, std::to_string(cost)}});
}

void HelpGirlR1VorbelStory::vorbelStartTask() {
    // Saved before the scene shows the task, so that leaving during the animation doesn't bring
    // the same task up for payment again.
    settings().setInt(recordKey(_roomIndex), _currentTask);
    if (_currentTask >= getTaskInfo().last) markOver();
    goOn(room::function::kShowTask, {{room::kTaskId, std::to_string(_currentTask)}});
}

void HelpGirlR1VorbelStory::playStarArriveEfx(int task) {
    show(room::function::kStarsArrive, {}, {{room::kTaskId, std::to_string(task)}});
}

void HelpGirlR1VorbelStory::showNextTask() {
    setCurrentTask(_currentTask + 1);
    changeTaskCost(_starCount);
    goOn(room::function::kGoOnAtTask, {{room::kTaskId, std::to_string(_currentTask)}});
}

void HelpGirlR1VorbelStory::start() {
    // initTaskCost() only stores the stars; the bubble learns of them here.
    changeTaskCost(_starCount);
    if (_currentTask > 1)
        goOn(room::function::kGoOnAtTask, {{room::kTaskId, std::to_string(_currentTask)}});
    else
        goOn(room::function::kStart);
}

void HelpGirlR1VorbelStory::hear(const Notification& data) {
    static constexpr zyrutils::Answer<HelpGirlR1VorbelStory> kAnswers[] = {
        {room::notify::kTaskTapped, &HelpGirlR1VorbelStory::onTaskTapped},
        {room::notify::kTaskShown, &HelpGirlR1VorbelStory::onTaskShown},
        {room::notify::kTold, &HelpGirlR1VorbelStory::endSoon},
    };
    zyrutils::answer(*this, kAnswers, data);
}

void HelpGirlR1VorbelStory::markOver() {
    settings().setBool(overKey(_roomIndex), true);
}

void HelpGirlR1VorbelStory::onTaskTapped(const Notification& data) {
    // Stops a second tap between payment and showNextTask(): with task 4 current, a record of 3
    // lets the tap through and a record of 4 doesn't.
    const bool isPaid = settings().getInt(recordKey(_roomIndex)) >= _currentTask;
    const auto place = placeIn(data);
    if (place && _taskLayer && !isPaid) _taskLayer->doCurTask(_currentTask, getTaskInfo().cost, *place);
}

void HelpGirlR1VorbelStory::onTaskShown(const Notification& data) {
    const auto place = placeIn(data);
    if (place && _taskLayer) _taskLayer->onCurTaskFinish(*place);
}

}   // namespace ministory2
