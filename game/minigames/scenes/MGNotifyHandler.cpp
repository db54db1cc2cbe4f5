#include "game/minigames/scenes/MGNotifyHandler.h"

#include "engine/app/Stage.h"
#include "engine/base/Value.h"
#include "game/minigames/MiniGameSystem.h"
#include "game/minigames/board/MGMapBoardController.h"
#include "game/minigames/scenes/MGDataManager.h"
#include "game/zyr_utils/Tarnix/Answers.h"
#include "game/zyr_utils/texts/Lists.h"

#include <algorithm>

using namespace engine;

namespace minigame {

namespace {

namespace notify {
constexpr std::string_view kLevelWanted = "进入关卡";   // its number; @ where it lies
constexpr std::string_view kFinished = "通关场景";
constexpr std::string_view kQuit = "退出场景";
constexpr std::string_view kMusicTapped = "点击音乐按钮", kMusicOn = "开启音乐";
constexpr std::string_view kSoundTapped = "点击音效按钮", kSoundOn = "开启音效";
constexpr std::string_view kPropChanged = "改变道具数量";   // "name,change"
}   // namespace notify

constexpr char kPassedOver[] = "a won level was passed over";
constexpr float kRightBehind = 0.1f;   // seconds

MiniGameDelegate& host() {
    return *MiniGameSystem::getInstance()->getMiniGameDelegate();
}

MGLevelSaveData& levels() {
    return MGDataManager::getInstance()->levels();
}

}   // namespace

void MGNotifyHandler::beginScene(int sceneId, Node* layer) {
    _sceneId = sceneId;
    _layer = layer;
    _firstLevel = levels().getStartLevelId(sceneId);
}

void MGNotifyHandler::quitScene() {
    _layer = nullptr;
    host().exitMiniGameScene(_sceneId, levels().getStartLevelId(_sceneId), false);
    stage().pop();
}

void MGNotifyHandler::onNotifyDevelopment(const Notification& data) {
    static constexpr zyrutils::Answer<MGNotifyHandler> kAnswers[] = {
        {notify::kLevelWanted, &MGNotifyHandler::onLevelWanted},
        {notify::kFinished, &MGNotifyHandler::onFinished},
        {notify::kQuit, &MGNotifyHandler::quitScene},
        {notify::kMusicTapped, &MGNotifyHandler::onMusicTapped},
        {notify::kSoundTapped, &MGNotifyHandler::onSoundTapped},
        {notify::kPropChanged, &MGNotifyHandler::onPropChanged},
    };
    if (isSceneOpen()) zyrutils::answer(*this, kAnswers, data);
}

void MGNotifyHandler::_addCustomedFunc(CustomedFunc f) {
    if (f) _customedFuncs.push_back(std::move(f));
}

bool MGNotifyHandler::_onCustomedNotify(const Notification& data) {
    return std::ranges::any_of(_customedFuncs, [&](const CustomedFunc& f) { return f(data); });
}

void MGNotifyHandler::onLevelWanted(const Notification& data) {
    const int level = Value(data.notifyParam).toInt();
    if (level < _firstLevel) {   // won on an earlier visit: the script goes on
        _layer->cancel(kPassedOver);
        _layer->once(kPassedOver, kRightBehind, [](float) {});
        return;
    }
    const auto won = _life.guard([this, level, goOn = data.keepAnswer()] {
        if (_isFinished) return;
        levels().noteWin(_sceneId, level);
        goOn();
    });
    host().playMiniGameLevel(_sceneId, MGConfManager::getInstance()->getScene(_sceneId).name, level,
                             data.node ? data.node : _layer.get(), won);
}

void MGNotifyHandler::onFinished() {
    _layer = nullptr;
    _isFinished = true;
    const int startLevel = levels().getStartLevelId(_sceneId);
    levels().setStartLevelId(_sceneId, MGLevelSaveData::kFirstLevel);
    MGDataManager::getInstance()->scenes().calNextSceneUnlockTimestamp();
    MGMapBoardController::getInstance()->update();
    stage().pop();
    host().exitMiniGameScene(_sceneId, startLevel, true);
}

void MGNotifyHandler::onMusicTapped(const Notification& data) {
    host().setMusicEnabled(data.notifyParam == notify::kMusicOn);
}

void MGNotifyHandler::onSoundTapped(const Notification& data) {
    host().setSoundEnabled(data.notifyParam == notify::kSoundOn);
}

void MGNotifyHandler::onPropChanged(const Notification& data) {
    if (_layer->isSet(kPassedOver)) return;   // given, or paid, when the level was won
    const std::vector<std::string> parts = zyrutils::parseAsStringList(data.notifyParam);
    if (parts.size() >= 2) host().changePropNum(parts[0], Value(parts[1]).toInt());
}

}   // namespace minigame
