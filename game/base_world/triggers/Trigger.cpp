/*
 * Decides whether a trigger fires after a variable has changed. Conditions first store the new
 * value by name; checkTrigger then evaluates the groups, counts the firing in the module and tells
 * the delegate.
 */
#include "game/base_world/triggers/Trigger.h"

#include "game/base_world/triggers/TriggerDelegate.h"
#include "game/base_world/triggers/TriggerModule.h"

#include <algorithm>

namespace trigger {

TriggerCondition::TriggerCondition(Trigger* trigger, std::unique_ptr<Condition> comparison) :
    _trigger(trigger), _comparison(std::move(comparison)) {}

void TriggerCondition::onKeyValueChange(const std::string& name, const std::string& value) {
    if (name == getVariable()) _comparison->setCurrentValue(value);
}

std::vector<TriggerCondition*> Trigger::getConditions() const {
    std::vector<TriggerCondition*> all;
    for (const TriggerAndGroupCondition& group : _root) {
        for (const auto& condition : group) all.push_back(condition.get());
    }
    return all;
}

bool Trigger::checkTrigger() {
    if (!_isValid || !holds()) return false;
    // Must come before the delegate runs: it may set variables, which can lead back into this
    // method.
    if (_once) _isValid = false;
    TriggerModule* module = TriggerModule::getInstance();
    module->setTriggeredTimes(_name, module->getTriggeredTimes(_name) + 1);
    // An unheard firing raises only the first count; setTriggerDelegate later replays the
    // difference.
    if (!_delegate) return true;
    module->setTriggeredSuccessTimes(_name, module->getTriggeredSuccessTimes(_name) + 1);
    _delegate->onTriggered(_name);
    return true;
}

bool Trigger::holds() const {
    return std::ranges::any_of(_root, [](const TriggerAndGroupCondition& group) {
        return std::ranges::all_of(group, &TriggerCondition::isSatisfied);
    });
}

}   // namespace trigger
