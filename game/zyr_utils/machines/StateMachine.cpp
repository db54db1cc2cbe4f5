#include "game/zyr_utils/machines/StateMachine.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <string_view>

namespace zyrutils {

using engine::RefPtr;
using engine::WeakPtr;

namespace {

// A state of this name only passes on: its machine reports when it has settled in the next one.
constexpr std::string_view kPassingState = "entry";

// So many automatic steps inside each other are a circle without end.
constexpr int kMostAutomaticSteps = 100;

void append(StatePath& path, StatePath more) {
    std::ranges::move(more, std::back_inserter(path));
}

std::string joined(const StatePath& path) {
    std::string text;
    for (const std::string& name : path) text += (text.empty() ? "" : "#") + name;
    return text;
}

template <class T> T valueOf(const FsmParameter& parameter);
template <> int valueOf(const FsmParameter& parameter) {
    return parameter.intValue;
}
template <> float valueOf(const FsmParameter& parameter) {
    return parameter.floatValue;
}
template <> std::string valueOf(const FsmParameter& parameter) {
    return parameter.stringValue;
}

template <class T> bool check(const FsmParameter& parameter, const FsmTansCondition& condition) {
    FsmParameter wanted{.type = parameter.type};
    wanted.setValue(condition.compareValue);
    return checkParameter(valueOf<T>(parameter), condition.symbol, valueOf<T>(wanted));
}

}   // namespace

StateMachine* StateMachine::create(const std::string& name, const std::string& initStateName, States states,
                                   std::vector<_FsmTransition> transitions,
                                   std::map<std::string, FsmParameter> params) {
    return engine::createRef<StateMachine>(name, initStateName, std::move(states), std::move(transitions),
                                           std::move(params));
}

bool StateMachine::init(const std::string& name, const std::string& initStateName, States states,
                        std::vector<_FsmTransition> transitions, std::map<std::string, FsmParameter> params) {
    _name = name;
    _initStateName = initStateName;
    _states = std::move(states);
    _transitions = std::move(transitions);
    _params = std::move(params);
    std::erase_if(_transitions, [this](const _FsmTransition& transition) {
        if (getState(transition.src) && getState(transition.dst)) return false;
        engine::log("state machine %s: no way from \"%s\" to \"%s\", one of them is missing", _name.c_str(),
                    transition.src.c_str(), transition.dst.c_str());
        return true;
    });
    return true;
}

StateMachine::~StateMachine() {
    for (const auto& [name, state] : _states) state->end();
}

// --- Starting and stopping ---

void StateMachine::runMachine(const Callback& done) {
    if (_running || _states.empty()) return call(done);   // the loader has told why there are none
    if (State* restored = current()) {
        _running = true;
        ++_run;
        return restored->idle(done);
    }
    State* first = getState(_initStateName);
    if (!first) {
        engine::log("state machine %s: has no state \"%s\" to start in", _name.c_str(), _initStateName.c_str());
        return call(done);
    }
    _running = true;
    setRunningStateName(_initStateName);
    first->entry([weak = WeakPtr<StateMachine>(this), run = ++_run, done] {
        if (!weak) return;
        // An event or a stop that came first has the say.
        if (weak->_run != run || weak->_curTransition) return call(done);
        weak->handleIfStateChanged(done);
    });
}

void StateMachine::stopMachine(const Callback& done) {
    interruptTransition();
    State* state = current();
    if (!state) return call(done);
    for (const auto& [name, each] : _states) each->abandon();
    const WeakPtr<StateMachine> weak = this;
    state->exit([weak, run = ++_run, done] {
        if (weak) weak->finishStop(run, done);
    });
    if (weak) _autoCheckCount = 0;
}

void StateMachine::finishStop(int run, const Callback& done) {
    // Otherwise it has been stopped or started again meanwhile.
    if (_run == run) {
        ++_run;
        interruptTransition();
        _runningStateName.clear();
        _running = false;
    }
    call(done);
}

void StateMachine::stopMachineImmediately() {
    interruptTransition();
    for (const auto& [name, state] : _states) state->abandon();
    if (State* state = current()) {
        if (StateMachine* inner = state->getInnerMachine()) inner->stopMachineImmediately();
    }
    ++_run;
    _runningStateName.clear();
    _historyStateName.clear();
    _running = false;
    _autoCheckCount = 0;
}

void StateMachine::interruptTransition() {
    if (const RefPtr<StateTransition> run = std::exchange(_curTransition, nullptr)) run->interrupt();
}

// --- Paths ---

void StateMachine::setRunningStateName(const std::string& name) {
    if (!getState(name)) {
        if (!_states.empty()) engine::log("state machine %s: has no state \"%s\"", _name.c_str(), name.c_str());
        return;
    }
    _runningStateName = _historyStateName = name;
}

void StateMachine::setRunningStateNames(const StatePath& path) {
    if (path.empty()) return;
    setRunningStateName(path.front());
    State* state = getState(path.front());
    StateMachine* inner = state ? state->getInnerMachine() : nullptr;
    if (inner) inner->setRunningStateNames({path.begin() + 1, path.end()});
}

void StateMachine::forceToStateNames(const StatePath& path, const Callback& done) {
    stopMachineImmediately();
    setRunningStateNames(path);
    runMachine(done);
}

StatePath StateMachine::getRunningStateNames() const {
    if (!_running) return {};
    StatePath path{_runningStateName};
    const State* state = current();
    if (state && state->getInnerMachine()) append(path, state->getInnerMachine()->getRunningStateNames());
    return path;
}

StatePath StateMachine::getGoalStateNames() const {
    if (!_running) return {};
    return restingPlaceFrom(_curTransition ? _curTransition->getGoal() : _runningStateName);
}

StatePath StateMachine::restingPlaceFrom(std::string name) const {
    for (int steps = 0; steps < kMostAutomaticSteps; ++steps) {
        const _FsmTransition* next = _getFsmTransition(name, kAutomaticEvent);
        if (!next) break;
        name = next->dst;
    }
    StatePath path{name};
    const State* state = getState(name);
    if (const StateMachine* inner = state ? state->getInnerMachine() : nullptr)
        append(path, inner->_running ? inner->getGoalStateNames() : inner->restingPlaceFrom(inner->_initStateName));
    return path;
}

StatePath StateMachine::getInitStateNames() const {
    StatePath path{_initStateName};
    const State* state = getState(_initStateName);
    if (state && state->getInnerMachine()) append(path, state->getInnerMachine()->getInitStateNames());
    return path;
}

StatePath StateMachine::getHistoryRunningStateNames() const {
    if (_running) return getRunningStateNames();
    StatePath path{_historyStateName.empty() ? _initStateName : _historyStateName};
    const State* state = getState(path.front());
    if (state && state->getInnerMachine()) append(path, state->getInnerMachine()->getHistoryRunningStateNames());
    return path;
}

State* StateMachine::getState(const std::string& name) const {
    const auto found = _states.find(name);
    return found == _states.end() ? nullptr : found->second.get();
}

const std::vector<_StateActInfo>& StateMachine::getIdleActInfosByStateFullPath(const StatePath& path) const {
    static const std::vector<_StateActInfo> kNone;
    const State* state = path.empty() ? nullptr : getState(path.front());
    if (!state) return kNone;
    if (path.size() == 1) return state->getIdleActInfos();
    const StateMachine* inner = state->getInnerMachine();
    return inner ? inner->getIdleActInfosByStateFullPath({path.begin() + 1, path.end()}) : kNone;
}

// --- Events ---

StateMachine* StateMachine::innerTaker(const std::string& event) const {
    const State* state = current();
    StateMachine* inner = state ? state->getInnerMachine() : nullptr;
    return inner && inner->canResponseEvent(event) ? inner : nullptr;
}

bool StateMachine::canResponseEvent(const std::string& event) const {
    return innerTaker(event) || _getFsmTransition(_runningStateName, event);
}

void StateMachine::handleEvent(const std::string& event, const EventParams& params, const Callback& done) {
    if (!_running) return call(done);
    if (StateMachine* inner = innerTaker(event)) return inner->handleEvent(event, params, done);
    const _FsmTransition* transition = _getFsmTransition(_runningStateName, event);
    if (!transition) return call(done);

    _autoCheckCount = 0;
    interruptTransition();
    const auto finish = [weak = WeakPtr<StateMachine>(this)](StateTransition* run, const Callback& done,
                                                             bool interrupted) {
        if (!weak) return;
        if (weak->_curTransition == run) weak->_curTransition = nullptr;
        if (interrupted) return call(done);
        weak->handleIfStateChanged(done);
    };
    const RefPtr<StateTransition> run = StateTransition::create(this, transition, finish);
    _curTransition = run;
    run->setEvent(event, params, done);
    run->execute();
}

void StateMachine::handleIfStateChanged(const Callback& done) {
    if (!_getFsmTransition(_runningStateName, kAutomaticEvent)) return call(done);
    if (_runningStateName == kPassingState) return handleAutomaticEvent(done);
    ++_autoCheckCount;
    const WeakPtr<StateMachine> weak = this;
    call(done);
    if (!weak || _autoCheckCount < 1) return;
    --_autoCheckCount;
    handleAutomaticEvent({});
}

void StateMachine::handleAutomaticEvent(const Callback& done) {
    if (_autoDepth >= kMostAutomaticSteps) {
        engine::log("state machine %s: goes round in a circle at \"%s\"", _name.c_str(), _runningStateName.c_str());
        return call(done);
    }
    ++_autoDepth;
    const WeakPtr<StateMachine> weak = this;
    handleEvent(kAutomaticEvent, {}, done);
    if (weak) --_autoDepth;
}

const _FsmTransition* StateMachine::_getFsmTransition(const std::string& stateName, const std::string& event) const {
    const auto found = std::ranges::find_if(_transitions, [&](const _FsmTransition& transition) {
        const auto& groups = transition.conditionGroups;
        return transition.src == stateName && isEventNameMatched(event, transition.event) &&
               (groups.empty() || std::ranges::any_of(groups, [&](auto& group) { return checkConditonGroup(group); }));
    });
    return found == _transitions.end() ? nullptr : &*found;
}

bool StateMachine::isEventNameMatched(const std::string& event, const std::string& pattern) {
    if (event == pattern) return true;
    if (event == kAutomaticEvent) return false;
    if (pattern.empty() || pattern == "*") return true;
    const size_t star = pattern.find('*');
    if (star == 0) return event.ends_with(std::string_view(pattern).substr(1));
    return star == pattern.size() - 1 && event.starts_with(std::string_view(pattern).substr(0, star));
}

bool StateMachine::checkConditonGroup(const std::vector<FsmTansCondition>& group) const {
    return std::ranges::all_of(group, [this](const FsmTansCondition& condition) {
        const auto found = _params.find(condition.paramName);
        if (found == _params.end()) return true;
        switch (found->second.type) {
        case FsmParameter::integer: return check<int>(found->second, condition);
        case FsmParameter::real: return check<float>(found->second, condition);
        case FsmParameter::text: return check<std::string>(found->second, condition);
        default: return true;
        }
    });
}

void StateMachine::setParam(const std::string& name, const std::string& value) {
    const auto found = _params.find(name);
    if (found != _params.end() && found->second.type != FsmParameter::trigger) found->second.setValue(value);
    for (const auto& [stateName, state] : _states) {
        if (StateMachine* inner = state->getInnerMachine()) inner->setParam(name, value);
    }
}

// --- For makers of machines ---

void StateMachine::runMachine4Dbg() {
    _running = true;
    if (_runningStateName.empty()) setRunningStateName(_initStateName);
}

void StateMachine::handleEvent4Dbg(const std::string& event) {
    if (StateMachine* inner = innerTaker(event)) return inner->handleEvent4Dbg(event);
    const _FsmTransition* transition = _getFsmTransition(_runningStateName, event);
    if (!transition) return;
    if (StateMachine* left = current()->getInnerMachine()) left->stopMachineImmediately();
    setRunningStateName(transition->dst);
    if (StateMachine* inner = current()->getInnerMachine()) inner->runMachine4Dbg();
}

void StateMachine::setIndent4Dbg(const std::string& indent) {
    _indent = indent;
    for (const auto& [name, state] : _states) {
        if (StateMachine* inner = state->getInnerMachine()) inner->setIndent4Dbg("        " + indent);
    }
}

void StateMachine::debugInfo() const {
    engine::log("%s%s: in \"%s\"", _indent.c_str(), _name.c_str(), joined(getRunningStateNames()).c_str());
    for (const auto& [name, state] : _states) {
        const StateMachine* inner = state->getInnerMachine();
        engine::log("%s    %s %s", _indent.c_str(), inner ? "分层状态" : "普通状态",
                    joined(state->getFullStatePath()).c_str());
        if (inner) inner->debugInfo();
    }
    for (const _FsmTransition& transition : _transitions)
        engine::log("%s    %s -> %s: %s", _indent.c_str(), transition.src.c_str(), transition.dst.c_str(),
                    transition.event.c_str());
}

}   // namespace zyrutils
