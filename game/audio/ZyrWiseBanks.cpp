// What the sound banks hold: reading their name tables, and finding things by name.
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/java/Java.h"
#include "game/audio/ZVTools.h"
#include "game/audio/ZyrWise.h"

using zv::ZVTools;

namespace {

constexpr std::string_view kBankEnd = ".bnk";

// "" for a group without owners: posting that is refused with a line in the log.
template <class Groups> std::string ownerOf(const Groups& groups, const std::string& name) {
    // A missing group has to be ruled out first, as the end iterator can't be read. Where a group
    // has several owners, the first in its list stands for it.
    const auto found = groups.find(name);
    return found == groups.end() || found->second.ownerEvents.empty() ? "" : found->second.ownerEvents.front();
}

}   // namespace

// Null results are left out, so the searches below may follow the pointers in `_banks` without a
// check. Reading again replaces a bank, and pointers that `findEvent` gave out earlier belong to
// the former one.
void ZyrWise::readBankInfo() {
    for (const std::string& name : getAllBanksName(getResourceDirFor_WwiseIO()))
        if (auto bank = readOneBank(name)) _banks[name] = std::move(bank);
}

std::shared_ptr<ZVBankInfo> ZyrWise::readOneBank(const std::string& bankName) {
    if (bankName == "Init") {
        _log.addError("Warn:不读取Init.txt");
        return nullptr;
    }
    // The bank's names come from a text file named after it: "Car" is read from "Car.txt".
    return ZVBankInfo::parse(bankName, engine::files().text(bankName + ".txt"), _log);
}

std::vector<std::string> ZyrWise::getAllBanksName(const std::string& dir) const {
    std::vector<std::string> names;
    for (const std::string& file : engine::java::packagedFiles()->list(dir)) {
        const size_t end = file.rfind(kBankEnd);
        // In "Car.bnk" the ending is found at 3 and cut out, which leaves "Car". A file without it
        // is passed over.
        if (end != std::string::npos) names.push_back(std::string(file).erase(end, kBankEnd.size()));
    }
    return names;
}

// The result is true even when events are missing; the gaps go to the log.
bool ZyrWise::verifyBankInfo() {
    for (const auto& [name, bank] : _banks) verifyOwnerEventsExist(*bank);
    return true;
}

// An owner is looked for in the bank's own events, so one that lives in another bank counts as
// missing. The set names an event once, however many groups share it, and one line covers the
// whole bank.
void ZyrWise::verifyOwnerEventsExist(const ZVBankInfo& bank) const {
    std::set<std::string> missing;
    const auto check = [&](const auto& owned) {
        for (const auto& [name, each] : owned)
            for (const std::string& event : each.ownerEvents)
                if (!bank.events.contains(event)) missing.insert(event);
    };
    check(bank.stateGroups);
    check(bank.switchGroups);
    check(bank.params);
    if (missing.empty()) return;
    std::string names;
    // The space goes in front of the name, which is why the format has none after its colon.
    for (const std::string& name : missing) names += ' ' + name;
    engine::log("The sound bank \"%s\" lacks events that its groups name:%s", bank.name.c_str(), names.c_str());
}

// Reads the bank for listing and doesn't enter it into `_banks`; `makeKnown` is what makes events
// postable. Clearing the log first keeps messages of earlier calls out of the result.
ZVZyreamInfo ZyrWise::getEventsByBnk(const std::string& bankPath) {
    ZVZyreamInfo info;
    _log.clear();
    if (!engine::files().exists(bankPath)) {
        _log.addError("Error : 找不到文件`" + bankPath + "`!");
    } else if (const auto bank = readOneBank(ZVTools::removeExtension(ZVTools::getLastPathComponent(bankPath)))) {
        for (const auto& [name, event] : bank->events) {
            info.events.push_back({name, {}});
            for (const std::string& param : event.params) info.events.back().params.push_back({param});
        }
    } else {
        // Null from `readOneBank` ends here, so for "Init" this error follows the warning written
        // there.
        _log.addError("Error : 解析失败`" + bankPath + "`!");
    }
    _log.popTo(&info.ret);
    return info;
}

// The maps are keyed by name, so an ID takes a walk through the events. `out` is null after a
// failure and never keeps an older pointer.
bool ZyrWise::searchEventByID(const uint32_t& id, const ZVEventInfo*& out) const {
    out = nullptr;
    for (const auto& [bankName, bank] : _banks) {
        for (const auto& [name, event] : bank->events) {
            if (event.id != id) continue;
            // `event` is a reference into the bank's map, so the pointer holds as long as that
            // bank does.
            out = &event;
            return true;
        }
    }
    return false;
}

// The first bank that has the switch decides, even if its group has no owner: then the result is
// true and `ownerEvent` is "". After false the outputs are as they were.
bool ZyrWise::searchSwitch(const std::string& switchName, std::string& ownerEvent, std::string& group,
                           std::string& last) const {
    for (const auto& [name, bank] : _banks) {
        const auto found = bank->switches.find(switchName);
        if (found == bank->switches.end()) continue;
        group = found->second.group;
        ownerEvent = ownerOf(bank->switchGroups, group);
        last.clear();
        return true;
    }
    return false;
}

// Works like `searchSwitch`, and also tells the bank, which `postEventByState` caches before it
// sets the state.
bool ZyrWise::searchState(const std::string& stateName, std::string& ownerEvent, std::string& group,
                          std::string& bankName, std::string& last) const {
    for (const auto& [name, bank] : _banks) {
        const auto found = bank->states.find(stateName);
        if (found == bank->states.end()) continue;
        group = found->second.group;
        ownerEvent = ownerOf(bank->stateGroups, group);
        bankName = name;
        last.clear();
        return true;
    }
    return false;
}

// Here a bank without an owner is passed over and the next one asked, so true comes with an owner
// that isn't empty.
bool ZyrWise::searchParameter(const std::string& paramName, std::string& ownerEvent) const {
    for (const auto& [name, bank] : _banks) {
        const std::string owner = ownerOf(bank->params, paramName);
        if (owner.empty()) continue;
        ownerEvent = owner;
        return true;
    }
    return false;
}

const ZVEventInfo* ZyrWise::findEvent(const std::string& name) const {
    for (const auto& [bankName, bank] : _banks) {
        const auto found = bank->events.find(name);
        if (found != bank->events.end()) return &found->second;
    }
    return nullptr;
}
