#pragma once

#include "game/merge6/Classes/merge6/config/Constants.h"

#include <string>
#include <vector>

// Which group of players this one belongs to. Drawn at the first start and kept for ever.
class ABTest {
public:
    int group = 0;
    int groupCopy = 0;
    std::string saveKey = merge6::kGroupKey;
    std::vector<int> candidates;

    int initABTest();
    int getSaveInt(const std::vector<int>& candidates);
};

// How hard levels are for each group of players. All of these write merge6Config.
namespace merge6 {

void initUserGroupConfig(int group);   // once, when the game starts

// Before each level is dealt: by group, level, kind of level and the time that the player has needed so far.
void setConfigByUserGroupWithLevel(int group, int level, int gameType);

}   // namespace merge6
