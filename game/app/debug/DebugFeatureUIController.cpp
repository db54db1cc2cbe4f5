#include "game/app/debug/DebugFeatureUIController.h"

#include "engine/app/Stage.h"
#include "engine/controls/EditBox.h"
#include "game/app/debug/Shortcuts.h"
#include "game/app/map/MapUIController.h"
#include "game/app/player/UserDataManager.h"
#include "game/app/player/UserGroupManager.h"
#include "game/app/textures/TextureLiteManager.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr const char* kClosePanel = "关闭调试主界面";   // a notification, and the function that answers it

UserDataManager& player() {
    return *UserDataManager::getInstance();
}

std::string typedInto(const zyrutils::VorbelNotifyData& data) {
    const auto* box = dynamic_cast<EditBox*>(data.node);
    return box ? box->getText() : "";
}

void showIn(const zyrutils::VorbelNotifyData& data, const std::string& text) {
    if (auto* box = dynamic_cast<EditBox*>(data.node)) box->setText(text);
}

}   // namespace

DebugFeatureUIController::~DebugFeatureUIController() {
    if (_layer) _layer->leave();
}

void DebugFeatureUIController::showDebugFeatureBtn() {
    using Self = DebugFeatureUIController;
    static constexpr zyrutils::Answer<Self> kAnswers[] = {
        {"初始化调试信息", &Self::_initDebugInfo},
        {"返回用户名称输入框", &Self::showName},
        {"返回星星数量输入框", &Self::showStars},
        {"返回关卡进度输入框", &Self::showLevel},
        {"设置用户名称", &Self::setName},
        {"设置星星数量", &Self::setStars},
        {"设置关卡进度", &Self::setLevel},
        {"设置任务进度", &Self::setTask},
        {kClosePanel, &Self::close},
    };
    if (_layer) return;
    _layer = zyrutils::ZUVorbelLayer::createVorbelLayer("调试按钮.zyream");
    _layer->registerOnNotify(zyrutils::answering(this, kAnswers));
    _layer->runBehaviacWhitFunName("显示调试按钮");
    stage().overlay()->add(_layer, -1);   // ads and loading screens cover it
    stage().showStatistics(true);
}

void DebugFeatureUIController::_initDebugInfo(const Notification& data) {
    CorvanePlatform* device = CorvanePlatform::getInstance();
    const TextureLiteManager* textures = TextureLiteManager::getInstance();
    const std::pair<const char*, Value> facts[] = {
        {"P-设备名称", Value(device->getDeviceName())},
        {"P-Android版本", Value(device->getAndroidVersion())},
        {"P-设备内存", Value(device->getTotalMemory())},
        {"P-设备国家", Value(device->getCountryCode())},
        {"P-用户分组", Value(UserGroupManager::getInstance()->getUserGroup())},
        {"P-合批缩放", Value(textures->getMergeScaleFactor())},
        {"P-纹理卸载状态", Value(textures->isTextureUnloadEnabled())},
        {"P-纹理缩放", Value(textures->getTextureScaleFactor())},
        {"P-角色缓存状态", Value(textures->isCharacterRbCacheEnabled())},
    };
    for (const auto& [variable, fact] : facts) data.vorbelManager->setCoderDataVar(variable, fact.toText());
    for (const char* function : {"获取用户名称输入框", "获取星星数量输入框", "获取关卡进度输入框"})
        data.vorbelManager->runBehaviacWhitFunName(function);
}

void DebugFeatureUIController::showName(const Notification& data) {
    showIn(data, player().getPlayerName());
}

void DebugFeatureUIController::showStars(const Notification& data) {
    showIn(data, std::to_string(player().getStarNum()));
}

void DebugFeatureUIController::showLevel(const Notification& data) {
    showIn(data, std::to_string(player().getMaxLevel()));
}

void DebugFeatureUIController::setName(const Notification& data) {
    player().setPlayerName(typedInto(data));
    close();
}

void DebugFeatureUIController::setStars(const Notification& data) {
    player().changeStarNum(std::max(Value(typedInto(data)).toInt(), 0) - player().getStarNum());
    MapUIController::getInstance()->refreshStarUI();
    close();
}

void DebugFeatureUIController::setLevel(const Notification& data) {
    shortcuts::jumpToLevel(std::max(Value(typedInto(data)).toInt(), 1));
    MapUIController::getInstance()->refreshLevelUI();
    close();
}

void DebugFeatureUIController::setTask(const Notification& data) {
    shortcuts::jumpToTask(typedInto(data));
    close();
}

void DebugFeatureUIController::close() {
    _layer->runBehaviacWhitFunName(kClosePanel);
}
