#include "game/app/delegates/BuildingDelegateImpl.h"

#include "engine/app/Stage.h"
#include "engine/base/Value.h"
#include "game/app/delegates/FirstChapter.h"
#include "game/app/map/MapUIController.h"
#include "game/app/player/UserDataManager.h"
#include "game/app/texts/MultiLanguageManager.h"
#include "game/base_story/Classes/Module/BaseStorySystem.h"
#include "game/base_world/BaseWorldSys.h"
#include "game/base_world/downloads/MapResDownloadManager.h"
#include "game/base_world/objects/ObjectSys.h"
#include "game/base_world/tasks/TaskSys.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr Vec2 kLivingRoom(3900, 2625);   // on the map

// The first that an open task's story plays in; "" when all are here.
std::string missingArea() {
    std::vector<bworld::TaskSubItem*> steps;
    bworld::TaskSys::getInstance()->getTriggeredSubTasks(steps);
    bworld::BaseWorldDelegate* stories = bworld::BaseWorldSys::getInstance()->getBaseWorldDelegate();
    for (const bworld::TaskSubItem* step : steps) {
        for (const std::string& object : stories->getObjectList(step->getStoryId())) {
            const std::string area = bworld::ObjectSys::getInstance()->getObjectArea(object);
            if (!bworld::MapResDownloadManager::getInstance()->isReadyForAreaRes(area)) return area;
        }
    }
    return "";
}

}   // namespace

Node* BuildingDelegateImpl::getTopRootNode() {
    return MapUIController::getInstance()->getTopNode();
}

// A story keeps the player's fingers off the map, so what is pressed while one plays was pressed by the story.
bool BuildingDelegateImpl::canOfferLooks() {
    constexpr int kByThePress = 1;
    return base_story::BaseStorySystem::getInstance()->isPlaying() ||
           MapUIController::getInstance()->isMapFree(kByThePress);
}

Vec2 BuildingDelegateImpl::getMapInitOffset() {
    const Size view = stage().getVisibleSize();
    return Vec2(view.width / 2, view.height / 2) - kLivingRoom;
}

std::string BuildingDelegateImpl::getMultiLanguage(std::string key) {
    return MultiLanguageManager::getInstance()->getContent(key);
}

void BuildingDelegateImpl::costPropertyNum(std::string, std::string amount) {
    UserDataManager::getInstance()->changeStarNum(-std::max(Value(amount).toInt(), 0));
    MapUIController::getInstance()->refreshStarUI();
}

void BuildingDelegateImpl::popupNoPropertyLayer4StartTask(std::string type) {
    MapUIController::getInstance()->popupNoPropertyLayer4StartTask(type);
}

void BuildingDelegateImpl::playCostPropertyAnim4StartTask(const Vec2& position, std::string type, std::string amount,
                                                          std::function<void()> done) {
    MapUIController::getInstance()->playCostPropertyAnim4StartTask(position, type, amount, done);
}

void BuildingDelegateImpl::popupExecUnallowedTaskTips() {
    MapUIController::getInstance()->popupDownloadingPage(missingArea());
    bworld::BaseWorldSys::getInstance()->downloadCurTaskRes();
}

void BuildingDelegateImpl::taskFinished(const std::string&, const bool& succeeded) {
    std::vector<bworld::TaskChapter*> open;
    bworld::TaskSys::getInstance()->getTriggeredChapters(open);
    if (std::ranges::find(open, firstchapter::kId, &bworld::TaskChapter::getNodeId) == open.end()) return;
    MapUIController* ui = MapUIController::getInstance();
    succeeded ? ui->goOnWithTasks() : ui->popTaskBoard();   // a story that has failed is still to be stopped
}
