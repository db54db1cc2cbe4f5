/*
 * Counts one goal's arrivals and shows them, once `initLevelGoalInfo` has set how many it takes.
 */
#include "game/match3/Classes/UI/game/CellGoal.h"

#include "game/match3/Classes/UI/Members.h"
#include "game/match3/Classes/tables/GoalScenes.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"

using m3::member::showNumber;

CellGoal* CellGoal::Layer(WIN_CANDY goal) {
    if (goal < 0 || goal >= kGoalTypes || GOAL_MATCH_CCBI[goal].empty()) return nullptr;
    return zyrutils::readScreen<CellGoal>(GOAL_MATCH_CCBI[goal], {zyrutils::screenClass<CellGoal>("CellGoal")});
}

void CellGoal::initLevelGoalInfo(int count) {
    _goalCount = count;
    _collectedCount = 0;
    showNumber(*this, "lbGoal1", 0);
    showNumber(*this, "lbGoal2", count);
    showNumber(*this, "lbGoal3", count);
}

void CellGoal::updateLbGoal(int count) {
    // -3 turns a goal of 10 into 13, and 0 only writes the number again.
    if (count < 1) {
        _goalCount -= count;
        return showNumber(*this, "lbGoal2", _goalCount);
    }
    _collectedCount += count;
    // From here on the collected number is no longer written, and later arrivals play `finish`
    // again.
    if (_collectedCount >= _goalCount) return playAnim("finish");
    showNumber(*this, "lbGoal1", _collectedCount);
    playAnim("collect");
}
