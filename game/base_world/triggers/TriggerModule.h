#pragma once

#include "engine/base/Single.h"

#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace TriggerProto {
class TriggerMsgData;
}

namespace zyrutils {
template <class Message> class SaveFile;
}

namespace trigger {

class Trigger;
class TriggerDelegate;
class TriggerObserver;
enum class ConditionValueType;

// Named values that the game sets, and the triggers that wait for them: they open and close tasks.
//
// The values, and how often each trigger has fired, are part of the player's progress. A firing that nobody heard, in
// this run or an earlier one, reaches the next delegate of its trigger. Delegates may set variables in turn.
class TriggerModule : public engine::Singleton<TriggerModule> {
public:
    TriggerModule();
    ~TriggerModule();

    // --- Triggers ---
    bool parseFile(const std::string& fileName);   // true when it was found and whole
    using Triggers = std::map<std::string, std::unique_ptr<Trigger>>;
    void setTriggers(Triggers triggers);   // in place of the old ones
    // Without once triggers that fired in an earlier run.
    std::vector<std::string> getAllTriggersName() const;
    void setTriggerDelegate(const std::string& triggerName, TriggerDelegate* delegate);   // not ours

    int getTriggeredTimes(const std::string& triggerName) const;
    int getTriggeredSuccessTimes(const std::string& triggerName) const;   // those that a delegate heard
    void setTriggeredTimes(const std::string& triggerName, int count);
    void setTriggeredSuccessTimes(const std::string& triggerName, int count);

    // --- Variables: each has the type of its last set, and reads as zero by any other ---
    void setInt(const std::string& name, int value);
    void setFloat(const std::string& name, float value);
    void setString(const std::string& name, const std::string& value);
    void setBool(const std::string& name, bool value);
    // One after the other.
    void setTriggerData(const std::string& name, const std::vector<int>& values);
    void setTriggerData(const std::string& name, const std::vector<float>& values);
    void setTriggerData(const std::string& name, const std::vector<std::string>& values);
    void setTriggerData(const std::string& name, const std::vector<bool>& values);

    int getInt(const std::string& name) const;
    float getFloat(const std::string& name) const;
    std::string getString(const std::string& name) const;
    bool getBool(const std::string& name) const;

    // --- Observers of a variable; not ours ---
    void attach(const std::string& name, TriggerObserver* observer);
    void detach(const std::string& name, TriggerObserver* observer);
    // All take the value first, and then each of their triggers is checked once.
    void notify(const std::string& name, const std::string& value);

    void print() const;   // into the log

private:
    void _setKeyForValue(ConditionValueType type, const std::string& name, const std::string& value);
    std::string storedText(ConditionValueType type, const std::string& name) const;

    using State = zyrutils::SaveFile<TriggerProto::TriggerMsgData>;
    std::unique_ptr<State> _state;
    Triggers _triggers;
    std::unordered_map<std::string, std::vector<TriggerObserver*>> _observers;
};

}   // namespace trigger
