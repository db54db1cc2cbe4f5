/*
 * Turns file text into parameter values and takes a machine from one state to another. A run goes
 * from execute() through beforeSwitch() and afterSwitch() to switchStates() and finish(); each
 * later step is handed to a state as the callback for when its delegates are done. These callbacks
 * come from then(), which decides whether the run goes on, ends early or does nothing.
 */
#include "game/zyr_utils/machines/Transition.h"

#include "engine/base/Value.h"
#include "game/zyr_utils/machines/StateMachine.h"

#include <algorithm>
#include <cstdlib>
#include <limits>

namespace zyrutils {

namespace {

int leadingInt(const std::string& text) {
    // Text without a leading number gives 0. Numbers too large for int stop at its limit instead
    // of wrapping: "3000000000" becomes 2147483647.
    const long number = std::strtol(text.c_str(), nullptr, 10);
    return int(std::clamp<long>(number, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

float leadingFloat(const std::string& text) {
    constexpr size_t kDigitsBehindPoint = 7;
    const size_t point = text.find('.');
    return float(
        engine::leadingNumber(point == std::string::npos ? text : text.substr(0, point + 1 + kDigitsBehindPoint)));
}

}   // namespace

void FsmParameter::setValue(const std::string& value) {
    switch (type) {
    case integer:
    case trigger: intValue = leadingInt(value); break;
    case real: floatValue = leadingFloat(value); break;
    case text: stringValue = value; break;
    default: break;
    }
}

StateTransition* StateTransition::create(StateMachine* machine, const _FsmTransition* transition, Finish finish) {
    return engine::createRef<StateTransition>(machine, transition, std::move(finish));
}

bool StateTransition::init(StateMachine* machine, const _FsmTransition* transition, Finish finish) {
    _machine = machine;
    _transition = transition;
    _finish = std::move(finish);
    return true;
}

void StateTransition::setEvent(const std::string& name, const EventParams& params, const Callback& done) {
    _event = {name, params};
    _done = done;
}

Callback StateTransition::then(void (StateTransition::*f)()) {
    return [run = engine::RefPtr<StateTransition>(this), f] {
        // Checked before any step, since _transition belongs to the machine and is no longer valid
        // without it.
        if (!run->_machine) return;
        (run->*(run->_interrupted ? &StateTransition::finish : f))();
    };
}

void StateTransition::execute() {
    _machine->getState(_transition->src)->exit(then(&StateTransition::beforeSwitch));
}

void StateTransition::beforeSwitch() {
    _machine->getState(_transition->src)
        ->beforeSwitch(_transition->beforeSwitchActInfos, _event, then(&StateTransition::afterSwitch));
}

void StateTransition::afterSwitch() {
    _machine->getState(_transition->dst)
        ->afterSwitch(_transition->afterSwitchActInfos, _event, then(&StateTransition::switchStates));
}

void StateTransition::switchStates() {
    // An interrupt before this line leaves the machine in the old state; one during the entry
    // finds it already in the new one.
    _machine->setRunningStateName(_transition->dst);
    _machine->getState(_transition->dst)->entry(then(&StateTransition::finish));
}

void StateTransition::finish() {
    // Both callbacks are taken out before the call, so a second finish() does nothing.
    if (const Finish f = std::exchange(_finish, {})) f(this, std::exchange(_done, {}), _interrupted);
}

}   // namespace zyrutils
