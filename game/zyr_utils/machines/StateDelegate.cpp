#include "game/zyr_utils/machines/StateDelegate.h"

#include "game/zyr_utils/machines/State.h"

namespace zyrutils {

Callback steady(Callback f) {
    return [f = std::make_shared<const Callback>(std::move(f))] {
        const auto held = f;
        call(*held);
    };
}

void StateDelegate::entry(State* state, const std::vector<_StateActInfo>& actions, Callback done) {
    execStateActList(state, actions, done);
}

void StateDelegate::idle(State* state, const std::vector<_StateActInfo>& actions, Callback done) {
    execStateActList(state, actions, done);
}

void StateDelegate::exit(State* state, const std::vector<_StateActInfo>& actions, Callback done) {
    execStateActList(state, actions, done);
}

void StateDelegate::beforeSwitch(State* state, const std::vector<_StateActInfo>& actions, _StateActInfo,
                                 Callback done) {
    execStateActList(state, actions, done);
}

void StateDelegate::afterSwitch(State* state, const std::vector<_StateActInfo>& actions, _StateActInfo, Callback done) {
    execStateActList(state, actions, done);
}

void StateDelegate::execStateAct(State*, const _StateActInfo*, const Callback& done) {
    call(done);
}

void StateDelegate::execStateActList(State* state, const std::vector<_StateActInfo>& actions, const Callback& done) {
    if (actions.empty()) return execStateAct(state, nullptr, done);
    execStateActsFrom(state, std::make_shared<const std::vector<_StateActInfo>>(actions), 0, done);
}

void StateDelegate::execStateActsFrom(State* state, std::shared_ptr<const std::vector<_StateActInfo>> actions,
                                      size_t index, const Callback& done) {
    if (index == actions->size()) return call(done);
    const _StateActInfo* action = &(*actions)[index];
    execStateAct(state, action,
                 steady([this, life = _life.token(), hasState = state != nullptr, weak = engine::WeakPtr<State>(state),
                         actions, index, done] {
                     const engine::RefPtr<State> held = weak.get();
                     if (life.expired() || (hasState && (!held || held->isEnded()))) return;
                     execStateActsFrom(held, actions, index + 1, done);
                 }));
}

}   // namespace zyrutils
