#pragma once

#include <map>
#include <string>
#include <vector>

// When a lesson comes: five tables whose rows name each other by id. A trigger waits for its events, asks its
// conditions and runs its actions.

struct s_trigger_variable_config {
    int id = 0;
    std::string name;   // of a value of the game: "var_level_id"
    int type = 0;
};

struct s_trigger_event_config {
    int id = 0;
    std::string class_type, param1, param2;
};

struct s_trigger_condition_config {
    int id = 0;
    int type = 0;   // 0 always holds, 1 compares, others never hold
    s_trigger_variable_config variable;
    std::string compare_type, value;
};

struct s_trigger_action_config {
    int id = 0;
    int type = 0;   // 0 opens the lesson step `param1`
    std::string param1, param2;
};

struct s_trigger_config {
    int id = 0;
    std::vector<s_trigger_event_config> events;
    std::vector<s_trigger_condition_config> conditions;
    std::vector<s_trigger_action_config> actions;
    bool cycle_triggle = false;   // it comes again and again
    int type = 0;                 // 0: it is also looked at between its events
    bool opened = false;
    int priority = 0;
};

struct TriggerTables {
    std::map<int, s_trigger_variable_config> variables;
    std::map<int, s_trigger_event_config> events;
    std::map<int, s_trigger_condition_config> conditions;
    std::map<int, s_trigger_action_config> actions;
    // Only those that may still come: not the closed ones, not those that have run, not those of levels behind the
    // player.
    std::map<int, s_trigger_config> triggers;

    // Fills the tables that are empty. Of rows with one id the first counts; one that names a row that isn't there is
    // left out, with a log line.
    void load();
};
