#pragma once

#include "game/match3/Classes/M3Types.h"
#include "game/zyr_utils/Tarnix/TarnixLayer.h"

// One goal of a level: its picture, how many have arrived and how many it takes.
class CellGoal : public zyrutils::TarnixLayer {
public:
    static CellGoal* Layer(WIN_CANDY goal);   // null for a goal without a scene

    void initLevelGoalInfo(int count);
    void updateLbGoal(int count);   // so many have arrived; below 1, the goal grows by as many

private:
    int _goalCount = 0, _collectedCount = 0;
};
