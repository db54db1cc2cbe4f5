#include "game/app/delegates/TaskPlayerDelegateImpl.h"

#include "engine/base/Single.h"
#include "game/app/delegates/FirstChapter.h"
#include "game/app/map/MapUIController.h"
#include "game/app/modules/Module.h"
#include "game/app/textures/TextureLiteManager.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/zyr_utils/tools/Platform.h"

TaskPlayerDelegateImpl* TaskPlayerDelegateImpl::getInstance() {
    return engine::Single<TaskPlayerDelegateImpl>::get();
}

void TaskPlayerDelegateImpl::onSubTaskStart(const bworld::TaskSubItem* subTask) {
    zyrutils::Platform::getInstance()->reportLog("开始子任务: " + subTask->getNodeId());
    _onScreen.insert(subTask);
    CorvanePlatform::getInstance()->setMultipleTouchEnabled(false);
    MapUIController::getInstance()->hideMapUI();
}

void TaskPlayerDelegateImpl::onSubTaskEnd(const bworld::TaskSubItem* subTask, bool completed) {
    zyrutils::Platform::getInstance()->reportLog((completed ? "完成子任务: " : "退出子任务: ") + subTask->getNodeId());
    if (!_onScreen.erase(subTask)) return;
    CorvanePlatform::getInstance()->setMultipleTouchEnabled(true);
    if (!completed || subTask->getNodeId() != firstchapter::kOpeningSubTask)
        MapUIController::getInstance()->showMapUI();
    TextureLiteManager::getInstance()->unloadTexture(modules::stories());
}
