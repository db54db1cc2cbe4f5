#include "game/app/delegates/BaseWorldDelegateImpl.h"

#include "engine/app/Stage.h"
#include "game/app/delegates/FirstChapter.h"
#include "game/app/map/DownloadingUIController.h"
#include "game/app/map/MapUIController.h"
#include "game/base_story/Classes/Module/BaseStorySystem.h"
#include "game/base_world/WorldNames.h"
#include "game/base_world/map/BlockLayer.h"
#include "game/base_world/tables/ObjectMap.h"
#include "game/base_world/tasks/TaskPlayer.h"
#include "game/building/BuildingNames.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/zyream/nodes/QxBlockTouchLayer.h"

#include <algorithm>
#include <memory>

using base_story::BaseStorySystem;

namespace {

// Lies between the map and all that a story lays over it. A thing that the player holds would refuse the story's
// events, and a finger would drag against the camera.
class MapCover {
public:
    MapCover() {
        engine::Node* top = MapUIController::getInstance()->getTopNode();
        if (!top) return;
        _layer = engine::createRef<zyream::QxBlockTouchLayer>();
        top->add(_layer, -1);
    }
    ~MapCover() { lift(); }
    MapCover(const MapCover&) = delete;
    MapCover& operator=(const MapCover&) = delete;

    void lift() {
        if (_layer) _layer->leave();
    }

private:
    engine::WeakPtr<engine::Node> _layer;
};

}   // namespace

// A story that is stopped calls neither callback; then the cover goes with them.
void BaseWorldDelegateImpl::playStory(std::string story, std::function<void()> success, std::function<void()> fail) {
    if (bworld::BlockLayer* map = bworld::BlockLayer::getInstance()) map->stopAutoScroll();
    const auto uncovering = [cover = std::make_shared<MapCover>()](std::function<void()> then) {
        return [cover, then] {
            cover->lift();
            if (then) then();
        };
    };
    BaseStorySystem::getInstance()->playStory(story, uncovering(success), uncovering(fail));
}

void BaseWorldDelegateImpl::stopStory() {
    BaseStorySystem::getInstance()->stopStory();
}

float BaseWorldDelegateImpl::getMapMinScale() {
    constexpr float kSmallest = 0.5f;
    const float window = engine::stage().getVisibleSize().width;
    return std::clamp(window / bworld::ObjectMap::getInstance()->getMapSize().width, kSmallest, getMapMaxScale());
}

std::vector<std::string> BaseWorldDelegateImpl::getObjectList(const std::string& story) {
    return BaseStorySystem::getInstance()->getObjectList(story);
}

void BaseWorldDelegateImpl::onObjectHandleEventStart(const std::string&, const std::string& event) {
    if (event != bworld::names::kLongPress) return;
    CorvanePlatform::getInstance()->setMultipleTouchEnabled(false);
    MapUIController::getInstance()->hideMapUI();
}

void BaseWorldDelegateImpl::onObjectHandleEventEnd(const std::string&, const std::string& event, bool) {
    if (event != bworld::names::kLongPress) return;
    CorvanePlatform::getInstance()->setMultipleTouchEnabled(true);
    MapUIController::getInstance()->showMapUI();
}

// No board lies over a story that is about to begin by itself.
void BaseWorldDelegateImpl::mapOnEnter() {
    const bworld::TaskSys* tasks = bworld::TaskSys::getInstance();
    if (!tasks->isChapterFinish(firstchapter::kId) && tasks->isTaskFinish(firstchapter::kOpeningTask) &&
        !bworld::TaskPlayer::getInstance()->isAutoTaskDue())
        MapUIController::getInstance()->popTaskBoard();
}

engine::Node* BaseWorldDelegateImpl::getAreaResDownloadTipsUI(const std::string& area) {
    return DownloadingUIController::getDownloadingTipsUI(area);
}

std::string BaseWorldDelegateImpl::getTaskChainAbTestGroupId() {
    return std::string(bworld::names::kDefaultGroup);
}

void BaseWorldDelegateImpl::getTaskChainAbTestGroupList(std::vector<std::string>& groups) {
    groups.push_back(getTaskChainAbTestGroupId());
}

void BaseWorldDelegateImpl::_initObjectFactorys() {
    _objectFactorys[building::kBuildingObjectType] = &_furniture;
}
