#include "game/app/delegates/Merge6GameDelegateImpl.h"

#include "engine/base/Single.h"
#include "engine/files/Settings.h"
#include "game/app/SystemManager.h"
#include "game/app/delegates/PlayerProps.h"
#include "game/app/sound/AudioPlayer.h"

using merge6::Merge6GameSystem;

namespace {

constexpr const char* kMusic = "MergeRemoveRes_背景音乐.mp3";

// A game that was killed between its two saves knows the won level and its star here, but the level's own count stands
// behind. Played again, the level would bring a second star.
void catchUpWithPlayer() {
    const std::string& key = merge6Config::getInstance()->levelIdKey;
    const int next = playerprops::maxLevel();
    if (engine::settings().getInt(key, 1) == next - 1) engine::settings().setInt(key, next);
}

}   // namespace

Merge6GameDelegateImpl* Merge6GameDelegateImpl::getInstance() {
    return engine::Single<Merge6GameDelegateImpl>::get();
}

void Merge6GameDelegateImpl::mergeGameOnStart() {
    catchUpWithPlayer();
    AudioPlayer* sounds = AudioPlayer::getInstance();
    sounds->stopMapBGM();
    Merge6GameSystem::getInstance()->setMusicEnabled(sounds->getMusicEnabledState());
    Merge6GameSystem::getInstance()->setSoundEnabled(sounds->getSoundEnabledState());
}

void Merge6GameDelegateImpl::mergeGameOnExit(merge6::LevelInfo info) {
    ministory2::MiniGame2System* stories = SystemManager::getInstance()->getMiniGame2System();
    if (info.type == kStoryRound2Level)
        stories->finishLevel4Round2(1);
    else if (info.type == kStoryRound1Level)
        stories->finishStory4Round1(info.level);
}

int Merge6GameDelegateImpl::getPropNum(const std::string& name) {
    return playerprops::count(name);
}

void Merge6GameDelegateImpl::addPropNum(const std::string& name, const int& delta) {
    playerprops::change(name, delta);
}

int Merge6GameDelegateImpl::getMaxLevel() {
    return playerprops::maxLevel();
}

void Merge6GameDelegateImpl::setMaxLevel(const int& level) {
    playerprops::setMaxLevel(level);
}

void Merge6GameDelegateImpl::setMusicEnabled(bool enabled) {
    Merge6GameSystem::getInstance()->setMusicEnabled(enabled);
    if (!enabled)
        engine::audio().stop(_music);
    else if (Merge6GameSystem::getInstance()->isBusy())
        playMusic();
}

void Merge6GameDelegateImpl::setSoundEnabled(bool enabled) {
    Merge6GameSystem::getInstance()->setSoundEnabled(enabled);
}

void Merge6GameDelegateImpl::playMusic() {
    engine::audio().stop(_music);
    _music = engine::audio().play(kMusic, true);
}
