/*
 * Keeps named variables and firing counts in a saved message, and links variables to the triggers
 * that depend on them. Each typed setter turns its value into text, stores it and notifies the
 * observers of that name; their triggers are then checked and may call delegates, which may set
 * variables again. Triggers own their conditions, while the observer lists hold plain pointers, so
 * both have to change together. Two counts per trigger, fired and heard, let a late delegate catch
 * up.
 */
#include "game/base_world/triggers/TriggerModule.h"

#include "engine/base/Log.h"
#include "game/base_world/triggers/Trigger.h"
#include "game/base_world/triggers/TriggerDelegate.h"
#include "game/base_world/triggers/TriggerReader.h"
#include "game/proto/Triggers.pb.h"
#include "game/zyr_utils/tools/SaveFiles.h"

#include <algorithm>

namespace trigger {

namespace {

constexpr const char* kFile = "trigger_data_archive.dat";

// Counts come from a file: whatever it holds, they can rise and be told one by one.
constexpr int kMostFirings = 1'000'000;

// A name without an entry counts as 0. A stored -4 is read as 0 and a stored 2000000 as 1000000,
// which bounds the replay loop in setTriggerDelegate.
int countOf(const google::protobuf::Map<std::string, int32_t>& counts, const std::string& name) {
    const auto found = counts.find(name);
    return found == counts.end() ? 0 : std::clamp(found->second, 0, kMostFirings);
}

}   // namespace

TriggerModule::TriggerModule() : _state(std::make_unique<State>(kFile)) {}
// Defined here because the header only declares State and Trigger, and unique_ptr needs the
// complete types to delete them.
TriggerModule::~TriggerModule() = default;

// --- Triggers ---

bool TriggerModule::parseFile(const std::string& fileName) {
    // The reader comes back through setTriggers with what it has built.
    return TriggerReader::parseFile(fileName);
}

// The old conditions must leave the observer lists before the assignment below destroys them, or
// notify would call dangling pointers. New conditions are attached but not given the stored
// values; they start from zero and learn a value at the next set.
void TriggerModule::setTriggers(Triggers triggers) {
    for (const auto& [name, trigger] : _triggers) {
        for (TriggerCondition* condition : trigger->getConditions()) detach(condition->getVariable(), condition);
    }
    _triggers = std::move(triggers);
    for (const auto& [name, trigger] : _triggers) {
        for (TriggerCondition* condition : trigger->getConditions()) attach(condition->getVariable(), condition);
    }
}

std::vector<std::string> TriggerModule::getAllTriggersName() const {
    std::vector<std::string> names;
    for (const auto& [name, trigger] : _triggers) names.push_back(name);
    return names;
}

// A null delegate or an unknown trigger name changes nothing, so a delegate set earlier stays.
void TriggerModule::setTriggerDelegate(const std::string& triggerName, TriggerDelegate* delegate) {
    const auto found = _triggers.find(triggerName);
    if (!delegate || found == _triggers.end()) return;
    found->second->setDelegate(delegate);

    const int fired = getTriggeredTimes(triggerName), heard = getTriggeredSuccessTimes(triggerName);
    if (fired == heard) return;
    // The counts are made equal before any call, because a delegate may set a variable and fire
    // this trigger again. With 5 fired and 3 heard, heard becomes 5 and the delegate is called
    // twice; a firing during those calls moves both counts to 6. Writing 5 only afterwards would
    // make that firing look unheard. If heard is the larger, it drops to fired and nobody is
    // called.
    setTriggeredSuccessTimes(triggerName, fired);
    for (int i = heard; i < fired; ++i) delegate->onTriggered(triggerName);
}

int TriggerModule::getTriggeredTimes(const std::string& triggerName) const {
    return countOf((*_state)->triggeredtimes(), triggerName);
}

int TriggerModule::getTriggeredSuccessTimes(const std::string& triggerName) const {
    return countOf((*_state)->triggeredsuccesstimes(), triggerName);
}

void TriggerModule::setTriggeredTimes(const std::string& triggerName, int count) {
    (*_state->edit().mutable_triggeredtimes())[triggerName] = count;
}

void TriggerModule::setTriggeredSuccessTimes(const std::string& triggerName, int count) {
    (*_state->edit().mutable_triggeredsuccesstimes())[triggerName] = count;
}

// --- Variables ---

void TriggerModule::setInt(const std::string& name, int value) {
    _setKeyForValue(ConditionValueType::integer, name, std::to_string(value));
}

void TriggerModule::setFloat(const std::string& name, float value) {
    _setKeyForValue(ConditionValueType::real, name, std::to_string(value));   // six decimals
}

void TriggerModule::setString(const std::string& name, const std::string& value) {
    _setKeyForValue(ConditionValueType::text, name, value);
}

void TriggerModule::setBool(const std::string& name, bool value) {
    // Written as digits because fromText reads a bool through toInt.
    _setKeyForValue(ConditionValueType::boolean, name, value ? "1" : "0");
}

// Each element is a full set with its own notification, so {1, 2} can fire the same trigger twice
// and leaves 2 stored. An empty list stores nothing and notifies nobody.
void TriggerModule::setTriggerData(const std::string& name, const std::vector<int>& values) {
    for (const int value : values) setInt(name, value);
}

void TriggerModule::setTriggerData(const std::string& name, const std::vector<float>& values) {
    for (const float value : values) setFloat(name, value);
}

void TriggerModule::setTriggerData(const std::string& name, const std::vector<std::string>& values) {
    for (const std::string& value : values) setString(name, value);
}

void TriggerModule::setTriggerData(const std::string& name, const std::vector<bool>& values) {
    for (const bool value : values) setBool(name, value);
}

int TriggerModule::getInt(const std::string& name) const {
    return fromText<int>(storedText(ConditionValueType::integer, name));
}

float TriggerModule::getFloat(const std::string& name) const {
    return fromText<float>(storedText(ConditionValueType::real, name));
}

std::string TriggerModule::getString(const std::string& name) const {
    return storedText(ConditionValueType::text, name);
}

bool TriggerModule::getBool(const std::string& name) const {
    return fromText<bool>(storedText(ConditionValueType::boolean, name));
}

// Stores before notifying, so a delegate that reads the variable gets the new value. Setting an
// equal value notifies as well. All types share one map, so a set with another type replaces the
// earlier entry.
void TriggerModule::_setKeyForValue(ConditionValueType type, const std::string& name, const std::string& value) {
    TriggerProto::TriggerMsg variable;
    variable.set_varname(name);
    variable.set_value(value);
    variable.set_vartype(int(type));
    (*_state->edit().mutable_msg())[name] = std::move(variable);
    notify(name, value);
}

// A missing variable and one last set with another type look the same to the caller: after setInt,
// getFloat gets the empty text and not the number.
std::string TriggerModule::storedText(ConditionValueType type, const std::string& name) const {
    const auto& variables = (*_state)->msg();
    const auto found = variables.find(name);
    return found != variables.end() && found->second.vartype() == int(type) ? found->second.value() : "";
}

// --- Observers ---

void TriggerModule::attach(const std::string& name, TriggerObserver* observer) {
    _observers[name].push_back(observer);
}

void TriggerModule::detach(const std::string& name, TriggerObserver* observer) {
    std::vector<TriggerObserver*>& observers = _observers[name];
    // Takes out one entry, so an observer attached twice under a name needs two detaches.
    if (const auto found = std::ranges::find(observers, observer); found != observers.end()) observers.erase(found);
}

void TriggerModule::notify(const std::string& name, const std::string& value) {
    const auto found = _observers.find(name);
    if (found == _observers.end()) return;
    std::vector<Trigger*> affected;
    // Walks a copy, since an observer may attach or detach while it is being told. A trigger with
    // several conditions on this variable has several observers here but enters the affected list
    // once.
    for (TriggerObserver* observer : std::vector(found->second)) {
        Trigger* trigger = observer->getTrigger();
        if (trigger && !std::ranges::count(affected, trigger)) affected.push_back(trigger);
        observer->onKeyValueChange(name, value);
    }
    // Checking inside the loop above would mix old and new values. For "a > 1" and "a < 5" with a
    // going from 0 to 9, the first condition would hold with 9 and the second still with 0, and
    // the trigger would fire wrongly.
    for (Trigger* trigger : affected) trigger->checkTrigger();
}

void TriggerModule::print() const {
    engine::log("pt 触发器==========================");
    for (const auto& [name, trigger] : _triggers) engine::log("pt %s", name.c_str());
    engine::log("pt ==========================");
    engine::log("pt 条件==========================");
    // Lists every stored variable, whether or not a trigger waits for it.
    for (const auto& [name, variable] : (*_state)->msg())
        engine::log("pt (key:%s, value:%s)", name.c_str(), variable.value().c_str());
    engine::log("pt ==========================");
}

}   // namespace trigger
