#pragma once

#include "engine/base/RefPtr.h"
#include "game/zyr_utils/machines/State.h"
#include "game/zyr_utils/machines/Transition.h"

#include <map>
#include <string>
#include <unordered_map>
#include <vector>

namespace zyrutils {

// What drives a character, a piece of furniture, a building: it is always in one state, and events move it on.
//
// A state can hold a machine of its own, so a path of names tells where the whole stands: [Busy, Cooking]. An event
// goes to the innermost machine that can take it. One that nobody can take is dropped; there is no queue.
//
// A second event while a transition runs interrupts that transition and starts from where the machine is. Callbacks run
// once, at once or when the delegates are done, and may send events, stop the machine or let it go. Once the last owner
// has let it go, none runs any more.
//
// Machines come from files, by the StateMachineLoader.
class StateMachine : public engine::Ref {
public:
    using States = std::unordered_map<std::string, engine::RefPtr<State>>;
    static StateMachine* create(const std::string& name, const std::string& initStateName, States states,
                                std::vector<_FsmTransition> transitions, std::map<std::string, FsmParameter> params);
    StateMachine() = default;
    ~StateMachine() override;
    bool init(const std::string& name, const std::string& initStateName, States states,
              std::vector<_FsmTransition> transitions, std::map<std::string, FsmParameter> params);

    // Enters the initial state, or goes on in a path that was set before: then only idle lists run.
    void runMachine(const Callback& done);
    // Leaves the present state properly. It stays known as history.
    void stopMachine(const Callback& done);
    // Without any action; forgets the history too.
    void stopMachineImmediately();
    bool isRunning() const { return _running; }

    // The present state of each level. A name that no state has ends the path there.
    void setRunningStateName(const std::string& name);
    void setRunningStateNames(const StatePath& path);
    void forceToStateNames(const StatePath& path, const Callback& done);

    StatePath getRunningStateNames() const;   // empty while it doesn't run
    // The same, but where it goes already: to the end of a transition that runs, and of all automatic ones behind it.
    StatePath getGoalStateNames() const;
    StatePath getInitStateNames() const;
    StatePath getHistoryRunningStateNames() const;   // where it is or was last, else the initial path

    bool canResponseEvent(const std::string& event) const;
    void handleEvent(const std::string& event, const EventParams& params, const Callback& done);
    void handleEvent(const std::string& event, const Callback& done) { handleEvent(event, {}, done); }

    // Of this machine and all inside it. Moves nothing by itself.
    void setParam(const std::string& name, const std::string& value);

    State* getState(const std::string& name) const;   // null when unknown
    // Empty when the path leads to no state.
    const std::vector<_StateActInfo>& getIdleActInfosByStateFullPath(const StatePath& path) const;

    void setName(const std::string& name) { _name = name; }
    const std::string& getName() const { return _name; }

    // For makers of machines: only the names move, no action runs.
    void runMachine4Dbg();
    void handleEvent4Dbg(const std::string& event);
    void setIndent4Dbg(const std::string& indent);
    void debugInfo() const;   // into the log

    // The first transition that leaves the state on this event and whose conditions hold; null when there is none.
    const _FsmTransition* _getFsmTransition(const std::string& stateName, const std::string& event) const;
    static bool isEventNameMatched(const std::string& event, const std::string& pattern);
    bool checkConditonGroup(const std::vector<FsmTansCondition>& group) const;

private:
    State* current() const { return getState(_runningStateName); }
    StatePath restingPlaceFrom(std::string name) const;
    // The machine inside the present state when that one can take the event.
    StateMachine* innerTaker(const std::string& event) const;
    void interruptTransition();
    void handleIfStateChanged(const Callback& done);
    void handleAutomaticEvent(const Callback& done);
    void finishStop(int run, const Callback& done);

    std::string _name, _initStateName, _runningStateName, _historyStateName;
    bool _running = false;
    States _states;
    std::vector<_FsmTransition> _transitions;
    std::map<std::string, FsmParameter> _params;
    int _autoCheckCount = 0;   // automatic events that wait for a callback to return; 0 calls them off
    int _autoDepth = 0;        // of automatic events inside each other
    int _run = 0;              // counts starts and stops, so that what comes late knows its own
    engine::RefPtr<StateTransition> _curTransition;
    std::string _indent;
};

}   // namespace zyrutils
