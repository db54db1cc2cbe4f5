/*
 * Adds up the seconds played per day in two maps, one for UTC days and one for days of 24 hours
 * from the first launch. countTime() moves the in-game seconds that have passed since its last
 * call into the current day of both maps, and the queries about recorded days call it first so
 * that their answers are current. Only keepTime() writes the maps to the settings: at the start,
 * on pause and when a level starts or ends.
 */
#include "game/corvane_sdk/CorVaneClass/Statistics/GameTimeDataMonitor.h"

#include "engine/base/Json.h"
#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTimeCountUtils.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/TextTools.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <algorithm>

using engine::Json;
using engine::settings;

namespace {

constexpr std::string_view kUtcDays = "GDTM_UtcDays", kLocalDays = "GDTM_LocalDays", kLastLogin = "GDTM_LastLoginSec";

std::map<int, int> load(std::string_view key) {
    return numbersFromJson(Json::parse(settings().getText(key)));
}

void save(std::string_view key, const std::map<int, int>& days) {
    settings().setText(key, numbersToJson(days).write());
}

// For whole days of 24 hours, a first launch at 1000 puts 87399 in day 0 and 87400 in day 1.
int dayOf(int64_t time, bool utc) {
    if (utc) return CorvaneTool::getInstance()->getIntervalDayForFirstLaunchUTC(long(time));
    return int((time - CorvaneFile::getInstance()->getFirstLaunchSec()) / 86400);
}

// Only moves while the game is in the foreground.
int64_t inGameSeconds() {
    return ad::AdTimeCountUtils::getInstance()->getInGameTimeTotalNow();
}

}   // namespace

// Counting begins at the in-game seconds of this moment; what passed before belongs to no day
// here.
GameTimeDataMonitor::GameTimeDataMonitor() :
    _utcDays(load(kUtcDays)), _localDays(load(kLocalDays)), _counted(inGameSeconds()),
    _lastLoginSec(settings().getInt64(kLastLogin)) {
    keepTime();   // the player is here today
}

void GameTimeDataMonitor::countTime() {
    const int64_t played = inGameSeconds(), now = CorvaneTool::getInstance()->getCurTimeSec();
    const int seconds = int(std::clamp<int64_t>(played - _counted, 0, 86400));
    _counted = played;
    // Adding 0 seconds still creates the entry, and the entry is what marks the day as one with a
    // login.
    _utcDays[dayOf(now, true)] += seconds;
    _localDays[dayOf(now, false)] += seconds;
}

void GameTimeDataMonitor::keepTime() {
    countTime();
    save(kUtcDays, _utcDays);
    save(kLocalDays, _localDays);
}

void GameTimeDataMonitor::onApplicationPause() {
    keepTime();
    // _lastLoginSec keeps its old value, so getLastLoginDay() goes on answering for the run
    // before.
    settings().setInt64(kLastLogin, CorvaneTool::getInstance()->getCurTimeSec());
}

void GameTimeDataMonitor::onLeverStartOrEnd() {
    keepTime();
}

int GameTimeDataMonitor::getPlayTimeInDaySec(int day, bool utc) {
    countTime();
    const Days& all = days(utc);
    // With entries for days 0 and 3, day 1 gives 0, as a gap without play, and day 4 gives -1.
    if (day < 0 || all.empty() || day > all.rbegin()->first) return -1;
    const auto found = all.find(day);
    return found == all.end() ? 0 : found->second;
}

int GameTimeDataMonitor::getTodayPlayTimeSecUTC() {
    countTime();
    return _utcDays[dayOf(CorvaneTool::getInstance()->getCurTimeSec(), true)];
}

int GameTimeDataMonitor::getTotalLoginDays(bool utc) {
    countTime();
    return int(days(utc).size());
}

bool GameTimeDataMonitor::isLoginDayUTC(int day) {
    countTime();
    return day >= 0 && _utcDays.contains(day);
}

int GameTimeDataMonitor::getLastLoginDay(bool utc) {
    return dayOf(_lastLoginSec, utc);
}
