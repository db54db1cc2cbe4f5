#include "game/app/map/MapUIController.h"

#include "engine/base/Single.h"
#include "game/app/ScriptVariables.h"
#include "game/app/map/MapPopups.h"
#include "game/app/player/UserDataManager.h"
#include "game/app/sound/AudioPlayer.h"
#include "game/building/BuildingSys.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"
#include "game/minigames/MiniGameSystem.h"
#include "game/zyr_utils/Tarnix/StarFlight.h"

using namespace engine;
using zyrutils::ZUVorbelLayer;

namespace {

namespace function {
constexpr const char* kInit = "初始化面板";
constexpr const char* kComeIn = "UI进入";
constexpr const char* kGoOut = "UI退出";
constexpr const char* kRefreshStars = "刷新星星数";
constexpr const char* kRefreshLevel = "刷新当前关卡";
}   // namespace function

}   // namespace

MapUIController* MapUIController::getInstance() {
    return Single<MapUIController>::get();
}

MapUIController::MapUIController() {
    zyrutils::PopupMgr::getInstance()->setPopupDelegate(this);
}

MapUIController::~MapUIController() {
    if (_layer) _layer->leave();
    zyrutils::PopupMgr::getInstance()->setPopupDelegate(nullptr);
}

ZUVorbelLayer* MapUIController::createMapUI(Node* parent) {
    if (!_layer) {
        _layer = ZUVorbelLayer::createVorbelLayer("gameMapUI.zyream");
        setClickable(true);
        parent->add(_layer);
        _layer->registerOnNotify(answers());
        // A level has stopped the map's music, and the player is back.
        _layer->registerOnEnter([] { AudioPlayer::getInstance()->resumeMapBGM(); });
    }
    runScript(function::kInit);
    minigame::MiniGameSystem::getInstance()->showMiniGameIcon(_miniGameNode);
    return _layer;
}

// --- Coming and going ---

void MapUIController::hideMapUI() {
    if (_hideCount++ > 0) return;
    setClickable(false);
    runScript(function::kGoOut);
}

void MapUIController::showMapUI() {
    if (--_hideCount != 0) return;
    setClickable(true);
    runScript(function::kComeIn);
}

void MapUIController::setClickable(bool clickable) {
    if (_layer) _layer->setCoderDataVar("P-可否点击", clickable ? scriptvariables::kYes : scriptvariables::kNo);
}

void MapUIController::runScript(const std::string& function) {
    if (_layer) _layer->runBehaviacWhitFunName(function);
}

// --- Counters ---

void MapUIController::updateVorbelGlobalDataVars() {
    const UserDataManager* player = UserDataManager::getInstance();
    const AudioPlayer* sounds = AudioPlayer::getInstance();
    const bool isEuropean = CorvaneSdk::getInstance()->isPrivacySettingsButtonEnabled();
    scriptvariables::set(scriptvariables::kStars, player->getStarNum());
    scriptvariables::set(scriptvariables::kMusicOn, sounds->getMusicEnabledState());
    scriptvariables::set(scriptvariables::kSoundOn, sounds->getSoundEnabledState());
    scriptvariables::set(scriptvariables::kMaxLevel, player->getMaxLevel());
    scriptvariables::set(scriptvariables::kIsEuropean, isEuropean ? scriptvariables::kYes : scriptvariables::kNo);
}

void MapUIController::refreshStarUI() {
    runScript(function::kRefreshStars);
}

void MapUIController::refreshLevelUI() {
    runScript(function::kRefreshLevel);
}

// --- What the player taps ---

zyrutils::Notified MapUIController::answers() {
    using Self = MapUIController;
    static constexpr zyrutils::Answer<Self> kAnswers[] = {
        {"设置miniGame节点", &Self::setMiniGameNode},    {"设置最上层节点", &Self::setTopNode},
        {"设置最上层中心节点", &Self::setTopCenterNode}, {"设置星星世界坐标", &Self::setStarPosition},
        {"任务栏按钮点击", &Self::popTaskBoard},         {"音乐按钮点击了", &Self::switchMusic},
        {"音效按钮点击了", &Self::switchSound},          {"点赞按钮点击了", &Self::askForRating},
        {"星星提示按钮点击", &Self::explainStars},       {"开始游戏按钮点击了", &Self::startLevel},
        {"退出游戏按钮点击了", &Self::askToExit},        {"点击欧盟按钮", &Self::openPrivacySettings},
    };
    return zyrutils::answering(this, kAnswers);
}

void MapUIController::askForRating() {
    mappopups::rate();
}

void MapUIController::explainStars() {
    mappopups::starGuide();
}

void MapUIController::startLevel() {
    mappopups::startLevel();
}

void MapUIController::askToExit() {
    mappopups::exitGame();
}

void MapUIController::setStarPosition(const Notification& data) {
    const Node* counter = data.node;
    if (counter && counter->getParent()) _starPosition = counter->getParent()->toWorld(counter->getPosition());
}

void MapUIController::switchMusic() {
    AudioPlayer* sounds = AudioPlayer::getInstance();
    sounds->setMusicEnabled(!sounds->getMusicEnabledState());
}

void MapUIController::switchSound() {
    AudioPlayer* sounds = AudioPlayer::getInstance();
    sounds->setSoundEnabled(!sounds->getSoundEnabledState());
}

void MapUIController::openPrivacySettings() {
    CorvaneSdk* sdk = CorvaneSdk::getInstance();
    if (sdk->isPrivacySettingsButtonEnabled()) sdk->showGDPRPrivacySettings();
}

// --- What lies over the map ---

void MapUIController::popTaskBoard() {
    building::BuildingSys::getInstance()->openTaskBoard(_topNode, {});
}

void MapUIController::popSingleSceneMiniGameBoard() {
    minigame::MiniGameSystem::getInstance()->showMiniGameBoardWithFirstScene(_topNode);
}

void MapUIController::popupNoPropertyLayer4StartTask(const std::string&) {
    mappopups::notEnoughStars();
}

void MapUIController::popupPlayerNameBoard(const std::function<void()>& onDone) {
    mappopups::playerName(onDone);
}

void MapUIController::playCostPropertyAnim4StartTask(const Vec2& target, const std::string&, const std::string&,
                                                     const std::function<void()>& onEnd) {
    zyrutils::StarFlight{"taskBoard-starFly.zyream", _starPosition, target, onEnd}.start(_topNode);
}
