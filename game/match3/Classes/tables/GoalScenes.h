#pragma once

#include "game/match3/Classes/M3Types.h"

#include <array>
#include <string>

// By goal type: the scene that flies to the goal bar, and the goal's cell there. Empty where there is none.
extern const std::array<std::string, kGoalTypes> FLY_MATCH_CCBI, GOAL_MATCH_CCBI;
