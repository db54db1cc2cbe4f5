#include "game/minigames/room/HelpGirlR1VorbelStory.h"

#include "engine/files/Settings.h"
#include "game/minigames/room/HelpGirlR1Layer.h"
#include "game/minigames/room/RoomNames.h"
#include "game/zyream/script/ScriptNumbers.h"

#include <algorithm>
#include <optional>

using namespace engine;

namespace ministory2 {

namespace {

// Of room 1, the only one with tasks.
constexpr char kOverKey[] = "userdefault_savekey_vorbelStoryIsOverTesselroom_1";
constexpr char kRecordKey[] = "userdefault_savekey_vorbelStoryIsHaveRecordTesselroom_1";   // the task paid last
constexpr int kCosts[] = {2, 2, 2, 2, 2, 3, 3, 3, 3, 5};
constexpr int kLastTask = std::size(kCosts);

constexpr int kLayerZ = 1, kLayerTag = 1;

int costOf(int task) {
    return task <= kLastTask ? kCosts[task - 1] : 0;
}

int taskAfter(int task) {
    return std::clamp(task, 0, kLastTask) + 1;
}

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
    return settings().getBool(kOverKey);
}

bool HelpGirlR1VorbelStory::enter(Node* parent) {
    _currentTask = taskAfter(settings().getInt(kRecordKey));
    if (!StoryRound::enter(parent)) return false;
    _taskLayer = HelpGirlR1Layer::Layer();
    parent->add(_taskLayer, kLayerZ, kLayerTag);
    return true;
}

void HelpGirlR1VorbelStory::close() {
    if (HelpGirlR1Layer* layer = std::exchange(_taskLayer, nullptr)) layer->close();
    StoryRound::close();
}

HelpGirlR1Layer* HelpGirlR1VorbelStory::getTaskLayer() const {
    return _taskLayer;
}

HelpGirlR1VorbelStory::TaskInfo HelpGirlR1VorbelStory::getTaskInfo() const {
    return {kLastTask, _currentTask, costOf(_currentTask)};
}

void HelpGirlR1VorbelStory::changeTaskCost(int stars) {
    _starCount = stars;
    const int cost = costOf(_currentTask);
    show(room::function::kUpdateBubble, {{room::kIsAffordable, stars >= cost}},
         {{room::kTaskId, std::to_string(_currentTask)}, {room::kCost, std::to_string(cost)}});
}

void HelpGirlR1VorbelStory::vorbelStartTask() {
    settings().setInt(kRecordKey, _currentTask);
    if (_currentTask >= kLastTask) markOver();
    goOn(room::function::kShowTask, {{room::kTaskId, std::to_string(_currentTask)}});
}

void HelpGirlR1VorbelStory::playStarArriveEfx(int task) {
    show(room::function::kStarsArrive, {}, {{room::kTaskId, std::to_string(task)}});
}

void HelpGirlR1VorbelStory::showNextTask() {
    _currentTask = taskAfter(_currentTask);
    changeTaskCost(_starCount);
    goOn(room::function::kGoOnAtTask, {{room::kTaskId, std::to_string(_currentTask)}});
}

void HelpGirlR1VorbelStory::start() {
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
    settings().setBool(kOverKey, true);
}

void HelpGirlR1VorbelStory::onTaskTapped(const Notification& data) {
    const bool isPaid = settings().getInt(kRecordKey) >= _currentTask;
    const auto place = placeIn(data);
    if (place && _taskLayer && !isPaid) _taskLayer->doCurTask(_currentTask, costOf(_currentTask), *place);
}

void HelpGirlR1VorbelStory::onTaskShown(const Notification& data) {
    const auto place = placeIn(data);
    if (place && _taskLayer) _taskLayer->onCurTaskFinish(*place);
}

}   // namespace ministory2
