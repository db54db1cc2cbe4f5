/*
 * Turns a protobuf definition file into Trigger objects. parseFile reads the message,
 * createTrigger builds the groups of each definition, and createCondition picks the C++ type by
 * which both sides of a comparison are read. The finished map replaces the module's triggers in
 * one step. The module's saved variables and counts are used while building, as references and to
 * leave out spent triggers.
 */
#include "game/base_world/triggers/TriggerReader.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "game/base_world/triggers/Trigger.h"
#include "game/base_world/triggers/TriggerModule.h"
#include "game/proto/Triggers.pb.h"

namespace trigger {

namespace {

using TriggerProto::TriggerConditionData;

constexpr std::string_view kTrue = "真";

// A variable on the right side counts with the value that it has now.
template <class T>
std::unique_ptr<Condition> compare(const TriggerConditionData& data,
                                   T (TriggerModule::*get)(const std::string&) const) {
    T reference{};
    // A compare type that matches neither case leaves the reference at zero, false or empty.
    switch (ConditionCompareType(data.comparetype())) {
    case ConditionCompareType::variable: reference = (TriggerModule::getInstance()->*get)(data.comparestr()); break;
    case ConditionCompareType::literal:
        if constexpr (std::is_same_v<T, bool>) {
            // Only this exact word means true; any other text, "1" included, gives false.
            reference = data.comparestr() == kTrue;
        } else {
            reference = fromText<T>(data.comparestr());
        }
    }
    return std::make_unique<CompareCondition<T>>(data.targetvar(), std::move(reference), data.operatorstr());
}

std::unique_ptr<Condition> createCondition(const std::string& triggerName, const TriggerConditionData& data) {
    switch (ConditionValueType(data.valuetype())) {
    case ConditionValueType::integer: return compare(data, &TriggerModule::getInt);
    case ConditionValueType::real: return compare(data, &TriggerModule::getFloat);
    case ConditionValueType::text: return compare(data, &TriggerModule::getString);
    case ConditionValueType::boolean: return compare(data, &TriggerModule::getBool);
    }
    engine::log("triggers: \"%s\" compares values of the unknown type %d", triggerName.c_str(), data.valuetype());
    // The placeholder keeps its place in the group on purpose: without it the other conditions
    // could hold alone, and a group left empty would always hold.
    return std::make_unique<CompareCondition<int>>(data.targetvar(), 0, "");   // never holds
}

std::unique_ptr<Trigger> createTrigger(const std::string& name, const TriggerProto::TriggerMap& definition) {
    auto trigger = std::make_unique<Trigger>(name, definition.triggeronce());
    TriggerOrConditionGroup root;
    // A definition without groups never fires, while a group without conditions holds at every
    // check.
    for (const TriggerProto::TriggerConditionsGroup& source : definition.groups()) {
        TriggerAndGroupCondition& group = root.emplace_back();
        // The plain pointer to the trigger stays good when its unique_ptr is moved into the map,
        // because the object itself doesn't move.
        for (const TriggerConditionData& data : source.conditions())
            group.push_back(std::make_unique<TriggerCondition>(trigger.get(), createCondition(name, data)));
    }
    trigger->setTriggerCondition(std::move(root));
    return trigger;
}

}   // namespace

bool TriggerReader::parseFile(const std::string& fileName) {
    if (!engine::files().exists(fileName)) return false;
    TriggerProto::TriggerData data;
    // On failure the message keeps what was read so far, and that still replaces the old triggers
    // below; the result only reports the damage.
    const bool isWhole = data.ParseFromString(engine::files().text(fileName));
    if (!isWhole) engine::log("triggers: %s is damaged", fileName.c_str());

    TriggerModule* module = TriggerModule::getInstance();
    TriggerModule::Triggers triggers;
    for (const auto& [name, definition] : data.triggers()) {
        // The count is a saved one, so a once trigger that fired in an earlier run isn't built
        // again.
        const bool isSpent = definition.triggeronce() && module->getTriggeredTimes(name) > 0;
        if (!isSpent) triggers.emplace(name, createTrigger(name, definition));
    }
    module->setTriggers(std::move(triggers));
    return isWhole;
}

}   // namespace trigger
