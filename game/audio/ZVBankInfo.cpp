/*
 * Turns the text table beside a sound bank into a `ZVBankInfo`. The lines are first sorted by the
 * heading above them, then read either as words or as fields between tabs, and `parse` joins the
 * results. Links run both ways: a group or parameter keeps the events it names, and reading it
 * also fills an index by event. The events take their sets from that index, so they are built
 * last.
 */
#include "game/audio/ZVBankInfo.h"

#include "game/audio/ZVTools.h"

#include <array>
#include <charconv>
#include <map>
#include <sstream>

namespace {

// `kNone` means outside of a section; its place in `Lines` stays empty. `kSectionCount` gives the
// array its size and has to stay last.
enum Section { kNone, kEvents, kSwitchGroups, kSwitches, kStateGroups, kStates, kParameters, kSectionCount };

// Two words are needed to tell the headings apart, as "Switch" and "State" each begin two of them.
constexpr struct {
    std::string_view first, second;
    Section section;
} kHeaders[] = {
    {"Event", "ID", kEvents},         {"Switch", "Group", kSwitchGroups}, {"Switch", "ID", kSwitches},
    {"State", "Group", kStateGroups}, {"State", "ID", kStates},           {"Game", "Parameter", kParameters},
};

using Lines = std::array<std::vector<std::string>, kSectionCount>;
using Members = std::map<std::string, std::set<std::string>>;   // by group or by event

Section sectionOf(const std::string& line) {
    std::istringstream words(line);
    std::string first, second;
    // `>>` splits at spaces and tabs alike: "Switch Group" followed by a tab gives "Switch" and
    // "Group", while "Switch", tab, "ID" gives "Switch" and "ID".
    words >> first >> second;
    for (const auto& header : kHeaders)
        if (first == header.first && second == header.second) return header.section;
    return kNone;
}

Lines linesBySection(std::string_view table) {
    Lines lines;
    Section section = kNone;
    std::istringstream all{std::string(table)};
    for (std::string line; std::getline(all, line);) {
        // `getline` takes the LF and leaves the CR, so an empty line reads as "\r". Stored lines
        // keep their CR too; the readers drop it as white space or through `splitString`.
        if (line == "\r") {
            section = kNone;
        } else if (section == kNone) {
            // After an unknown heading the section stays `kNone`, and each following line is tried
            // as a heading until one fits.
            section = sectionOf(line);
        } else {
            lines[section].push_back(line);
        }
    }
    return lines;
}

uint32_t numberOf(const std::string& text) {
    uint32_t number = 0;
    // Reads the leading digits. Text without any, or a number too big for 32 bits, leaves 0.
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

// An event, switch or state: words.
struct Entry {
    uint32_t id = 0;
    std::string name, group;
};

std::vector<Entry> readEntries(const std::vector<std::string>& lines) {
    std::vector<Entry> entries;
    for (const std::string& line : lines) {
        std::istringstream words(line);
        std::string id;
        Entry entry;
        // The line "12 Wood Floor" gives id 12, name "Wood" and group "Floor". Missing words stay
        // empty, and a line without a name is left out.
        words >> id >> entry.name >> entry.group;
        entry.id = numberOf(id);
        if (!entry.name.empty()) entries.push_back(std::move(entry));
    }
    return entries;
}

// A group or parameter: fields between tabs, the last one with its events.
struct Owned {
    uint32_t id = 0;
    std::string name;
    std::vector<std::string> events;
};

// Takes the lines by value because `splitString` cuts the text it is given. `byEvent` is the index
// the other way round, from an event to the groups or parameters that name it.
std::vector<Owned> readOwned(std::vector<std::string> lines, Members& byEvent) {
    std::vector<Owned> all;
    for (std::string& line : lines) {
        std::vector<std::string> fields;
        zv::ZVTools::splitString(line, '\t', fields);
        if (fields.size() < 2) continue;
        Owned owned{numberOf(fields[0]), fields[1], {}};
        // Empty fields don't count, so a tab at the start of the line shifts nothing. Of the
        // fields "7", "Floor", "x" and "Play_a,Play_b", the first is the id, the second the name
        // and the fourth the events; the third isn't used.
        if (fields.size() > 3) zv::ZVTools::splitString(fields[3], ',', owned.events);
        for (const std::string& event : owned.events) byEvent[event].insert(owned.name);
        all.push_back(std::move(owned));
    }
    return all;
}

Members membersByGroup(const std::vector<Entry>& entries) {
    Members members;
    for (const Entry& entry : entries) members[entry.group].insert(entry.name);
    return members;
}

}   // namespace

// Doesn't return null: an empty table gives a bank with empty maps, and oddities go to `log` while
// reading goes on.
std::shared_ptr<ZVBankInfo> ZVBankInfo::parse(const std::string& name, std::string_view table, ZVLog& log) {
    const Lines lines = linesBySection(table);
    auto bank = std::make_shared<ZVBankInfo>();
    bank->name = name;
    bank->fileName = name + ".bnk";

    const auto switches = readEntries(lines[kSwitches]), states = readEntries(lines[kStates]);
    Members switchesOf = membersByGroup(switches), statesOf = membersByGroup(states);
    Members switchGroupsOf, stateGroupsOf, paramsOf;

    for (const Owned& group : readOwned(lines[kSwitchGroups], switchGroupsOf)) {
        // The group is kept all the same, with an empty set of switches.
        if (!switchesOf.contains(group.name)) log.addError("没有找到" + group.name + "(SwitchGroup)的Switch集");
        bank->switchGroups[group.name] = {switchesOf[group.name], group.id, group.name, group.events};
    }
    for (const Owned& group : readOwned(lines[kStateGroups], stateGroupsOf)) {
        if (!statesOf.contains(group.name)) log.addError("没有找到" + group.name + "(StateGroup)的State集");
        bank->stateGroups[group.name] = {statesOf[group.name], group.id, group.name, group.events};
    }
    for (const Entry& each : switches) {
        // The first of equal names stays. With "Wood" in the groups "Floor" and then "Wall", a
        // lookup of "Wood" leads to "Floor", though both groups list it.
        if (!bank->switches.try_emplace(each.name, ZVSwitchInfo{each.id, each.name, each.group}).second)
            log.addWarning(name + ".txt中," + each.name + "(Switch)命名重复,建议更改");
    }
    for (const Entry& each : states) {
        if (!bank->states.try_emplace(each.name, ZVStateInfo{each.id, each.name, each.group}).second)
            log.addWarning("Warn: " + name + ".txt中," + each.name + "(State)命名重复,建议更改");
    }
    for (const Owned& param : readOwned(lines[kParameters], paramsOf))
        bank->params[param.name] = {param.id, param.name, param.events};
    for (const Entry& event : readEntries(lines[kEvents])) {
        // An event that no group or parameter names gets empty sets here. A name that stands only
        // with a group makes no event.
        bank->events[event.name] = {
            switchGroupsOf[event.name], stateGroupsOf[event.name], paramsOf[event.name], event.name, event.id, name};
    }
    return bank;
}
