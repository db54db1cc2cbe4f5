#pragma once

namespace zyrutils {

enum class kGTLevelType { main = 0, first = 1, second = 2, third = 3 };

// The number under which a level is reported: side games have negative ones.
int getGTLevel(kGTLevelType type, int level);

// Days since 1970 in the player's own calendar.
int getLocalToday();

}   // namespace zyrutils
