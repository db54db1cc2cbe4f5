/*
 * Turns the steps of a state machine into behaviours of an object's blocks, addressed by the path
 * of the state. A step without an action only clears away blocks.
 */
#include "game/building/objects/ObjectStateDelegate.h"

#include "game/base_world/objects/BaseObject.h"
#include "game/zyr_utils/machines/State.h"

using namespace zyrutils;

namespace building {

namespace {

constexpr size_t kLookAndStep = 2;   // a whole path: the look, and the state inside it

}   // namespace

void ObjectStateDelegate::idle(State* state, const std::vector<_StateActInfo>& actions, Callback done) {
    StateDelegate::idle(state, actions, {});
    // Called as soon as the resting actions have been started, whatever becomes of them.
    call(done);
}

void ObjectStateDelegate::execStateAct(State* state, const _StateActInfo* action, const Callback& done) {
    auto* object = static_cast<bworld::BaseObject*>(getUserObject());
    if (!state || !object) return call(done);
    const StatePath path = state->getBindingStatePath4Blocks();
    if (action) return object->runBlockBehavior(path, object->getBehaviorKey(*action), done);
    // Blocks are cleared only while both a look and a state inside it are running; with a shorter
    // path they stay.
    if (object->getRunningStateNames().size() == kLookAndStep) object->removeUselessBlockNodes(path);
    call(done);
}

}   // namespace building
