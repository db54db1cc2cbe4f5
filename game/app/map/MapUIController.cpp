#include "game/app/map/MapUIController.h"

#include "engine/base/Single.h"
#include "game/app/ScriptVariables.h"
#include "game/app/levels/Levels.h"
#include "game/app/map/MapNames.h"
#include "game/app/map/MapPopups.h"
#include "game/app/player/UserDataManager.h"
#include "game/app/sound/AudioPlayer.h"
#include "game/base_story/Classes/Module/BaseStorySystem.h"
#include "game/building/BuildingSys.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"

using namespace engine;
using zyrutils::ZUVorbelLayer;

MapUIController::MapUIController() {
    zyrutils::PopupMgr::getInstance()->setPopupDelegate(this);
}

MapUIController::~MapUIController() {
    if (_layer) _layer->leave();
    if (auto* popups = Single<zyrutils::PopupMgr>::peek()) popups->setPopupDelegate(nullptr);
}

ZUVorbelLayer* MapUIController::createMapUI(Node* parent) {
    if (!_layer) {
        _layer = ZUVorbelLayer::createVorbelLayer(hud::kFile);
        setClickable(true);
        parent->add(_layer);
        _layer->registerOnNotify(answers());
        // A level has stopped the map's music, or a mini-game has switched it off, and the player is back.
        _layer->registerOnEnter([this] {
            AudioPlayer::getInstance()->resumeMapBGM();
            runScript(hud::function::kRefreshSwitches);
            setClickable(isMapUIShown());
        });
    }
    runScript(hud::function::kInit);
    showMiniGameIcon();
    return _layer;
}

// --- Coming and going ---

void MapUIController::hideMapUI() {
    if (_hideCount++ > 0) return;
    setClickable(false);
    runScript(hud::function::kGoOut);
}

void MapUIController::showMapUI() {
    if (_hideCount == 0 || --_hideCount > 0) return;
    setClickable(true);
    runScript(hud::function::kComeIn);
}

bool MapUIController::isMapFree(int ownHidings) const {
    return _hideCount <= ownHidings && !building::BuildingSys::getInstance()->isTaskBoardOpen() &&
           !isMiniGameBoardOpen() && !Levels::getInstance()->isBusy() &&
           !base_story::BaseStorySystem::getInstance()->isPlaying();
}

void MapUIController::setClickable(bool clickable) {
    if (_layer) _layer->setCoderDataVar(hud::kClickable, clickable ? scriptvariables::kYes : scriptvariables::kNo);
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
    runScript(hud::function::kRefreshStars);
}

void MapUIController::refreshLevelUI() {
    runScript(hud::function::kRefreshLevel);
}

// --- What the player taps ---

zyrutils::Notified MapUIController::answers() {
    using Self = MapUIController;
    static constexpr zyrutils::Answer<Self> kAnswers[] = {
        {hud::notify::kMiniGameNode, &Self::setMiniGameNode},
        {hud::notify::kTopNode, &Self::setTopNode},
        {hud::notify::kTopCenterNode, &Self::setTopCenterNode},
        {hud::notify::kStarCounter, &Self::setStarPosition},
        {hud::notify::kTasksTapped, &Self::popTaskBoard},
        {hud::notify::kMusicTapped, &Self::switchMusic},
        {hud::notify::kSoundTapped, &Self::switchSound},
        {hud::notify::kLikeTapped, &Self::askForRating},
        {hud::notify::kStarsTapped, &Self::explainStars},
        {hud::notify::kStartTapped, &Self::startLevel},
        {hud::notify::kExitTapped, &Self::askToExit},
        {hud::notify::kPrivacyTapped, &Self::openPrivacySettings},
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
    // The level's scene comes in the next frame. Until then a second finger could open a window behind it.
    if (Levels::getInstance()->isBusy()) setClickable(false);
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

void MapUIController::popupPlayerNameBoard(const std::function<void()>& onDone) {
    mappopups::playerName(onDone);
}
