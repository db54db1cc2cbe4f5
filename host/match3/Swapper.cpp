#include "host/match3/Swapper.h"

#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/account/CtlGameLose.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/board/CtlGridMap.h"
#include "game/match3/Classes/rules/CtlCandyIdel.h"
#include "game/match3/Classes/tutorial/TutorialNode.h"

#include <cstdlib>

using robot::Robot;

namespace match3host {

namespace {

constexpr float kGlance = 0.1f, kThinking = 0.4f, kPatience = 30;

// False when the level has ended instead.
bool waitForTurn(Robot& robot) {
    float resting = 0;
    for (int glances = 0; resting < kThinking; ++glances) {
        if (hasEnded()) return false;
        if (float(glances) * kGlance > kPatience) throw Robot::Failure{"no board comes to rest"};
        robot.pass(kGlance);
        resting = isResting() ? resting + kGlance : 0;
    }
    return true;
}

s_grid_exchange nextSwap() {
    const TutorialNode* lesson = CtlTutorial::getInstance()->getCurrentTutorial();
    if (!lesson) {
        const s_tip_info tip = CtlCandyIdel::getInstance()->getShowTipInfo();
        return {tip.from, tip.to};
    }
    std::vector<LogicPos> lit;
    for (int i = 0; i < m3::kCells; ++i)
        if (lesson->isTouchGuideCandy(m3::cellAt(i))) lit.push_back(m3::cellAt(i));
    lit.resize(2);   // one that only tells something goes with any touch
    return {lit[0], lit[1]};
}

void swipe(Robot& robot) {
    const auto [from, to] = nextSwap();
    robot.drag(M3GVar::_IG_TileMap->cellInWorld(from), M3GVar::_IG_TileMap->cellInWorld(to));
}

void swap(Robot& robot, const Robot::Words& words) {
    constexpr int kMostSwaps = 500;
    const int wanted = words.empty() ? kMostSwaps : std::atoi(words[0].c_str());
    for (int done = 0; done < wanted; ++done) {
        if (!waitForTurn(robot)) return;
        swipe(robot);
    }
    if (words.empty()) throw Robot::Failure{"the level doesn't end"};
}

void spend(Robot& robot, const Robot::Words&) {
    if (!waitForTurn(robot)) throw Robot::Failure{"the level has ended"};
    spendMoves();
}

}   // namespace

bool isWon() {
    return CtlWinCondition::getInstance()->isPopGameWinLy();
}

bool hasEnded() {
    return isWon() || CtlGameLose::getInstance()->isPopGameLose();
}

bool isResting() {
    return M3GVar::_IG_TileMap && M3GVar::_IG_TileMap->canSwap() && CtlGridMap::getInstance()->getMapState();
}

bool swapOnce(Robot& robot) {
    if (!isResting() || hasEnded()) return false;
    swipe(robot);
    return true;
}

void spendMoves() {
    if (!isResting() || hasEnded() || M3GVar::_isMiniGame) return;
    while (CtlMoveLimit::getInstance()->getMoveLimit() > 1) CtlMoveLimit::getInstance()->reduceMoveNum();
}

void teach(Robot& robot) {
    robot.learn("swap", swap);
    robot.learn("spend", spend);
}

}   // namespace match3host
