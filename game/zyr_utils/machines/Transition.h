#pragma once

#include "engine/base/RefPtr.h"
#include "game/zyr_utils/machines/State.h"

#include <functional>
#include <string>
#include <vector>

namespace zyrutils {

class StateMachine;

// A value that a machine's conditions look at.
struct FsmParameter {
    enum Type { none = 0, integer = 1, real = 2, text = 3, trigger = 4 };
    std::string name;
    int type = none;
    int intValue = 0;   // trigger too
    float floatValue = 0;
    std::string stringValue;

    // Reads the text as this parameter's type wants it: a leading number, else 0.
    void setValue(const std::string& value);
};

struct FsmTansCondition {
    std::string paramName, symbol, compareValue;
};

// A way from one state to another, open to certain events and under certain conditions.
struct _FsmTransition {
    std::string src, dst, event;
    std::vector<std::vector<FsmTansCondition>> conditionGroups;   // one group must hold as a whole; none: always
    std::vector<_StateActInfo> beforeSwitchActInfos, afterSwitchActInfos;
};

// The event that no one sends: a machine looks for it by itself whenever it has settled in a state.
inline constexpr const char* kAutomaticEvent = "自动";

// Whether `value` stands to `compareValue` as `symbol` says.
// ">=" and "<=" are strict, like ">" and "<": machine files are tuned to it. An unknown symbol never holds.
template <class T> bool checkParameter(const T& value, const std::string& symbol, const T& compareValue) {
    if (symbol == "=") return value == compareValue;
    if (symbol == "!=") return value != compareValue;
    if (symbol == ">" || symbol == ">=") return value > compareValue;
    if (symbol == "<" || symbol == "<=") return value < compareValue;
    return false;
}

// One run along a transition: exit, before the switch, after it, then the entry of the new state.
//
// Each step waits for the delegates. From the start of the last step on, the machine is in the new state.
class StateTransition : public engine::Ref {
public:
    using Finish = std::function<void(StateTransition* run, const Callback& done, bool interrupted)>;
    static StateTransition* create(StateMachine* machine, const _FsmTransition* transition, Finish finish);
    StateTransition() = default;
    bool init(StateMachine* machine, const _FsmTransition* transition, Finish finish);

    void setEvent(const std::string& name, const EventParams& params, const Callback& done);
    void execute();

    const std::string& getGoal() const { return _transition->dst; }

    // The step under way goes on to its end; then the run finishes instead of beginning the next one.
    void interrupt() { _interrupted = true; }

private:
    // `f` when a list is done: the run lives until then, and nothing happens once the machine is gone.
    Callback then(void (StateTransition::*f)());
    void beforeSwitch();
    void afterSwitch();
    void switchStates();
    void finish();

    engine::WeakPtr<StateMachine> _machine;
    const _FsmTransition* _transition = nullptr;   // the machine's
    Finish _finish;
    _StateActInfo _event;
    Callback _done;
    bool _interrupted = false;
};

}   // namespace zyrutils
