/*
 * Turns a level into its reported number and the local date into a day count.
 */
#include "game/zyr_utils/tools/Numbers.h"

#include "engine/time/Clock.h"

namespace zyrutils {

// Level 5 gives 5, -1005, -9005 or -10005, in the order of the cases.
int getGTLevel(kGTLevelType type, int level) {
    switch (type) {
    case kGTLevelType::main: return level;
    case kGTLevelType::first: return -(level + 1000);
    case kGTLevelType::second: return -(level + 9000);
    case kGTLevelType::third: return -(level + 10000);
    }
    return -level;
}

int getLocalToday() {
    const engine::LocalTime now = engine::clock().local();
    const int year = now.year - 1900;
    // 25550 is 70 * 365. The division adds the leap days of past years: 1 in 1973, for 1972.
    return year * 365 + now.yearDay + (year - 69) / 4 - 25550;
}

}   // namespace zyrutils
