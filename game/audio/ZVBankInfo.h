#pragma once

#include "game/audio/ZVReturn.h"

#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

// What the name table beside a sound bank tells: its events, and the switches, states and parameters that work on them.
// The designers note with a group or a parameter which events it belongs to, its owners.

struct ZVEventInfo {
    std::set<std::string> switchGroups, stateGroups, params;   // which have this event among their owners
    std::string name;
    uint32_t id = 0;
    std::string bank;
};

struct ZVSwitchGroupInfo {
    std::set<std::string> switches;
    uint32_t id = 0;
    std::string name;
    std::vector<std::string> ownerEvents;
};

struct ZVStateGroupInfo {
    std::set<std::string> states;
    uint32_t id = 0;
    std::string name;
    std::vector<std::string> ownerEvents;
};

struct ZVSwitchInfo {
    uint32_t id = 0;
    std::string name, group;
};

struct ZVStateInfo {
    uint32_t id = 0;
    std::string name, group;
};

struct ZVParamInfo {
    uint32_t id = 0;
    std::string name;
    std::vector<std::string> ownerEvents;
};

struct ZVBankInfo {
    std::string name, fileName;
    std::unordered_map<std::string, ZVEventInfo> events;
    std::unordered_map<std::string, ZVStateGroupInfo> stateGroups;
    std::unordered_map<std::string, ZVSwitchGroupInfo> switchGroups;
    std::unordered_map<std::string, ZVSwitchInfo> switches;
    std::unordered_map<std::string, ZVStateInfo> states;
    std::unordered_map<std::string, ZVParamInfo> params;

    // Sections of lines that end in CR LF; a line with nothing but that ends a section.
    static std::shared_ptr<ZVBankInfo> parse(const std::string& name, std::string_view table, ZVLog& log);
};

// A parameter of an event, as the scene files keep it.
struct ZVZyreamParam {
    std::string name;
    float value = 0, min = 0, max = 100;
};

struct ZVZyreamEvent {
    std::string name;
    std::vector<ZVZyreamParam> params;
};

// The events of a bank for somebody who chooses one.
struct ZVZyreamInfo {
    std::vector<ZVZyreamEvent> events;
    ZVReturn ret;
};
