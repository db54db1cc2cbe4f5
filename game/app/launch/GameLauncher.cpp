/*
 * Brings up the scenes, engine settings, SDK, ads and sound that the game runs on. launchGame
 * hands the scene to the derived class's _createGame, while _initGameEnvironment does the shared
 * setup, with the SDK as its last step. Scripts reach the ads through functions plugged into
 * ScriptPort, which the destructor takes out again.
 */
#include "game/app/launch/GameLauncher.h"

#include "engine/app/EngineConfig.h"
#include "engine/app/Services.h"
#include "game/app/delegates/CorvaneDelegateImpl.h"
#include "game/app/player/Addresses.h"
#include "game/app/player/LevelTypeManager.h"
#include "game/app/player/UserGroupManager.h"
#include "game/app/sound/AudioPlayer.h"
#include "game/app/textures/DeviceManager.h"
#include "game/app/textures/TextureLiteManager.h"
#include "game/audio/ZyrWise.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/CorvaneAd/CorvaneAdController.h"
#include "game/corvane_sdk/CorVaneClass/Privacy/CorvanePrivacy.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"
#include "game/start/Start.h"
#include "game/zyr_utils/CorvaneAd/ZyrAdLayerController.h"
#include "game/zyream/script/ScriptPort.h"

#include <utility>

namespace {

using Callback = zyream::ScriptPort::Callback;

// Scripts show ads by the names of their pages.
void connectScriptsToAds() {
    zyream::ScriptPort& port = zyream::ScriptPort::plug();
    port.showInterstitial = [](const std::string& page, Callback closed) {
        ad::AdUtils::shared()->adUtilsInterstitial->show(page, closed);
    };
    port.showVideo = [](const std::string& page, Callback rewarded, Callback cancelled) {
        // The script has to learn how its request ended. When showVideo returns false, cancelled
        // is run here instead; it may be empty, so it is tested first.
        if (!ad::AdUtils::shared()->adUtilsVideo->showVideo(page, rewarded, cancelled) && cancelled) cancelled();
    };
    port.hasVideo = [](const std::string& page) { return ad::AdUtils::shared()->adUtilsVideo->hasVideo(page); };
}

void disconnectScriptsFromAds() {
    zyream::ScriptPort& port = zyream::ScriptPort::plug();
    port.showInterstitial = {};
    port.showVideo = {};
    port.hasVideo = {};
}

}   // namespace

// The port is filled only in _initSdk, so without a started SDK there is nothing to take out.
GameLauncher::~GameLauncher() {
    if (_sdkStarted) disconnectScriptsFromAds();
}

bool GameLauncher::launchGame(engine::Scene* scene) {
    // The null test comes first, so _createGame is not called without a scene.
    return scene && _createGame(scene);
}

void GameLauncher::_initGameEnvironment() {
    start::scenes();
    engine::EngineConfig::setCharacterRbCache(TextureLiteManager::getInstance()->isCharacterRbCacheEnabled());
    engine::EngineConfig::setMergeScale(TextureLiteManager::getInstance()->getMergeScaleFactor());
    _initSdk();
}

void GameLauncher::_initSdk() {
    ZyrAdLayerController::offerToAds();
    CorvaneSdk* sdk = CorvaneSdk::getInstance();
    // Passes on the level type and the user group, so both managers must be able to answer this
    // early.
    sdk->init(CorvaneDelegateImpl::getInstance(), LevelTypeManager::getInstance()->getLevelType(),
              UserGroupManager::getInstance()->getUserGroup());
    sdk->setLogMode(false);
    // The state outside stories: a sub-task's story switches it off and its end switches it on
    // again.
    CorvanePlatform::getInstance()->setMultipleTouchEnabled(true);
    DeviceManager::getInstance()->statisticsDeviceMemory();
    CorvaneIconAdController::getInstance()->init("271");
    CorvaneTableViewAdController::getInstance()->init("272");
    CorvanePrivacy::getInstance()->init(addresses::privacyPolicy());
    sdk->requestDeviceId();
    ad::AdUtils::shared()->setOnResumePage("OnResume");
    connectScriptsToAds();

    // The result is dropped, as the call is made for its effect alone.
    ZyrWise::getInstance();
    AudioPlayer::getInstance()->endMuteForAd();   // the last run may have ended under an ad
    // Set last, so that isInitSdk stays false until the steps above are done.
    _sdkStarted = true;
}
