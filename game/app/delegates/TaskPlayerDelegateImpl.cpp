/*
 * Hides the map's buttons and switches multi-touch off while a sub-task's story plays, and tidies
 * up when it ends. A set remembers which sub-tasks were started, so an end without a start is
 * logged but changes nothing on the screen. A story that was put off is tried again after a
 * second, once the player is free.
 */
#include "game/app/delegates/TaskPlayerDelegateImpl.h"

#include "game/app/delegates/FirstChapter.h"
#include "game/app/map/MapUIController.h"
#include "game/app/modules/Module.h"
#include "game/app/textures/TextureLiteManager.h"
#include "game/base_world/touches/AssetTouchMgr.h"
#include "game/building/BuildingSys.h"
#include "game/building/map/BuildMapLayer.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/zyr_utils/tools/Platform.h"

namespace {

constexpr float kPauseBetweenTries = 1;

// A thing that the player holds, or whose looks are on offer, would refuse a story's events.
bool isPlayerFree() {
    return MapUIController::getInstance()->isMapFree() && bworld::AssetTouchMgr::getInstance()->getTouchesNum() == 0;
}

}   // namespace

void TaskPlayerDelegateImpl::onSubTaskStart(const bworld::TaskSubItem* subTask) {
    zyrutils::Platform::getInstance()->reportLog("开始子任务: " + subTask->getNodeId());
    _onScreen.insert(subTask);
    CorvanePlatform::getInstance()->setMultipleTouchEnabled(false);
    MapUIController::getInstance()->hideMapUI();
}

void TaskPlayerDelegateImpl::onSubTaskEnd(const bworld::TaskSubItem* subTask, bool completed) {
    zyrutils::Platform::getInstance()->reportLog((completed ? "完成子任务: " : "退出子任务: ") + subTask->getNodeId());
    // A sub-task that was not on screen hid no buttons, so it must not show them either.
    if (!_onScreen.erase(subTask)) return;
    CorvanePlatform::getInstance()->setMultipleTouchEnabled(true);
    // Only the completed opening sub-task skips this. If it is broken off, its story may not have
    // reached its own showing, and the buttons would stay hidden.
    if (!completed || subTask->getNodeId() != firstchapter::kOpeningSubTask)
        MapUIController::getInstance()->showMapUI();
    TextureLiteManager::getInstance()->unloadTexture(modules::stories());
}

// The timer is the map's, so that it sleeps while another scene covers the home.
void TaskPlayerDelegateImpl::onStoryPutOff() {
    engine::Node* map = building::BuildingSys::getInstance()->getMapLayer();
    if (!map) return;
    // Fires once, and its callback sets the next timer while the player is busy. Without a map no
    // timer is set and the trying ends.
    map->once("story put off", kPauseBetweenTries, [this](float) {
        if (isPlayerFree())
            bworld::TaskPlayer::getInstance()->resumeAutoTask();
        else
            onStoryPutOff();
    });
}
