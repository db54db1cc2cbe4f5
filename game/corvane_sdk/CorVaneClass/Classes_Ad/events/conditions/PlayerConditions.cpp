// The conditions that ask how long and on which days the player has played, and who he is. Times in the fields are
// minutes; days count from the first launch, by UTC unless "isUTC" is false.

#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/conditions/Kinds.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthUtils.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/GTUser.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/GameTimeDataMonitor.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <algorithm>
#include <climits>
#include <cmath>

using engine::Json;
using gtuser2::GTUser;

namespace ad::event {

namespace {

AdWorthEventDataUtils& data() {
    return *AdWorthEventDataUtils::getInstance();
}

GameTimeDataMonitor& days() {
    return *GameTimeDataMonitor::getInstance();
}

// Handed to compare() as a function, so that the play time is read at each test and not when the
// condition is built.
int gameSeconds() {
    return data().common().gameTotalTime;
}

// Turns "value" times "coef" into seconds: 30 with 1.5 is 45 minutes, or 2700. Fractions of a
// minute are cut off, so 1.5 minutes give 60.
int64_t scaledSeconds(const Json& fields, int otherwise) {
    const float minutes = _initFloat("coef", 1, fields) * float(_initInt("value", otherwise, fields));
    // Limited while still a float, because converting one that is out of the integer's range is
    // undefined. The product with 60 then fits into 64 bits.
    return int64_t(std::fmin(std::fmax(minutes, float(INT_MIN)), float(INT_MAX))) * 60;
}

// "start" to "end", both included.
struct DayRange {
    static constexpr int kLastDay = 3650;   // nobody plays for longer

    // A missing "end" becomes -1 and makes the range invalid, as does a missing "start" unless the
    // caller passes another default.
    explicit DayRange(const Json& fields, int startOtherwise = -1) :
        start(_initInt("start", startOtherwise, fields)), end(_initInt("end", -1, fields)) {}

    bool isValid() const { return start >= 0 && end >= start; }

    // Adds up the days for which the test holds. The limits also bound the loop: -5 to 2 tests
    // days 0, 1 and 2, and a huge "end" stops at day 3650. A reversed range gives 0.
    template <class F> int count(F test) const {
        int sum = 0;
        for (int day = std::max(start, 0); day <= std::min(end, kLastDay); ++day) sum += test(day);
        return sum;
    }

    int start, end;
};

// --- Play time ---

AWECondition firstDayPlayTime(const Json& fields) {
    // Whole minutes are compared, so 119 seconds count as 1.
    return compare(fields, _initInt("value", -999, fields), [] { return days().getPlayTimeInDaySec(0, false) / 60; });
}

AWECondition firstDayPlayTimeOver20(const Json&) {
    return [](const AdWorthEvent&) {
        // Either is enough: 1200 seconds measured for day 0, or the stored record.
        return days().getPlayTimeInDaySec(0, false) >= 20 * 60 || data().hasFirstDay20MinsRecord();
    };
}

AWECondition playTimeMins(const Json& fields) {
    // Compares seconds, not whole minutes: 30 with "GE" holds from 1800 seconds on, but with "EQ"
    // only at exactly 1800.
    return compare(fields, scaledSeconds(fields, -999), gameSeconds);
}

AWECondition averageDailyTime(const Json& fields) {
    return compareIfGiven(fields, scaledSeconds(fields, -1), [] {
        const int logins = days().getTotalLoginDays(true);
        // Avoids dividing by zero while no login day is counted. 5400 seconds over 2 days give
        // 2700, which is compared with the value in seconds.
        return logins ? gameSeconds() / logins : 0;
    });
}

AWECondition todayPlayTime(const Json& fields) {
    return compare(fields, _initInt("value", 999, fields), [] { return days().getTodayPlayTimeSecUTC() / 60; });
}

AWECondition timeInterval(const Json& fields) {
    const int key = _initInt("key", -1, fields);
    if (key < 0) return never;
    // The key's stamp is subtracted from the total play time, so only time in the game counts.
    // Both sides are seconds in 64 bits, which keeps a large "value" from overflowing.
    return compareIfGiven(fields, int64_t(_initInt("value", -1, fields)) * 60,
                          [key] { return int64_t(gameSeconds()) - data().getLastTimeStampSec(key); });
}

// By the clock, played or not.
AWECondition timeLimit(const Json& fields) {
    // Only "hour" is converted, so 2 hours become 120; with another unit or none the value is
    // taken as minutes.
    const int64_t minutes = int64_t(_initInt("value", -1, fields)) * (fields["unit"].toText() == "hour" ? 60 : 1);
    return compare(fields, minutes, [] { return CorvaneTool::getInstance()->getIntervalSecForFirstLaunch() / 60; });
}

// --- Days ---

AWECondition loginAndPlayOnce(const Json& fields) {
    const DayRange range(fields);
    // Without this test an invalid range could hold: 0 to -1 counts no days, and 0 is greater than
    // -1.
    if (!range.isValid()) return never;
    return [range](const AdWorthEvent&) {
        const auto played = [](int day) { return GTUser::getInstance()->isOneDayUserLoginAndPlay(day); };
        // True only if every day passes: 0 to 2 needs a count of 3, which is above 2. A range that
        // ends after day 3650 never holds, since the later days aren't counted.
        return range.count(played) > range.end - range.start;
    };
}

AWECondition loginInRange(const Json& fields) {
    const DayRange range(fields);
    if (!range.isValid()) return never;
    // With 0 to 6, a count of 3 and "GE", this holds once three of those seven days were login
    // days. Without "relp" it must be exactly three.
    return compare(fields, _initInt("count", -1, fields),
                   [range] { return range.count([](int day) { return days().isLoginDayUTC(day); }); });
}

AWECondition todayInRange(const Json& fields) {
    return [range = DayRange(fields), isUtc = _initBool("isUTC", true, fields)](const AdWorthEvent&) {
        CorvaneTool* tool = CorvaneTool::getInstance();
        // The local count is lowered by one before it is held against the same bounds as the UTC
        // count.
        const int day = isUtc ? tool->getIntervalDayForFirstLaunchUTC() : tool->getIntervalDayForFirstLaunch() - 1;
        return range.isValid() && range.start <= day && day <= range.end;
    };
}

AWECondition totalLoginDay(const Json& fields) {
    return compareIfGiven(fields, _initInt("value", -1, fields), [] { return days().getTotalLoginDays(true); });
}

AWECondition anyDayPlayTime(const Json& fields) {
    // Tests a single day; the condition below counts the days that pass. The two calendars take
    // their play time from different sources, and both are cut to whole minutes.
    const auto counts = [relation = AWERelationalOperator(fields), minutes = _initInt("value", 999, fields),
                         isUtc = _initBool("isUTC", true, fields)](int day) {
        const int played =
            isUtc ? days().getPlayTimeInDaySec(day, true) : GTUser::getInstance()->getSomeDayGameTime(day);
        return relation(played / 60, minutes);
    };
    // Without "start" the range begins at day 999, so it is empty unless "end" reaches that far.
    // With 0 to 6, a value of 10, "GE" and a count of 2, two of the seven days need ten minutes
    // each.
    return [counts, range = DayRange(fields, 999), least = _initInt("count", 1, fields)](const AdWorthEvent&) {
        return range.count(counts) >= least;
    };
}

// --- Who he is ---

AWECondition userGroup(const Json& fields) {
    // Tests for equality only; "relp" is not read here.
    return [group = _initInt("value", -1, fields)](const AdWorthEvent&) {
        return CorvaneSdk::getInstance()->_userGroup == group;
    };
}

AWECondition countrys(const Json& fields) {
    return [codes = fields["include"].toList()](const AdWorthEvent&) {
        // The country is read at each test, so a later change counts. Codes must match exactly:
        // "us" is not "US".
        return std::ranges::find(codes, AdWorthUtils::getInstance()->_country, &Json::toText) != codes.end();
    };
}

AWECondition connectionRate(const Json& fields) {
    return compareIfGiven(fields, _initFloat("value", -1, fields), [] { return data().getUserNetworkingRate(); });
}

// Any switch that the game keeps in its settings.
AWECondition custom(const Json& fields) {
    return
        [key = fields["key"].toText()](const AdWorthEvent&) { return !key.empty() && engine::settings().getBool(key); };
}

// The names are the keys in the events' file, matched exactly; a new kind can be used there once
// it has a row here.
constexpr ConditionKind kKinds[] = {
    {"firstDayPlayTime", firstDayPlayTime},
    {"firstDayPlayTimeOver20", firstDayPlayTimeOver20},
    {"playTimeMins", playTimeMins},
    {"averageDailyTime", averageDailyTime},
    {"todayPlayTime", todayPlayTime},
    {"timeInterval", timeInterval},
    {"timeLimit", timeLimit},
    {"loginAndPlayOnce", loginAndPlayOnce},
    {"loginInRange", loginInRange},
    {"todayInRange", todayInRange},
    {"totalLoginDay", totalLoginDay},
    {"anyDayPlayTime", anyDayPlayTime},
    {"userGroup", userGroup},
    {"countrys", countrys},
    {"connectionRate", connectionRate},
    {"custom", custom},
};

}   // namespace

std::span<const ConditionKind> playerConditions() {
    // The table lives as long as the program, so the span may be kept.
    return kKinds;
}

}   // namespace ad::event
