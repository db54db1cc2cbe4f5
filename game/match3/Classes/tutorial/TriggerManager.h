#pragma once

#include "engine/base/Single.h"
#include "game/match3/Classes/tutorial/Trigger.h"

// Keeps the triggers of all lessons that may still come, and runs those that have fired, thirty times a second.
//
// Of several that fire together only the one of the highest priority runs, and the others wait for their next chance;
// but where one has priority 1, it runs with all above it, lowest first. One that has run is done for good, unless it
// is cyclic. None runs over the end of a level or over its restart pop-up: a lesson would keep the player from them.
class TriggerManager : public engine::Singleton<TriggerManager> {
public:
    ~TriggerManager();

    void initConfigs();

    // Rows of the tables; an empty one when there is none.
    s_trigger_config getTriggerConfigById(int id) const { return row(_tables.triggers, id); }
    s_trigger_event_config getEventConfigWithId(int id) const { return row(_tables.events, id); }
    s_trigger_condition_config getConditionConfigWithId(int id) const { return row(_tables.conditions, id); }
    s_trigger_action_config getActionConfigWithId(int id) const { return row(_tables.actions, id); }
    s_trigger_variable_config getVariableConfigWithId(int id) const { return row(_tables.variables, id); }
    s_trigger_event_config getEventConfigWithClassType(const std::string& name) const;
    const std::map<int, s_trigger_config>& getTriggerConfigs();   // read first if need be

    void addTriggleByConfig(const s_trigger_config& config);   // unless its id is alive
    void removeTriggleById(int id);
    Trigger* getTriggerByConfigId(int id) const;   // null while it has fired, and when it is done
    void moveTriggerInExcuteList(int id);
    bool hasHighLevelTrigger() const;   // one of priority 1 or more has fired

    void updateTriggles();
    void pause();
    void resume();

private:
    template <class Record> static Record row(const std::map<int, Record>& table, int id) {
        const auto found = table.find(id);
        return found == table.end() ? Record() : found->second;
    }
    void wake(std::unique_ptr<Trigger> trigger);
    std::unique_ptr<Trigger> takeLowest();

    TriggerTables _tables;
    std::map<int, std::unique_ptr<Trigger>> _triggers;
    std::vector<std::unique_ptr<Trigger>> _excuteList;   // highest priority first
};
