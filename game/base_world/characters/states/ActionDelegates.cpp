/*
 * Carries out upper-body states by handing the action's name to an inner machine, or by playing
 * the animation named like the state and finishing the phase from the figure's callback.
 */
#include "game/base_world/characters/states/ActionDelegates.h"

#include "game/base_world/characters/CharacterNames.h"
#include "game/zyr_utils/machines/StateMachine.h"

namespace bworld {

namespace {

constexpr const char* kInnerParameter = "action";
constexpr const char* kActionOptions = "动作参数";
constexpr const char* kLoop = "循环";

bool saysLoop(const CDelegateBase::Actions& actions) {
    bool loop = false;
    for (const zyrutils::_StateActInfo& each : actions) {
        // Only "1" means a loop, and of several such entries the last decides.
        if (each.type == kActionOptions && each.params.contains(kLoop)) loop = each.params.at(kLoop) == "1";
    }
    return loop;
}

}   // namespace

void CDelegate4UpperOnetime::entry(State* state, const Actions& actions, Callback done) {
    zyrutils::StateMachine* inner = state->getInnerMachine();
    // Set before the state's own actions run; without a named action the inner parameter stays as
    // it was.
    if (inner && params().contains(param::kAction)) inner->setParam(kInnerParameter, params().at(param::kAction));
    execStateActList(state, actions, done);
}

void CDelegate4UpperPart::idle(State* state, const Actions& actions, Callback done) {
    figure().playAction(state->getStateName(), paramOf(params(), param::kOrientation), saysLoop(actions), false, true,
                        {}, thenGoOn(state, actions, std::move(done)));
}

}   // namespace bworld
