#pragma once

#include "game/match3/Classes/M3Types.h"

#include <optional>

// Where an X that starts from this cell helps the player most: at a cell that serves one of the open goals, else at a
// blocker, a special or a plain candy, in this order. Cells that a hit is on its way to don't count. None: nowhere.
std::optional<LogicPos> findXTarget(LogicPos from);
