#pragma once

#include "engine/base/Life.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace zyrutils {

class State;

// Runs once when some work is over; may be empty.
using Callback = std::function<void()>;
inline void call(const Callback& f) {
    if (f) f();
}
// One that may be replaced or dropped while it runs, as delegates do that keep it in a member.
Callback steady(Callback f);

// One action of a state's list: what to do, and its named arguments. Events are passed in the same form.
struct _StateActInfo {
    std::string type;
    std::map<std::string, std::string> params;
};

// Carries out the actions of one state: plays an animation, walks somewhere, waits.
//
// Modules derive from it, override `execStateAct` and file a creator under the key that the machine files name.
// This class itself does nothing, at once.
//
// The actions of a list run one after another, each when the one before has called its continuation. Continuations may
// be kept and called later; they do nothing once the machine is gone.
class StateDelegate {
public:
    virtual ~StateDelegate() = default;

    // The game object that the machine belongs to, given when the machine was built. Not ours.
    virtual void setUserObject(void* object) { _userObject = object; }
    virtual void* getUserObject() { return _userObject; }

    // Each runs its whole list, then `done`.
    virtual void entry(State* state, const std::vector<_StateActInfo>& actions, Callback done);
    virtual void idle(State* state, const std::vector<_StateActInfo>& actions, Callback done);
    virtual void exit(State* state, const std::vector<_StateActInfo>& actions, Callback done);
    // Around a switch: first on the delegate of the state that is left, then on that of the state to come.
    virtual void beforeSwitch(State* state, const std::vector<_StateActInfo>& actions, _StateActInfo event,
                              Callback done);
    virtual void afterSwitch(State* state, const std::vector<_StateActInfo>& actions, _StateActInfo event,
                             Callback done);

    // Does one action and calls `done` once, when it is over. `action` is null for an empty list: then there is only
    // `done` to call. The action lives until `done` is called.
    virtual void execStateAct(State* state, const _StateActInfo* action, const Callback& done);

protected:
    void execStateActList(State* state, const std::vector<_StateActInfo>& actions, const Callback& done);

    engine::Life _life;   // guards what a delegate hands out

private:
    void execStateActsFrom(State* state, std::shared_ptr<const std::vector<_StateActInfo>> actions, size_t index,
                           const Callback& done);

    void* _userObject = nullptr;
};

}   // namespace zyrutils
