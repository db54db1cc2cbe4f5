/*
 * Carries a state through entry, idle, exit and the actions around a switch by calling its
 * delegate, with entry leading on into idle. A MetaState also runs a machine inside: it starts
 * after the state's own idle and is stopped before the state's own exit. Delegates may answer
 * late, so callbacks hold the state weakly and compare counters to see whether their visit still
 * lasts.
 */
#include "game/zyr_utils/machines/State.h"

#include "game/zyr_utils/machines/DelegateFactory.h"
#include "game/zyr_utils/machines/StateMachine.h"

namespace zyrutils {

using engine::RefPtr;
using engine::WeakPtr;

State* State::create(Setup setup) {
    return engine::createRef<State>(std::move(setup));
}

bool State::init(Setup setup) {
    _setup = std::move(setup);
    _delegate = DelegateFactory::getInstance()->createStateDelegate(_setup.delegateKey);
    _delegate->setUserObject(_setup.userObject);
    return true;
}

// A delegate may let the whole machine go, so each of these keeps the state until the delegate has returned.

void State::entry(const Callback& done) {
    const RefPtr<State> held = this;
    ++_stay;
    // The callback remembers both counters as they are now. If abandon() has raised _abandoned
    // from 0 to 1 meanwhile, `done` is called but idle doesn't begin. If the state is gone or
    // ended, not even `done` is called.
    _delegate->entry(this, _setup.entry, steady([weak = WeakPtr<State>(this), stay = _stay, stops = _abandoned, done] {
                         const RefPtr<State> state = weak.get();
                         if (!state || state->_isEnded) return;
                         if (state->_abandoned != stops) return call(done);
                         state->idleDuring(stay, done);
                     }));
}

// The visit's number matters only to MetaState, which overrides this.
void State::idleDuring(int, const Callback& done) {
    const RefPtr<State> held = this;
    _delegate->idle(this, _setup.idle, steady(done));
}

void State::exit(const Callback& done) {
    const RefPtr<State> held = this;
    leave();
    _delegate->exit(this, _setup.exit, steady(done));
}

void State::beforeSwitch(const std::vector<_StateActInfo>& actions, const _StateActInfo& event, const Callback& done) {
    const RefPtr<State> held = this;
    const std::vector<_StateActInfo> list = actions;   // they end with the machine
    _delegate->beforeSwitch(this, list, event, steady(done));
}

void State::afterSwitch(const std::vector<_StateActInfo>& actions, const _StateActInfo& event, const Callback& done) {
    const RefPtr<State> held = this;
    const std::vector<_StateActInfo> list = actions;   // they end with the machine
    _delegate->afterSwitch(this, list, event, steady(done));
}

// The first counter outdates what a MetaState still waits for, the second keeps a pending entry
// from going on into idle.
void State::abandon() {
    ++_stay;
    ++_abandoned;
}

MetaState* MetaState::create(Setup setup, StateMachine* innerMachine) {
    return engine::createRef<MetaState>(std::move(setup), innerMachine);
}

MetaState::MetaState() = default;
MetaState::~MetaState() = default;

bool MetaState::init(Setup setup, StateMachine* innerMachine) {
    _innerMachine = innerMachine;
    // Without an inner machine this fails before any delegate is made.
    return innerMachine && State::init(std::move(setup));
}

// The inner machine's names follow the state's own path: {a, b} and {x, y} give {a, b, x, y}.
StatePath MetaState::getBindingStatePath4Blocks() const {
    StatePath path = getFullStatePath();
    if (!_innerMachine) return path;   // it has ended
    for (std::string& name : _innerMachine->getHistoryRunningStateNames()) path.push_back(std::move(name));
    return path;
}

void MetaState::idleDuring(int stay, const Callback& done) {
    State::idleDuring(stay, [weak = WeakPtr<MetaState>(this), stay, done] {
        const RefPtr<MetaState> state = weak.get();
        if (!state || state->isEnded()) return;
        // Whoever has left meanwhile doesn't begin anything inside.
        if (state->getStay() != stay) return call(done);
        // `done` is handed on, so the inner machine decides when it is called.
        state->_innerMachine->runMachine(done);
    });
}

void MetaState::exit(const Callback& done) {
    leave();
    // The number is read after leave(), so it belongs to this very exit. If it differs later,
    // `done` is still called, but the delegate's exit is left out.
    _innerMachine->stopMachine([weak = WeakPtr<MetaState>(this), stay = getStay(), done] {
        const RefPtr<MetaState> state = weak.get();
        if (!state || state->isEnded()) return;
        // Whoever has come back meanwhile, or leaves once more, isn't taken out by this end.
        if (state->getStay() != stay) return call(done);
        state->State::exit(done);
    });
}

void MetaState::end() {
    State::end();
    // idleDuring's callback asks isEnded() before it uses this pointer, and
    // getBindingStatePath4Blocks tests it for null.
    _innerMachine = nullptr;
}

}   // namespace zyrutils
