#pragma once

#include "kits/sound/NameHash.h"

#include <map>
#include <string>

// A sound bank: events by name, with what they do as JSON.
inline std::string bankFile(const std::map<std::string, std::string>& events) {
    std::string text;
    for (const auto& [name, action] : events)
        text += (text.empty() ? "" : ", ") + ('"' + std::to_string(sound::nameHash(name)) + "\": " + action);
    return "{\"events\": {" + text + "}}";
}

// The name table beside it. `more` has further sections.
inline std::string bankTable(const std::map<std::string, std::string>& events, const std::string& more = "") {
    std::string text = "Event\tID\tName\t\t\tWwise Object Path\tNotes\r\n";
    for (const auto& [name, action] : events)
        text += '\t' + std::to_string(sound::nameHash(name)) + '\t' + name + "\t\t\t\\test\\" + name + "\t\r\n";
    return text + "\r\n" + more;
}
