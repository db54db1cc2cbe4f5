/*
 * Answers the goods-sorting game's calls: a start stops the map's music, a resurge plays the
 * level's music anew, and questions about stars and levels go to the shared player values. On exit
 * the level's type decides who hears of it, as entry stories and mini-games both play their levels
 * here.
 */
#include "game/app/delegates/Merge6GameDelegateImpl.h"

#include "game/app/delegates/MiniGameDelegateImpl.h"
#include "game/app/delegates/PlayerProps.h"
#include "game/app/sound/AudioPlayer.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"
#include "game/minigames/MiniGame2System.h"

void Merge6GameDelegateImpl::mergeGameOnStart() {
    AudioPlayer::getInstance()->stopMapBGM();
}

void Merge6GameDelegateImpl::mergeGameOnResurge() {
    MiniGameDelegateImpl::getInstance()->playLevelMusic();
}

// A type that is none of these three is reported to nobody. A mini-game's number still carries its
// scene, which noteWonLevel takes apart.
void Merge6GameDelegateImpl::mergeGameOnExit(merge6::LevelInfo info) {
    ministory2::MiniGame2System* stories = ministory2::MiniGame2System::getInstance();
    if (info.type == kStoryRound2Level)
        stories->finishLevel4Round2(1);
    else if (info.type == kStoryRound1Level)
        stories->finishStory4Round1(info.level);
    else if (info.type == kMiniGameLevel)
        MiniGameDelegateImpl::getInstance()->noteWonLevel(info.level);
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
