#pragma once

#include "game/base_world/triggers/CompareCondition.h"

#include <memory>
#include <string>
#include <vector>

namespace trigger {

class Trigger;
class TriggerDelegate;

// Hears each time a variable is set.
class TriggerObserver {
public:
    virtual ~TriggerObserver() = default;
    virtual void onKeyValueChange(const std::string& name, const std::string& value) = 0;
    // The one to check when all observers have the new value; may be null.
    virtual Trigger* getTrigger() const { return nullptr; }
};

// One comparison of a trigger.
class TriggerCondition : public TriggerObserver {
public:
    TriggerCondition(Trigger* trigger, std::unique_ptr<Condition> comparison);

    void onKeyValueChange(const std::string& name, const std::string& value) override;
    Trigger* getTrigger() const override { return _trigger; }
    const std::string& getVariable() const { return _comparison->getVariable(); }
    bool isSatisfied() const { return _comparison->isSatisfied(); }

private:
    Trigger* _trigger;   // our owner
    std::unique_ptr<Condition> _comparison;
};

// Holds when all its conditions hold, and so when it has none.
using TriggerAndGroupCondition = std::vector<std::unique_ptr<TriggerCondition>>;
// Holds when one of its groups holds.
using TriggerOrConditionGroup = std::vector<TriggerAndGroupCondition>;

// Something that the game waits for, like "a mini-game was closed". It fires each time one of its variables is set
// while its condition holds; a once trigger only the first time.
class Trigger {
public:
    Trigger(std::string name, bool once) : _name(std::move(name)), _once(once) {}

    const std::string& getTriggerName() const { return _name; }
    bool isTriggerOnce() const { return _once; }
    bool isValid() const { return _isValid; }
    void setIsValid(bool valid) { _isValid = valid; }
    void setDelegate(TriggerDelegate* delegate) { _delegate = delegate; }   // not ours

    void setTriggerCondition(TriggerOrConditionGroup root) { _root = std::move(root); }
    std::vector<TriggerCondition*> getConditions() const;   // of all groups

    bool checkTrigger();   // true when it has fired

private:
    bool holds() const;

    std::string _name;
    bool _once;
    bool _isValid = true;
    TriggerOrConditionGroup _root;
    TriggerDelegate* _delegate = nullptr;
};

}   // namespace trigger
