#include "game/match3/Classes/tutorial/TriggerTables.h"

#include "engine/base/Log.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/player/PlayerData.h"
#include "game/match3/Classes/tutorial/Sheets.h"
#include "game/match3/Classes/tutorial/TriggerEvent.h"

#include <algorithm>
#include <optional>

using engine::Json;
namespace sheet = m3::sheet;

namespace {

constexpr int kLevelVariable = 50001;

// `read` answers none for a row that is left out.
template <class Record, class Read> void fill(std::map<int, Record>& table, const char* file, Read read) {
    if (!table.empty()) return;
    for (const Json& row : sheet::rows(file))
        if (std::optional<Record> record = read(row["id"].toInt(), row)) table.emplace(record->id, std::move(*record));
}

std::nullopt_t leaveOut(const char* what, int id, const char* missing) {
    engine::log("The lessons' %s %d is left out: it names %s that isn't there", what, id, missing);
    return std::nullopt;
}

// False when an id has no row.
template <class Record> bool lookUp(const Json& ids, const std::map<int, Record>& table, std::vector<Record>& records) {
    for (const int id : sheet::numbers(ids, "|")) {
        if (!table.contains(id)) return false;
        records.push_back(table.at(id));
    }
    return true;
}

bool isBehindPlayer(const s_trigger_condition_config& condition) {
    return condition.type == 1 && condition.variable.id == kLevelVariable &&
           sheet::number(condition.value) < M3GVar::_lvId;
}

}   // namespace

void TriggerTables::load() {
    fill(variables, "game_trigger_variable", [](int id, const Json& row) {
        return s_trigger_variable_config{id, row["name"].toText(), row["type"].toInt()};
    });
    fill(events, "game_trigger_event", [](int id, const Json& row) -> std::optional<s_trigger_event_config> {
        if (!TriggerEventFactory::knows(row["class_type"].toText())) return leaveOut("event", id, "a class");
        return {{id, row["class_type"].toText(), row["param1"].toText(), row["param2"].toText()}};
    });
    fill(conditions, "game_trigger_condition",
         [&](int id, const Json& row) -> std::optional<s_trigger_condition_config> {
             s_trigger_condition_config condition{
                 id, row["type"].toInt(), {}, row["compare_type"].toText(), row["value"].toText()};
             if (const auto found = variables.find(row["variable_id"].toInt()); found != variables.end())
                 condition.variable = found->second;
             else if (condition.type == 1)
                 return leaveOut("condition", id, "a variable");
             return condition;
         });
    fill(actions, "game_trigger_action", [](int id, const Json& row) {
        return s_trigger_action_config{id, row["type"].toInt(), row["param1"].toText(), row["param2"].toText()};
    });
    fill(triggers, "game_trigger", [&](int id, const Json& row) -> std::optional<s_trigger_config> {
        s_trigger_config trigger{id,
                                 {},
                                 {},
                                 {},
                                 sheet::flag(row["cycle_triggle"]),
                                 row["type"].toInt(),
                                 sheet::flag(row["opened"]),
                                 row["priority"].toInt()};
        if (!trigger.opened || (!trigger.cycle_triggle && PlayerData::getInstance()->getTriggerStatus(id)))
            return std::nullopt;
        if (!lookUp(row["events"], events, trigger.events)) return leaveOut("trigger", id, "an event");
        if (!lookUp(row["conditions"], conditions, trigger.conditions)) return leaveOut("trigger", id, "a condition");
        if (!lookUp(row["actions"], actions, trigger.actions)) return leaveOut("trigger", id, "an action");
        if (std::ranges::any_of(trigger.conditions, isBehindPlayer)) return std::nullopt;
        return trigger;
    });
}
