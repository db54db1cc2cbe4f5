#pragma once

#include "game/match3/Classes/M3Types.h"

// A special is born from a match. It stands in its cell at once, in place of whatever is still there, and holds the
// cell while the matched pieces fly into it.
void startCandyMerge(LogicPos cell, CANDY_TYPE type, CANDY_COLOR color, bool byPlayer);
