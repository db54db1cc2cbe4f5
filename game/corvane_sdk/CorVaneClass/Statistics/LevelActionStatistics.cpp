/*
 * Writes one table row for each level play that ends, and keeps the average time of the latest
 * plays ready in memory. A start opens a play in _open; the next action of another kind records
 * and closes it. On pause the open play is also put in the settings, and if the game never comes
 * back, the next construction records it as quit. The average is worked out anew after each change
 * to the table, so reading it costs no query.
 */
#include "game/corvane_sdk/CorVaneClass/Statistics/LevelActionStatistics.h"

#include "engine/base/Json.h"
#include "engine/files/Settings.h"
#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTimeCountUtils.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/TextTools.h"
#include "game/corvane_sdk/CorVaneClass/Tool/SQLiteManager.h"

#include <string>
#include <utility>

using engine::Json;

namespace {

constexpr char kTable[] = "level_action";
constexpr std::string_view kOpenPlay = "level_action_open";

// Only moves while the game is in the foreground.
int64_t inGameSeconds() {
    return ad::AdTimeCountUtils::getInstance()->getInGameTimeTotalNow();
}

}   // namespace

LevelActionStatistics::LevelActionStatistics() {
    SQLiteManager* database = SQLiteManager::getInstance();
    if (!database->tableIsExist(kTable)) {
        database->createTable("create table level_action (id integer primary key autoincrement, level_type integer, "
                              "level integer, action integer, start_time integer, play_seconds integer)",
                              kTable);
    }
    // The game was ended in the middle of a level.
    const Json left = Json::parse(engine::settings().getText(kOpenPlay));
    if (left.isObject()) {
        // The play's in-game start stays 0 here; it isn't needed, since the end was worked out
        // before it was stored.
        record({left["type"].toInt(), left["level"].toInt(), left["start"].toInt64()}, Action::quit,
               left["end"].toInt64());
        // Without this the next launch would record the same play again.
        engine::settings().remove(kOpenPlay);
    }
    refreshAverage();
}

void LevelActionStatistics::onAction(Action action, int levelType, int level) {
    // A start replaces a play that is still open, without a row for it.
    if (action == Action::start) {
        // Level 0 is the game's own start.
        _open = level >= 1 ? Play{levelType, level, engine::clock().seconds(), inGameSeconds()} : Play();
        return;
    }
    // After a start with a level below 1 nothing is open, so the action that ends it writes no
    // row.
    if (_open.start) record(_open, action, endOf(_open));
    _open = {};
    engine::settings().remove(kOpenPlay);
    refreshAverage();
}

void LevelActionStatistics::onPause() {
    if (!_open.start) return;
    const Json open =
        Json::Object{{"type", _open.levelType}, {"level", _open.level}, {"start", _open.start}, {"end", endOf(_open)}};
    engine::settings().setText(kOpenPlay, open.write());
}

// A night in the background belongs to no play.
int64_t LevelActionStatistics::endOf(const Play& play) {
    // Start plus the in-game seconds since: a play begun at 1000, with 40 in-game seconds then and
    // 100 now, ends at 1060, whatever the clock says.
    return play.start + inGameSeconds() - play.inGameStart;
}

void LevelActionStatistics::record(const Play& play, Action action, int64_t end) {
    std::string values;
    // The order must match the columns named in the insert below. All are numbers, so they need no
    // quotes.
    for (const int64_t value : {int64_t(play.levelType), int64_t(play.level), int64_t(action), play.start,
                                std::max<int64_t>(end - play.start, 0)}) {
        values += (values.empty() ? "" : ",") + std::to_string(value);
    }
    SQLiteManager::getInstance()->insertData(
        "insert into level_action (level_type, level, action, start_time, play_seconds) values (" + values + ")");
}

void LevelActionStatistics::refreshAverage() {
    // kLevels must equal the limit in the query.
    static constexpr int kLevels = 5, kMissingSeconds = 50;
    std::pair<int, int> all{0, 0};   // levels and their seconds
    // Called once per row. It captures nothing, so that it can pass as a plain function pointer;
    // the sums come through the context. With SQLite, any result but 0 would end the query.
    const auto add = [](void* context, int count, char** texts, char**) {
        auto& [levels, seconds] = *static_cast<std::pair<int, int>*>(context);
        ++levels;
        if (count > 0 && texts[0]) seconds += string2Int(texts[0]);
        return 0;
    };
    SQLiteManager::getInstance()->getDataInfo("select play_seconds from level_action order by id desc limit 5", add,
                                              &all);
    // Three rows with 120 seconds together give (120 + 2 * 50) / 5 = 44. The division is of whole
    // numbers and drops the rest.
    _averageTime = float((all.second + (kLevels - all.first) * kMissingSeconds) / kLevels);
}
