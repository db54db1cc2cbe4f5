/*
 * Answers the match-3 game's calls with the app's levels, sound, textures and stored player
 * values. Each exit can add the moves of that level to two stored totals, and the first of these
 * later decides by how much the move limit changes for one group of players.
 */
#include "game/app/delegates/Match3GameDelegateImpl.h"

#include "engine/files/Settings.h"
#include "game/app/delegates/PlayerProps.h"
#include "game/app/levels/Levels.h"
#include "game/app/map/MapUIController.h"
#include "game/app/player/UserGroupManager.h"
#include "game/app/sound/AudioPlayer.h"
#include "game/app/textures/TextureLiteManager.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/GTUser.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"

namespace {

constexpr int kMeasuredGroup = 35;

// Moves that a player has used since the first level, counted up to a highest level.
struct UsedSteps {
    // The total is kept in the settings under this key, so it outlives the run.
    const char* key;
    // The last highest level at which moves still count: with 11, an exit at 11 is counted and one
    // at 12 is not.
    int lastMaxLevel;
    int statistic;
};
constexpr UsedSteps kFirst10{"USED_STEPS_BY_FIRST_10_LEVELS", 11, 5};
constexpr UsedSteps kFirst20{"USED_STEPS_BY_FIRST_20_LEVELS", 21, 4};

void count(const UsedSteps& steps) {
    if (playerprops::maxLevel() > steps.lastMaxLevel) return;
    const int total = engine::settings().getInt(steps.key) + CtlMoveLimit::getInstance()->getUseMoveLimit();
    gtuser2::GTUser::getInstance()->customInt(steps.statistic, total);
    engine::settings().setInt(steps.key, total);
}

}   // namespace

void Match3GameDelegateImpl::m3GameOnStart() {
    Levels::getInstance()->onMatch3Start();
    AudioPlayer::getInstance()->stopMapBGM();
}

void Match3GameDelegateImpl::m3GameOnExit() {
    Levels::getInstance()->onMatch3Exit();
    AudioPlayer::getInstance()->playMapBGM();
    MapUIController::getInstance()->updateVorbelGlobalDataVars();
    TextureLiteManager::getInstance()->unloadTexture(modules::matchThree());
    count(kFirst10);
    count(kFirst20);
}

int Match3GameDelegateImpl::getPropNum(const std::string& name) {
    return playerprops::count(name);
}

void Match3GameDelegateImpl::addPropNum(const std::string& name, const int& delta) {
    playerprops::change(name, delta);
}

int Match3GameDelegateImpl::getMaxLevel() {
    return playerprops::maxLevel();
}

void Match3GameDelegateImpl::setMaxLevel(const int& level) {
    playerprops::setMaxLevel(level);
}

// The stricter limit is tested first, so at level 31 a total of 140 gives 3 and 135 gives 2. High
// totals matter from level 31 on, low ones from 21 on: at level 25 a total of 95 gives -3, but 140
// gives 0.
int Match3GameDelegateImpl::getInitMoveLimitChangedCnt() {
    if (UserGroupManager::getInstance()->getUserGroup() != kMeasuredGroup) return 0;
    // This total no longer grows at the levels tested below, since counting stops above 11.
    const int level = getMaxLevel(), steps = engine::settings().getInt(kFirst10.key);
    if (level >= 31 && steps >= 140) return 3;
    if (level >= 31 && steps >= 129) return 2;
    if (level >= 21 && steps <= 90) return -5;
    if (level >= 21 && steps <= 97) return -3;
    return 0;
}
