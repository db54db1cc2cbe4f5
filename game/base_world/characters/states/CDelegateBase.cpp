/*
 * Stores an event's parameters with the figure, before the state's own actions run, so that the
 * next state's delegate can read them through params.
 */
#include "game/base_world/characters/states/CDelegateBase.h"

namespace bworld {

void CDelegateBase::beforeSwitch(State* state, const Actions& actions, zyrutils::_StateActInfo event, Callback done) {
    if (isPoseDelegate())
        figure().setEvtParams4Pose(event.params);
    else
        figure().setEvtParams4Action(event.params);
    execStateActList(state, actions, done);
}

const PlotParams& CDelegateBase::params() {
    return isPoseDelegate() ? figure().getEvtParams4Pose() : figure().getEvtParams4Action();
}

AnimCallback CDelegateBase::thenGoOn(State* state, const Actions& actions, Callback done) {
    // Holds its own copy of the actions, since the callback may come after the phase's call has
    // returned.
    return _life.guard([this, state, actions, done = std::move(done)](int) { execStateActList(state, actions, done); });
}

}   // namespace bworld
