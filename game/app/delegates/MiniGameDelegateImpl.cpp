#include "game/app/delegates/MiniGameDelegateImpl.h"

#include "engine/app/Services.h"
#include "engine/audio/Audio.h"
#include "engine/base/Single.h"
#include "engine/schedule/Scheduler.h"
#include "game/app/delegates/Merge6GameDelegateImpl.h"
#include "game/app/delegates/PlayerProps.h"
#include "game/app/map/MapUIController.h"
#include "game/app/sound/AudioPlayer.h"
#include "game/app/textures/TextureLiteManager.h"
#include "game/base_world/triggers/TriggerModule.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"

namespace {

// Opens the task that waits for a played mini-game.
void tellTasks() {
    trigger::TriggerModule::getInstance()->setBool("TOGAME完成", true);
}

}   // namespace

MiniGameDelegateImpl* MiniGameDelegateImpl::getInstance() {
    return engine::Single<MiniGameDelegateImpl>::get();
}

MiniGameDelegateImpl::~MiniGameDelegateImpl() {
    if (engine::services()) engine::scheduler().cancelAll(this);
}

void MiniGameDelegateImpl::playMiniGameLevel(int sceneId, std::string, int level, engine::Node* parent,
                                             const std::function<void()>& won) {
    engine::audio().stopAll();
    if (AudioPlayer::getInstance()->getMusicEnabledState()) Merge6GameDelegateImpl::getInstance()->playMusic();
    // Each scene has a thousand numbers of its own.
    const int mergeLevel = level + 1000 * (sceneId + 1);
    merge6::Merge6GameSystem::getInstance()->createAdMerge6Game(parent, mergeLevel, [won] {
        engine::audio().stopAll();
        if (won) won();
    });
}

void MiniGameDelegateImpl::exitMiniGameScene(int, int, bool) {
    engine::audio().stopAll();
    merge6::Merge6GameSystem::getInstance()->onAdMerge6GameQuit();
    AudioPlayer::getInstance()->playMapBGM();
    tellTasks();
    MapUIController::getInstance()->updateVorbelGlobalDataVars();
    // The scene is still on its way out.
    engine::scheduler().once(this, "UNLOAD_AD_GAME_TEXTURE", 0.5f,
                             [](float) { TextureLiteManager::getInstance()->unloadTexture(modules::miniGames()); });
}

void MiniGameDelegateImpl::enterMiniGameScene(int) {
    AudioPlayer::getInstance()->stopMapBGM();
}

void MiniGameDelegateImpl::setMusicEnabled(bool enabled) {
    AudioPlayer::getInstance()->setMusicEnabled(enabled);
    Merge6GameDelegateImpl::getInstance()->setMusicEnabled(enabled);
}

void MiniGameDelegateImpl::setSoundEnabled(bool enabled) {
    AudioPlayer::getInstance()->setSoundEnabled(enabled);
    Merge6GameDelegateImpl::getInstance()->setSoundEnabled(enabled);
}

void MiniGameDelegateImpl::changePropNum(const std::string&, int delta) {
    playerprops::changeStars(delta);
}

engine::Node* MiniGameDelegateImpl::getMultiScenesBoardParentNode() {
    return MapUIController::getInstance()->getTopNode();
}

void MiniGameDelegateImpl::boardLayerOnClosed() {
    tellTasks();
}
