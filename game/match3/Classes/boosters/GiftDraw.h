#pragma once

#include "game/match3/Classes/M3Types.h"

#include <string>
#include <vector>

// What is in a gift: one special, or in 61 of 100 gifts two, of which one is mostly an X. No colour of the list is
// drawn twice.
std::vector<s_boost_mes> drawGift(std::vector<CANDY_COLOR> colors);

// The timeline that shows them.
std::string giftTimeline(const std::vector<s_boost_mes>& gift);
