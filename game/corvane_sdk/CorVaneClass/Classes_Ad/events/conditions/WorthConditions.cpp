// The conditions that ask what the player has seen, what it was worth in dollars, and what has been reported of it.

#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/conditions/Kinds.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthDataUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthUtils.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/CorvaneAdStatistics.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/GameTimeDataMonitor.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <algorithm>
#include <climits>

using engine::Json;

namespace ad::event {

namespace {

AdWorthEventDataUtils& data() {
    return *AdWorthEventDataUtils::getInstance();
}

int today() {
    return CorvaneTool::getInstance()->getIntervalDayForFirstLaunchUTC();
}

const std::string& country() {
    return AdWorthUtils::getInstance()->_country;
}

// --- Shows ---

AWECondition showInterstitialAd(const Json& fields) {
    return compare(fields, _initInt("value", -999, fields), [] { return data().common().interstitialShows; });
}

AWECondition showVideoAd(const Json& fields) {
    return compare(fields, _initInt("value", -999, fields), [] { return data().common().videoShows; });
}

AWECondition showAdInMins(const Json& fields) {
    return compareIfGiven(fields, _initInt("value", -1, fields), [] { return data().showsSinceReport.count(); });
}

// --- Worth ---

AWECondition userLevel(const Json& fields) {
    return compare(fields, _initInt("value", -999, fields), [] { return data().getUserWorthLevel(); });
}

AWECondition interPre20AvgEcpm(const Json& fields) {
    return compare(fields, _initFloat("value", 999, fields), [] { return data().getInterAvgEcpmPre20(); });
}

// He has earned what it cost to win him.
AWECondition costRecovery(const Json&) {
    return [](const AdWorthEvent&) {
        const float cost = AdWorthEventDataUtils::getCountryWorth(country());
        return cost > 0 && AdWorthDataUtils::getInstance()->getUserTotalAdWorth() / 1000 >= cost;
    };
}

AWECondition worthInterval(const Json& fields) {
    const int key = _initInt("key", -1, fields);
    if (key < 0) return never;
    data().addWorthKey(key);
    return compareIfGiven(fields, _initFloat("value", -1, fields), [key] { return data().getUnsendWorthUSD(key); });
}

// The same; "type" names the weights by which shows count for this accumulator, each with its mode.
AWECondition weightWorth(const Json& fields) {
    const int key = _initInt("key", -1, fields);
    if (_initBool("isUTC", true, fields)) data().weights.countByUtcDays(key);
    for (const auto& [name, mode] : fields["type"].toObject()) data().weights.addWeightKey(key, name, mode.toText());
    return worthInterval(fields);
}

// Holds once for each of the configured levels, from the country's "base" on, when the last one has been passed.
AWECondition worthLevel(const Json& fields) {
    const int key = _initInt("key", -1, fields);
    data().addWorthKey(key);
    return [key, bases = fields["base"]](const AdWorthEvent&) {
        if (country().empty() || !bases.has(country())) return false;
        const float cents = data().getUnsendWorthUSD(key) * 100;
        const float sent = data().getV3SendedWorthLevel(key), base = float(bases[country()].toInt());
        if (cents <= sent || cents < base) return false;
        const std::vector<float>& levels = data().worthLevels;
        const auto next = std::ranges::find_if(levels, [&](float level) { return level >= base && level > sent; });
        if (next == levels.end()) return false;
        data().setV3SendedWorthLevel(key, *next);
        return true;
    };
}

// --- Worth that is held back in a second accumulator ---

int backupOf(int key) {
    static constexpr int kFactor = 1000;
    return key >= 0 && key <= INT_MAX / kFactor ? key * kFactor : -1;
}

int _getTimeStamp(int64_t day) {
    const int first = CorvaneFile::getInstance()->getFirstLaunchSec();
    return day == 0 ? first : int(std::clamp<int64_t>((first / 86400 + day) * 86400, 0, INT_MAX));
}

// Interstitials and videos of the days "s" to "e".
int showsIn(const Json& window) {
    const int64_t start = _initInt("s", -1, window), end = _initInt("e", -1, window);
    return CorvaneAdStatistics::getInstance()->queryInterVideoShowCount(_getTimeStamp(start), _getTimeStamp(end + 1));
}

bool hasEarnedBackup(const Json& first, const Json& second) {
    if (today() < _initInt("s", -1, second) || today() > _initInt("e", -1, second)) return false;
    const int early = showsIn(first);
    if (!AWERelationalOperator(first)(early, _initInt("v", -1, first))) return false;
    const int late = showsIn(second);
    return late == 0 ? early > 0 : float(early) / float(late) >= _initFloat("v", -1, second);
}

// Like "worthInterval". On the days of "c2" the backup is added first, if the shows of "c1" are enough beside theirs.
AWECondition special0(const Json& fields) {
    if (!fields["c1"].isObject() || !fields["c2"].isObject()) return never;
    const int key = _initInt("key", -1, fields), backup = backupOf(key);
    data().addWorthKey(backup);
    if (today() != GameTimeDataMonitor::getInstance()->getLastLoginDay(true)) data().updataWorthClear(backup);
    return [key, backup, fields, isEnough = worthInterval(fields)](const AdWorthEvent& event) {
        if (!isEnough(event)) return false;
        if (hasEarnedBackup(fields["c1"], fields["c2"])) {
            data().updataUnsendWorthUSD(key, data().getUnsendWorthUSD(key) + data().getUnsendWorthUSD(backup));
            data().updataWorthClear(backup);
        }
        return true;
    };
}

// Holds with its "condition". While "active" holds too the backup takes the accumulator's place, else it pays for it.
AWECondition replenishWorth(const Json& fields) {
    const int key = _initInt("key", -1, fields), backup = backupOf(key);
    if (!fields.has("condition") || !fields.has("active")) return never;
    return [key, backup, holds = allOf(fields["condition"]),
            isActive = allOf(fields["active"])](const AdWorthEvent& event) {
        if (!holds(event)) return false;
        const float main = data().getUnsendWorthUSD(key), heldBack = data().getUnsendWorthUSD(backup);
        if (isActive(event)) {
            data().updataUnsendWorthUSD(key, heldBack);
            data().updataWorthClear(backup);
        } else {
            data().updataWorthMinusIntervalUSD(backup, main);
        }
        return true;
    };
}

// --- Events ---

AWECondition otherEvent(const Json& fields) {
    return [ids = fields["value"].toList()](const AdWorthEvent&) {
        const auto holds = [](const Json& id) { return AdWorthEventUtils::getInstance()->getEventResult(id.toInt()); };
        return std::ranges::any_of(ids, holds);
    };
}

// Of the event "idx", else of the one of this "name", else of the one that asks.
AWECondition hasBeenSent(const Json& fields) {
    return [id = _initInt("idx", -1, fields), name = fields["name"].toText(),
            wanted = fields["value"].toBool()](const AdWorthEvent& event) {
        if (id != -1) return AdWorthEventUtils::getInstance()->getEventHasBeSent(id) == wanted;
        return (name.empty() ? event.isEventHasBeenSent() : engine::settings().getInt(name) > 0) == wanted;
    };
}

AWECondition onlyOnceADay(const Json&) {
    return [](const AdWorthEvent& event) {
        return CorvaneTool::getInstance()->getIntervalDayForFirstLaunchUTC(event.getLastSendTime()) < today();
    };
}

constexpr ConditionKind kKinds[] = {
    {"showInterstitialAd", showInterstitialAd},
    {"showVideoAd", showVideoAd},
    {"showAdInMins", showAdInMins},
    {"userLevel", userLevel},
    {"interPre20AvgEcpm", interPre20AvgEcpm},
    {"costRecovery", costRecovery},
    {"worthInterval", worthInterval},
    {"weightWorth", weightWorth},
    {"worthLevel", worthLevel},
    {"special0", special0},
    {"replenishWorth", replenishWorth},
    {"otherEvent", otherEvent},
    {"hasBeenSent", hasBeenSent},
    {"onlyOnceADay", onlyOnceADay},
};

}   // namespace

std::span<const ConditionKind> worthConditions() {
    return kKinds;
}

}   // namespace ad::event
