#include "game/match3/Classes/statistics/M3LevelEvents.h"

#include "engine/time/Clock.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/level/CtlLevelData.h"

namespace {

// A number for each goal: "2-15".
template <class Number> std::string goalInfo(Number numberOf) {
    std::string text;
    for (const s_win_condition& goal : CtlLevelData::getInstance()->getWinCondition())
        text += (text.empty() ? "" : "-") + std::to_string(numberOf(goal.type));
    return text;
}

std::string goalNumInfo() {
    return goalInfo([](WIN_CANDY goal) { return CtlWinCondition::getInstance()->getNeedCollectNum(goal); });
}

int lastGoal() {
    return CtlWinCondition::getInstance()->getConditionNum();
}

int movesLeft() {
    return CtlMoveLimit::getInstance()->getMoveLimit();
}

}   // namespace

void M3LevelEventStatisticalManager::m3LevelResurge(kM3LevelResurgeType type, int price, int rewardSteps) {
    _params.send("M3LevelResurge", {{"resurge_cnt", _params.resurgeCount},
                                    {"timing", int(type)},
                                    {"price", price},
                                    {"reward_steps", rewardSteps},
                                    {"last_goal", lastGoal()},
                                    {"goal_num_info", goalNumInfo()}});
}

void M3LevelEventStatisticalManager::_started() {
    _startTime = engine::clock().seconds();
    const std::string types = goalInfo([](WIN_CANDY goal) { return int(goal); });
    _params.send("M3LevelStart", {{"level_num", _params.playCount},
                                  {"star", 1},
                                  {"initial_steps", movesLeft()},
                                  {"goal_type_info", types},
                                  {"goal_num_info", goalNumInfo()}});
}

void M3LevelEventStatisticalManager::_sendEndEvents(kM3LevelEndType type) {
    const int seconds = _running ? int(engine::clock().seconds() - _startTime) : 0;
    _params.sendEnd("M3LevelEnd", type,
                    {{"star", int(_running)},
                     {"last_steps", movesLeft()},
                     {"last_goal", lastGoal()},
                     {"goal_num_info", goalNumInfo()},
                     {"level_time", seconds}});
}
