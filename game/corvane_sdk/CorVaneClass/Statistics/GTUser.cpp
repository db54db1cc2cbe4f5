/*
 * Keeps a diary of the player's use in the settings, one text for each day and one for what
 * belongs to no day. Events change the record in memory and write it out at once, by saveToday()
 * or saveUser(). Play time runs from _playingSince, which setup() or onResume() sets, until
 * onPause() adds the stretch to the current day and stops it. Queries read memory alone and add
 * the stretch still running where they ask about today. Once the last day has passed, today()
 * gives null and events that belong to a day leave no record.
 */
#include "game/corvane_sdk/CorVaneClass/Statistics/GTUser.h"

#include "engine/files/Settings.h"
#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/TextTools.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <algorithm>

using engine::Json;

namespace gtuser2 {

namespace {

// The player's record; each day has its own beside it, so that a change writes only that one.
const std::string kUser = "user_data_gt_214_201";

// updatePropNum() drops the oldest entries beyond this, as the whole list is written anew with
// each change.
constexpr size_t kKeptProps = 200;

std::string dayKey(int day) {
    return kUser + '_' + std::to_string(day);
}

}   // namespace

GTUser::GTUser() {
    const Json user = Json::parse(engine::settings().getText(kUser));
    _custom = numbersFromJson(user["custom"]);
    _props = user["props"].toList();
    for (int day = 0; day < kDays; ++day) {
        const std::string text = engine::settings().getText(dayKey(day));
        // A day without a stored text gets no entry, so findDay() gives null for it and the sums
        // pass over it.
        if (!text.empty()) _days[day] = toDay(Json::parse(text));
    }
}

void GTUser::setup(int userGroup) {
    _userGroup = userGroup;
    _playingSince = engine::clock().seconds();
    // Null once the days are over; the launch is then not counted, but the play time has still
    // begun to run.
    if (Day* day = today()) {
        ++day->logins;
        saveToday();
    }
}

void GTUser::onPause() {
    countTime();
    // With 0 here, uncountedSeconds() gives 0 and a second pause without a resume adds nothing.
    _playingSince = 0;
}

void GTUser::onResume() {
    _playingSince = engine::clock().seconds();
}

// Moves the running stretch into today's record. A stretch that spans the end of a day counts
// wholly for the day on which it is moved.
void GTUser::countTime() {
    Day* day = today();
    if (!day || !_playingSince) return;
    day->seconds += uncountedSeconds();
    // The next stretch begins here, else the seconds just added would be counted again.
    _playingSince = engine::clock().seconds();
    saveToday();
}

int GTUser::uncountedSeconds() const {
    // A clock that was set back would give a negative stretch, and one set forward a huge one: a
    // start at 1000 gives 300 at 1300, 0 at 900, and never more than 86400.
    return _playingSince ? int(std::clamp<int64_t>(engine::clock().seconds() - _playingSince, 0, 86400)) : 0;
}

// --- The game's own numbers ---

void GTUser::customInt(int index, int value) {
    Day* day = today();
    // A number outside 1 to 25 is dropped without a word, as is any number after the last day.
    if (!day || index < 1 || index > 25) return;
    day->custom[index] = value;
    saveToday();
}

void GTUser::setCustomInt3(int value) {
    _custom[3] = value;
    saveUser();
}

void GTUser::setCustomInt4(int value) {
    _custom[4] = value;
    saveUser();
}

void GTUser::setCustomInt5(int value) {
    _custom[5] = value;
    saveUser();
}

void GTUser::updatePropNum(int kind, int prop, int count, int level, const std::map<int, int>& subProps, int x, int y) {
    // Each sub-prop becomes an entry of its own ahead of the main one, with the same kind and
    // level but 0, 0 for the position.
    for (const auto& [subProp, subCount] : subProps) _props.push_back(Json::List{kind, subProp, subCount, level, 0, 0});
    _props.push_back(Json::List{kind, prop, count, level, x, y});
    // Cuts from the front, where the oldest are: of 203 entries the first 3 go.
    if (_props.size() > kKeptProps) _props.erase(_props.begin(), _props.end() - kKeptProps);
    saveUser();
}

// --- Ads ---

void GTUser::shouldDisplayPlacement(const std::string& page) {
    // Stands before the check of the day, so it happens after the last recorded day too.
    CorvaneFile::getInstance()->aASSN();
    Day* day = today();
    if (!day) return;
    // The first mention of a page creates its counters, all at 0.
    Placement& placement = day->placements[page];
    ++placement.due;
    if (CorvanePlatform::getInstance()->isNetworkAvailable()) {
        ++placement.dueOnline;
        zyrAnalytics::ZyrGoogleAnalytics::getInstance()->onInternetOKShouldShowAd(page);
    }
    saveToday();
}

void GTUser::hasDisplayPlacement(const std::string& page, bool isHouseAd, const std::string&) {
    CorvaneTool::AdLog("广告展示成功：%s", page.c_str());
    Day* day = today();
    if (!day) return;
    Placement& placement = day->placements[page];
    ++placement.shown;
    // A house ad counts in both numbers, so shown includes houseAds.
    if (isHouseAd) ++placement.houseAds;
    saveToday();
}

void GTUser::clickPlacement(const std::string& page) {
    CorvaneTool::AdLog("广告点击成功：%s", page.c_str());
    Day* day = today();
    if (!day) return;
    ++day->placements[page].clicks;
    saveToday();
}

// Adds up the pages over all days and packs two counts into one number. A page named twice in the
// list counts twice.
int64_t GTUser::getInterShouldShowCount(const std::vector<std::string>& pages) {
    int64_t due = 0, online = 0;
    for (const auto& [index, day] : _days) {
        for (const std::string& page : pages) {
            const auto found = day.placements.find(page);
            if (found == day.placements.end()) continue;
            due += found->second.due;
            online += found->second.dueOnline;
        }
    }
    // The shift binds before the |: 3 online of 5 due give 3 * 4294967296 + 5 = 12884901893.
    // Beyond the last day the answer is 0, though the records are still there.
    return getTodayIndex() < 0 ? 0 : online << 32 | due;
}

// --- Days ---

int GTUser::getTodayIndex() {
    // The tool's count is one ahead of the index: 1 gives day 0, 730 gives day 729, and 731 gives
    // -1.
    const int day = CorvaneTool::getInstance()->getIntervalDayForFirstLaunch() - 1;
    return day >= 0 && day < kDays ? day : -1;
}

GTUser::Day* GTUser::today() {
    const int day = getTodayIndex();
    // Creates the day's entry if there is none yet; findDay() is the way to look without creating
    // one.
    return day < 0 ? nullptr : &_days[day];
}

const GTUser::Day* GTUser::findDay(int day) const {
    const auto found = _days.find(day);
    return found == _days.end() ? nullptr : &found->second;
}

int GTUser::getTodayGameTime() {
    return getSomeDayGameTime(getTodayIndex());
}

int GTUser::getSomeDayGameTime(int day) {
    const Day* found = findDay(day);
    // Without day >= 0, a question about day -1 would match the -1 that getTodayIndex() gives
    // after the last day, and get the running seconds.
    return (found ? found->seconds : 0) + (day >= 0 && day == getTodayIndex() ? uncountedSeconds() : 0);
}

// Who comes back from the background is here without a launch.
bool GTUser::isOneDayUserLoginAndPlay(int day) {
    return getSomeDayGameTime(day) > 0;
}

int GTUser::getUserTotalUseCount() {
    int count = 0;
    for (const auto& [index, day] : _days) count += day.logins;
    return count;
}

int GTUser::getUserTotalUseDays() {
    // Either number will do: a day reached only by resuming has seconds but no login. An entry
    // with neither doesn't count.
    const auto wasHere = [](const auto& day) { return day.second.logins > 0 || day.second.seconds > 0; };
    return int(std::ranges::count_if(_days, wasHere));
}

// --- Records ---

Json GTUser::toJson(const Day& day) {
    Json::Object placements;
    for (const auto& [page, p] : day.placements) {
        // The places in this list are the stored format; toDay() reads them by position, so both
        // must change together.
        placements[page] = Json::List{p.due, p.dueOnline, p.shown, p.houseAds, p.clicks};
    }
    return Json::Object{{"logins", day.logins},
                        {"seconds", day.seconds},
                        {"custom", numbersToJson(day.custom)},
                        {"placements", placements}};
}

GTUser::Day GTUser::toDay(const Json& json) {
    // The values follow the order of Day's fields; the placements start empty and are filled
    // below.
    Day day{json["logins"].toInt(), json["seconds"].toInt(), numbersFromJson(json["custom"]), {}};
    for (const auto& [page, p] : json["placements"].toObject()) {
        day.placements[page] = {p[0].toInt(), p[1].toInt(), p[2].toInt(), p[3].toInt(), p[4].toInt()};
    }
    return day;
}

void GTUser::saveToday() {
    const int index = getTodayIndex();
    // Callers have had a day from today() first; there is no check for -1 here.
    engine::settings().setText(dayKey(index), toJson(_days[index]).write());
}

void GTUser::saveUser() {
    const Json user = Json::Object{{"custom", numbersToJson(_custom)}, {"props", _props}};
    engine::settings().setText(kUser, user.write());
}

}   // namespace gtuser2
