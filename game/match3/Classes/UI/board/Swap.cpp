// Two pieces change places, or one bumps into what can't be moved. What follows is timed by the board view and not by a
// piece, so that no cell stays busy whatever happens to them.

#include "engine/actions/act.h"
#include "game/match3/Classes/M3Events.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Shows.h"
#include "game/match3/Classes/player/CtlAudioMgr.h"
#include "game/match3/Classes/pools/CtlGamePool.h"
#include "game/match3/Classes/rules/CtlCandyMerge.h"
#include "game/match3/Classes/statistics/M3LevelEventStatisticalCenter.h"
#include "game/match3/Classes/tutorial/TutorialNode.h"

using namespace engine;
using cells::board;

namespace {

// The order must stay that of the enum, since the direction itself is the index.
constexpr const char* kTimelines[] = {"left", "up", "down", "left", "right"};   // by ZYR_DIR
// With a timeline of one second the pieces are in place after 0.7 seconds, while the effect plays
// on to its end.
constexpr float kSwapShare = 0.7f;   // of the timeline: then the two have arrived
constexpr float kBump = 10;
constexpr int kMoveTag = 3002;

// A nudge still running would move the piece at the same time as its way. The tag lets `arrive`
// stop the way; without one, the piece waits where it is until `arrive` places it.
void setOut(GameCandy& candy, FiniteAction* way) {
    candy.haltTagged(CtlGridMap::kNudgeTag);
    candy.setCurPos({});
    if (way) candy.run(way)->setTag(kMoveTag);
}

// Sets the final place outright, whatever the track had reached, and undoes the scale and the
// raised z of the show.
void arrive(GameCandy& candy, LogicPos cell) {
    candy.haltTagged(kMoveTag);
    candy.setPosition(board().getGridPosition(cell));
    candy.setScale(1);
    candy.setLocalZ(candy.kind().z);
}

}   // namespace

// With `back` the two only return: no move is paid, no merge is asked for, and both cells end up
// idle.
void IG_TileMap::playTouchMoveNormal(LogicPos from, LogicPos to, bool back) {
    GameCandy *first = board().getCandy(from), *second = board().getCandy(to);
    if (!first || !second) return;
    CtlAudioMgr::getInstance()->playEffect("Play_sound_play_moveOk");
    board().stopTip();

    if (back) {
        CtlAudioMgr::getInstance()->playEffect("Play_sound_play_moveWrong");
    } else {
        m3::goalStatistics().submitStepDataInfos();
        // Paid before the special merge is tried, so that a merge of two special pieces costs a
        // move as well.
        CtlMoveLimit::getInstance()->changeFakeMoveNum(-1);
        // When the two combine by themselves there is no exchange: no cell is marked as swapping
        // here, and nothing is pushed to the list.
        if (CtlCandyMerge::getInstance()->processSpeMerge(from, to)) {
            CtlCandyMerge::getInstance()->resetAutoMerge();
            return board().resetSpecialCandyRun();
        }
        board().pushExchangeList({from, to});
    }
    // Both cells stay marked until `finishSwap` gives them their next state.
    for (GameCandy* candy : {first, second}) {
        board().setState(candy->getLogicPos(), kGridSwapping);
        candy->setUserOp(!back);
        candy->setTouchMerge(!back);
    }
    // Only the cells are captured. `finishSwap` looks the pieces up again, because one may have
    // gone during the show.
    playExchange(first, from, second, to, [=, this] { finishSwap(from, to, back); });
}

void IG_TileMap::playTouchMoveToBlock(LogicPos from, LogicPos to) {
    GameCandy* candy = board().getCandy(from);
    if (!candy) return;
    board().setState(from, kGridSwapping);
    const Vec2 home = board().getGridPosition(from), towards = (board().getGridPosition(to) - home).normalized();
    FiniteAction* bump =
        act::sequence(act::moveTo(0.05f, home + towards * kBump), act::moveTo(0.07f, home), act::delay(0.2f));
    setOut(*candy, bump);
    // The bump lasts 0.05 + 0.07 + 0.2 = 0.32 seconds, and the cell is held for as long. It is
    // released only if it is still swapping, so that a state set meanwhile isn't overwritten, and
    // it becomes empty if its piece has gone.
    run(act::sequence(act::delay(bump->getDuration()), act::call([from] {
                          if (board().getState(from) == kGridSwapping)
                              board().setState(from, board().getCandy(from) ? kGridIdle : kGridEmpty);
                      })));
}

void IG_TileMap::playExchange(GameCandy* first, LogicPos from, GameCandy* second, LogicPos to,
                              std::function<void()> arrived) {
    const ZYR_DIR dir = m3::direction(from, to);
    TarnixLayer* effect = CtlGamePool::getInstance()->getCCBLayer("efx_exchange_candy_ok.zyream", false);
    // Without the effect both ways are null and the time is 0: the pieces jump to their places,
    // and `arrived` still runs.
    const float seconds = effect ? kSwapShare * effect->getAnimTime(kTimelines[dir]) : 0;
    FiniteAction *there = getEaseMoveAction(from, to, dir, effect), *hither = getEaseMoveAction(to, from, dir, effect);
    if (hither) hither->setDuration(seconds);
    setOut(*first, there);
    setOut(*second, hither);
    // With z of 3 and 5, the second gets 5 and the first 6, so the pair keeps the higher level and
    // the first passes in front. `arrive` puts both back to the z of their kind.
    second->setLocalZ(std::max(first->getLocalZ(), second->getLocalZ()));
    first->setLocalZ(second->getLocalZ() + 1);

    if (effect && M3GVar::_lyGame) {
        // The real pieces follow the tracks of these two nodes, so the nodes themselves would show
        // each piece twice.
        for (const char* standIn : {"candy1", "candy2"})
            if (Node* node = effect->getByName(standIn)) node->setVisible(false);
        // The middle may lie between cells: (2, 3) and (3, 3) give (2.5, 3).
        effect->setPosition(board().getGridPosition((from + to) / 2));
        M3GVar::_lyGame->addChildToLyEfx(effect, shows::kSwaps);
        effect->playAnimAndRemoveSelf(kTimelines[dir]);
    }
    // The pieces are held weakly, since either may be destroyed on its way. `arrived` runs
    // regardless, or the cells would stay busy.
    run(act::sequence(act::delay(seconds), act::call([=, first = WeakPtr(first), second = WeakPtr(second)] {
                          if (first) arrive(*first, to);
                          if (second) arrive(*second, from);
                          arrived();
                      })));
}

FiniteAction* IG_TileMap::getEaseMoveAction(LogicPos from, LogicPos to, ZYR_DIR dir, TarnixLayer* effect) {
    if (!effect) return nullptr;
    // For a swap from (2, 3) to (3, 3), `dir` is right: the piece that goes right takes the track
    // of `candy2`, and the one that comes back left takes `candy1`.
    const char* member = m3::direction(from, to) == dir ? "candy2" : "candy1";
    return effect->getNodeAniByName(kTimelines[dir], member, board().getGridPosition(from));
}

void IG_TileMap::finishSwap(LogicPos from, LogicPos to, bool back) {
    GameCandy *first = board().getCandy(from), *second = board().getCandy(to);
    // The board learns of the exchange only now, after the show. Each cell's state follows the
    // piece it has received, so a cell whose new piece has vanished becomes empty instead of
    // swapped.
    board().setCandy(from, second);
    board().setCandy(to, first);
    const GRID_STATE state = back ? kGridIdle : kGridSwapped;
    board().setState(from, second ? state : kGridEmpty);
    board().setState(to, first ? state : kGridEmpty);
    if (!back) CtlCandyMerge::getInstance()->resetAutoMerge();

    TutorialNode* lesson = CtlTutorial::getInstance()->getCurrentTutorial();
    if (lesson && (lesson->isMergeGuideCandy(to) || lesson->isMergeGuideCandy(from)))
        events().send(m3::event::kTutorialNextStep);
}
