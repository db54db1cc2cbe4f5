#include "game/building/BuildingSys.h"

#include "game/base_world/map/BlockLayer.h"
#include "game/base_world/objects/ObjectSys.h"
#include "game/base_world/saves/UserData.h"
#include "game/base_world/tasks/TaskFactory.h"
#include "game/building/BuildingNames.h"
#include "game/building/board/TaskBoardUIController.h"
#include "game/building/map/BuildMapLayer.h"
#include "game/building/objects/ObjectStateDelegate.h"
#include "game/building/saves/UserData.h"
#include "game/building/tasks/TaskItem.h"
#include "game/zyr_utils/floor/MapRhombusGrid.h"
#include "game/zyr_utils/machines/DelegateFactory.h"

using namespace engine;

namespace building {

BuildingSys::BuildingSys() = default;
BuildingSys::~BuildingSys() = default;

void BuildingSys::init() {
    zyrutils::DelegateFactory::getInstance()->registerStateDelegateCreator(
        kBuildingObjectDelegateName, [] { return std::make_unique<ObjectStateDelegate>(); });
    bworld::TaskFactory* tasks = bworld::TaskFactory::getInstance();
    for (const char* type : {kMainTask, kAutoTask}) {
        tasks->registerTaskItemCreator(type, [] { return std::make_unique<TaskItem>(); });
        tasks->registerTaskSubItemCreator(type, [] { return std::make_unique<TaskSubItem>(); });
    }
}

// --- The map ---

BuildMapLayer* BuildingSys::createBuildMapLayer(Node* parent) {
    BuildMapLayer* layer = BuildMapLayer::create();
    parent->add(layer);
    return layer;
}

void BuildingSys::deleteBuildMapLayer() {
    BuildMapLayer::destoryInstance();
}

BuildMapLayer* BuildingSys::getMapLayer() const {
    return BuildMapLayer::getInstance();
}

void BuildingSys::addChracter2Map(const std::string& id, Node* character) {
    if (BuildMapLayer* layer = getMapLayer()) layer->addCharacter(id, character);
}

Node* BuildingSys::getCharacterNode(const std::string& id) const {
    const BuildMapLayer* layer = getMapLayer();
    return layer ? layer->getCharacter(id) : nullptr;
}

Vec2 BuildingSys::getGridToMapPos(const Vec2& grid) const {
    const bworld::BlockLayer* map = bworld::BlockLayer::getInstance();
    return map ? map->getMapRhombusGrid()->getGridCenter(grid) : Vec2();
}

// --- Tasks ---

void BuildingSys::openTaskBoard(Node* parent, const std::function<void()>& onClose) {
    if (!parent) return zyrutils::call(onClose);
    if (_board && _board->isClosing()) return _nextBoard.push_back({parent, onClose});
    _boardListeners.push_back(onClose);
    if (_board) return;
    const RefPtr<TaskBoardUIController> board = _board = TaskBoardUIController::create();
    board->popTaskBoardUI(parent, getTaskBoardData(), [this] { onBoardClosed(); });
}

void BuildingSys::onBoardClosed() {
    _board = nullptr;
    const auto requests = std::exchange(_nextBoard, {});
    for (const auto& onClose : std::exchange(_boardListeners, {})) zyrutils::call(onClose);
    for (const BoardRequest& request : requests) openTaskBoard(request.parent, request.onClose);
}

TaskBoardData BuildingSys::getTaskBoardData() const {
    TaskBoardData board = collectTodaysTasks();
    board.star = getStarNum();
    return board;
}

int BuildingSys::getStarNum() const {
    return UserData::getInstance()->getStar();
}

// --- Looks ---

const BuildingObjectInfo* BuildingSys::addBuildingObjectInfo(const std::string& objectName, BuildingObjectInfo info) {
    return &_buildingObjectInfos.try_emplace(objectName, std::move(info)).first->second;
}

const BuildingObjectInfo* BuildingSys::getBuildingObjectInfo(const std::string& objectName) const {
    const auto found = _buildingObjectInfos.find(objectName);
    return found == _buildingObjectInfos.end() ? nullptr : &found->second;
}

PopSelectData BuildingSys::getPopSelectData(const std::string& objectName) const {
    const BuildingObjectInfo* info = getBuildingObjectInfo(objectName);
    if (!info) return {};
    const auto running = bworld::ObjectSys::getInstance()->getRunningStateNames(objectName);
    if (running.empty()) return {};
    const auto saved = bworld::UserData::getInstance()->getObjectState(objectName);

    PopSelectData data;
    data.objectName = objectName;
    data.iconPlist = info->iconPlist;
    data.currentIndex = std::max(info->indexOfState(running.front()), 0);
    data.savedIndex = info->indexOfState(saved.empty() ? "" : saved.front());
    for (const NewStyle& style : info->newStyles)
        data.cellDatas.push_back({style.state, style.name, style.icon, info->iconPlist});
    return data;
}

std::pair<std::string, int> BuildingSys::getStyleName(const std::string& objectName) const {
    const BuildingObjectInfo* info = getBuildingObjectInfo(objectName);
    if (!info) return {"", 0};
    const auto running = bworld::ObjectSys::getInstance()->getRunningStateNames(objectName);
    const int index = running.empty() ? -1 : info->indexOfState(running.front());
    if (index < 0) return {"", int(info->newStyles.size())};
    return {info->newStyles[index].name, index + 1};
}

}   // namespace building
