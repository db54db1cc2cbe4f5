#pragma once

#include "game/proto/TaskChain.pb.h"
#include "game/proto/Triggers.pb.h"

#include <sstream>
#include <string>

// The file of a task chain, from one line for each node, ended by ";". Its first letter tells the layer: p, c, d (a
// day), t, or s for a step of the task above it. Further words: "v:ID" a first child, ">ID" a next node, "AUTO",
// "start:TRIGGER", "end:TRIGGER", "group:NAME", "story:NAME". Without the last a step's story is called like the step.
inline std::string drawnChain(const std::string& drawing) {
    taskProtoBase::TaskConfig config;
    taskProtoBase::Task* task = nullptr;
    std::istringstream lines(drawing);
    for (std::string line; std::getline(lines, line, ';');) {
        std::istringstream words(line);
        std::string id;
        if (!(words >> id)) continue;
        taskProtoBase::MutilinkNode* link = nullptr;
        switch (id[0]) {
        case 'p': link = (*config.mutable_partmap())[id].mutable_linknode(); break;
        case 'c': link = (*config.mutable_chaptermap())[id].mutable_linknode(); break;
        case 'd': link = (*config.mutable_sectionmap())[id].mutable_linknode(); break;
        case 't': link = (task = &(*config.mutable_itemmap())[id])->mutable_linknode(); break;
        default:
            (*task->mutable_subtaskmap())[id].set_storyid(id);
            link = (*task->mutable_subtaskmap())[id].mutable_linknode();
        }
        link->set_nodeid(id);
        link->set_nodename(id);
        link->set_groupid("默认分组");
        for (std::string word; words >> word;) {
            const std::string value = word.substr(word.find(':') + 1);
            if (word == "AUTO") link->set_type(word);
            if (word.starts_with(">")) link->add_nextnodes(word.substr(1));
            if (word.starts_with("v:")) link->add_firstchildnodes(value);
            if (word.starts_with("start:")) link->set_starttrigger(value);
            if (word.starts_with("end:")) link->set_endtrigger(value);
            if (word.starts_with("group:")) link->set_groupid(value);
            if (word.starts_with("story:")) (*task->mutable_subtaskmap())[id].set_storyid(value);
        }
    }
    return config.SerializeAsString();
}

// The file of triggers, from one line for each: its name, perhaps "once", and comparisons like "int x > 1", with "|"
// between their groups. "$y" on the right side is a variable.
inline std::string drawnTriggers(const std::string& drawing) {
    TriggerProto::TriggerData data;
    std::istringstream lines(drawing);
    for (std::string line; std::getline(lines, line, ';');) {
        std::istringstream words(line);
        std::string name;
        if (!(words >> name)) continue;
        TriggerProto::TriggerMap& trigger = (*data.mutable_triggers())[name];
        TriggerProto::TriggerConditionsGroup* group = trigger.add_groups();
        for (std::string word, variable, sign, right; words >> word;) {
            if (word == "once") {
                trigger.set_triggeronce(true);
            } else if (word == "|") {
                group = trigger.add_groups();
            } else if (words >> variable >> sign >> right) {
                TriggerProto::TriggerConditionData* condition = group->add_conditions();
                condition->set_valuetype(word == "int"     ? 0
                                         : word == "float" ? 1
                                         : word == "text"  ? 2
                                         : word == "bool"  ? 3
                                                           : 9);
                condition->set_targetvar(variable);
                condition->set_operatorstr(sign);
                condition->set_comparetype(right.starts_with('$') ? 0 : 1);
                condition->set_comparestr(right.substr(right.starts_with('$')));
            }
        }
    }
    return data.SerializeAsString();
}
