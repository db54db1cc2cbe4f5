// How a level ends, and what follows from it.

#include "engine/app/Stage.h"
#include "engine/audio/Audio.h"
#include "game/merge6/Classes/merge6/board/merge6Board.h"
#include "game/merge6/Classes/merge6/config/SceneNames.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"
#include "game/merge6/Classes/merge6/entry/UnbookedWin.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"
#include "game/merge6/Classes/merge6/scene/corvaneSDKObj.h"
#include "game/merge6/Classes/merge6/scene/merge6Main.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"
#include "game/merge6/Classes/merge6/state/Round1.h"

#include <algorithm>

using namespace engine;
using merge6::Merge6GameSystem;
using merge6::UnbookedWin;
namespace function = merge6::function;

namespace {

constexpr float kLastAnimation = 1;    // seconds between the last clear and the end
constexpr int kFirstAds = 6;           // ends of a session that show the ads of the first kind
constexpr int kLastStoryRound2 = 28;   // played again and again

}   // namespace

void merge6Main::gameOver(bool win, int reason, bool boardCleared) {
    if (_attempt != Attempt::playing || merge6::isReplay()) return;
    _attempt = win ? Attempt::won : Attempt::lost;
    if (win) UnbookedWin{_type, _level, boardCleared}.note();
    Merge6GameSystem::getInstance()->setBusy(false);
    once(kLastAnimationTimer, kLastAnimation, [this, win, reason, boardCleared](float) {
        if (win) payStar();
        openOverKernal(win, reason, boardCleared);
        if (win) bookWin(boardCleared);
    });
}

void merge6Main::openOverKernal(bool win, int, bool boardCleared) {
    if (win || !merge6::levelState().isSideGame()) openOverAdCall();
    if (!win) {
        onLevelFail();
        return runLevelScript(std::string(function::kLost));
    }
    onLevelFinish();
    if (_type == kStoryRound1Level && !boardCleared) {
        once("merge6Main::gameOver-cg_win", 1, [this](float) { leaveScene(); });
    } else if (_type == kStoryRound1Level || _type == kStoryRound2Level) {
        runLevelScript(std::string(function::kStoryWon));
    } else {
        runLevelScript(std::string(_type == kMiniGameLevel ? function::kMiniGameWon : function::kWon));
    }
}

// In the frame that books the win, whenever the end script asks for the panel.
void merge6Main::payStar() {
    auto* host = Merge6GameSystem::getInstance()->getMerge6GameDelegate();
    if (host && _type == kHomeLevel) host->addPropNum(merge6::kStars, kStarsPerWin);
}

void merge6Main::bookWin(bool boardCleared) {
    UnbookedWin::forget();
    switch (_type) {
    case kMiniGameLevel: return _won ? miniGameWin() : tellHost(_level);   // after a restart nobody waits for it
    case kStoryRound1Level: {
        // Two levels share one goal: who reaches it in the first one needn't play the second.
        const bool skipsSecond = !boardCleared && _level > merge6::round1::kLastSingleLevel && _level % 2 == 0;
        merge6::round1::setMiniSceneLevel(_level + (skipsSecond ? 2 : 1));
        if (!boardCleared) sceneGameWin();
        return;
    }
    case kStoryRound2Level: return sceneGameWin();
    default:
        ++_level;
        saveSystemCfg();
        if (auto* host = Merge6GameSystem::getInstance()->getMerge6GameDelegate()) host->setMaxLevel(_level);
    }
}

void merge6Main::bookWinOfLastRun() {
    const std::optional<UnbookedWin> win = UnbookedWin::find();
    if (!win) return;
    merge6Main* level = create();   // nobody sees it
    level->_type = win->type;
    level->_level = win->level;
    level->payStar();
    level->bookWin(win->isBoardCleared);
}

void merge6Main::sceneGameWin() {
    if (_type != kStoryRound1Level && _type != kStoryRound2Level) return;
    const int step = merge6::round1::getSceneStep(_level);
    if (_type == kStoryRound2Level) {
        _level = std::min(_level + 1, kLastStoryRound2);
        saveSystemCfg();
    }
    tellHost(step);
}

void merge6Main::tellHost(int level) const {
    if (auto* host = Merge6GameSystem::getInstance()->getMerge6GameDelegate()) host->mergeGameOnExit({level, _type});
}

void merge6Main::miniGameWin() {
    if (const auto won = _won) won();
}

bool merge6Main::isShowAd() const {
    return _type != kStoryRound1Level || _level >= 6;
}

void merge6Main::openOverAdCall() {
    if (!isShowAd()) return;
    corvaneSDKObj& sdk = *corvaneSDKObj::getInstance();
    if (Merge6GameSystem::getInstance()->levelEndAdCount++ < kFirstAds)
        sdk.showADBefore({});
    else
        sdk.showADAfter({});
}

void merge6Main::gameRelive(bool, int reason) {
    if (_attempt != Attempt::playing || merge6::isReplay()) return;
    if (!merge6::levelState().isSideGame()) {
        const bool isFull = reason == merge6Board::kShelvesFull;
        return runLevelScript(std::string(isFull ? function::kOfferStepRelive : function::kOfferTimeRelive));
    }
    _attempt = Attempt::lost;
    if (_type == kMiniGameLevel) audio().stopAll();   // a story's music goes on: nobody would begin it again
    if (_type == kStoryRound1Level)
        runLevelScript(std::string(function::kStoryRound1Lost), goalTexts(0));
    else
        runLevelScript(std::string(function::kMiniGameLost));
    onLevelFail();
}
