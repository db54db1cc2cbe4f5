/*
 * Runs the goods-sorting levels of the mini-game scenes and passes the sound between them and the
 * map. A level's number packs scene and level together, and is unpacked when a win is noted.
 * Entering a scene stops the map's music; leaving it closes the level, starts that music again,
 * sets the tasks' trigger and frees the textures a little later.
 */
#include "game/app/delegates/MiniGameDelegateImpl.h"

#include "engine/app/Services.h"
#include "engine/audio/Audio.h"
#include "engine/schedule/Scheduler.h"
#include "game/app/delegates/PlayerProps.h"
#include "game/app/levels/Levels.h"
#include "game/app/map/MapUIController.h"
#include "game/app/sound/AudioPlayer.h"
#include "game/app/textures/TextureLiteManager.h"
#include "game/base_world/triggers/TriggerModule.h"
#include "game/minigames/scenes/MGDataManager.h"
#include "game/zyr_utils/Tarnix/SoundSwitches.h"

namespace {

constexpr const char* kLevelMusic = "MergeRemoveRes_背景音乐.mp3";
// Level 7 of scene 2 becomes 7 + 1000 * 3 = 3007, and noteWonLevel gets back 3007 / 1000 - 1 = 2
// and 3007 % 1000 = 7. Levels must stay below 1000, or they run into the next scene's numbers.
constexpr int kNumbersPerScene = 1000;   // of the goods-sorting game's levels

// Opens the task that waits for a played mini-game.
void tellTasks() {
    trigger::TriggerModule::getInstance()->setBool("TOGAME完成", true);
}

}   // namespace

// The unloading timer is registered under this object, so it is cancelled here, provided the
// engine's services still exist.
MiniGameDelegateImpl::~MiniGameDelegateImpl() {
    if (engine::services()) engine::scheduler().cancelAll(this);
}

void MiniGameDelegateImpl::playMiniGameLevel(int sceneId, std::string, int level, engine::Node* parent,
                                             const std::function<void()>& won) {
    Levels* levels = Levels::getInstance();
    // Returns before any sound is touched, so a level that is already open keeps its music.
    if (levels->isBusy()) return;
    // Its script may have sounds of its own, so the level opens last.
    engine::audio().stopAll();
    playLevelMusic();
    const auto opening = levels->openMiniGameLevel(level + kNumbersPerScene * (sceneId + 1), parent, [won] {
        engine::audio().stopAll();
        if (won) won();
    });
    // A level that did not open must not leave its music playing.
    if (opening != Levels::Opening::done) engine::audio().stop(_levelMusic);
}

void MiniGameDelegateImpl::playLevelMusic() {
    engine::audio().stop(_levelMusic);
    _levelMusic = zyrutils::playMusic(kLevelMusic);
}

void MiniGameDelegateImpl::noteWonLevel(int number) {
    minigame::MGDataManager::getInstance()->levels().noteWin(number / kNumbersPerScene - 1, number % kNumbersPerScene);
}

void MiniGameDelegateImpl::exitMiniGameScene(int, int, bool) {
    // Comes before playMapBGM, since it would silence the map's music as well.
    engine::audio().stopAll();
    Levels::getInstance()->closeMiniGameLevel();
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
    // A running level's music is stopped and asked for anew once the switch is set, and so starts
    // over.
    if (Levels::getInstance()->running() == Levels::Kind::miniGame) playLevelMusic();
}

void MiniGameDelegateImpl::setSoundEnabled(bool enabled) {
    AudioPlayer::getInstance()->setSoundEnabled(enabled);
}

// The name is ignored: every change goes to the stars.
void MiniGameDelegateImpl::changePropNum(const std::string&, int delta) {
    playerprops::changeStars(delta);
}

engine::Node* MiniGameDelegateImpl::getMultiScenesBoardParentNode() {
    const MapUIController* map = MapUIController::getInstance();
    return map->isMapFree() ? map->getTopNode() : nullptr;
}

void MiniGameDelegateImpl::boardLayerOnClosed() {
    tellTasks();
    MapUIController::getInstance()->onMiniGameBoardClosed();
}
