#pragma once

#include "engine/base/RefPtr.h"
#include "game/zyr_utils/machines/StateDelegate.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace zyrutils {

class StateMachine;

enum kStateType { kStateTypeNormal = 0, kStateTypeMeta = 1 };

// The state names from the outermost machine down to a state.
using StatePath = std::vector<std::string>;
using EventParams = std::map<std::string, std::string>;

// One state of a machine: what its object does when it comes into it, while it is in it, and when it leaves it.
class State : public engine::Ref {
public:
    struct Setup {
        std::string name;
        StatePath fullPath;
        std::vector<_StateActInfo> entry, idle, exit;
        std::string delegateKey;
        void* userObject = nullptr;
    };
    static State* create(Setup setup);
    State() = default;
    bool init(Setup setup);

    const std::string& getStateName() const { return _setup.name; }
    const StatePath& getFullStatePath() const { return _setup.fullPath; }
    // Where the picture of a state is looked up: for a meta state with the inner state that it was last in.
    virtual StatePath getBindingStatePath4Blocks() const { return _setup.fullPath; }
    virtual kStateType getStateType() const { return kStateTypeNormal; }
    const std::vector<_StateActInfo>& getIdleActInfos() const { return _setup.idle; }
    StateDelegate* getStateDelegate() const { return _delegate.get(); }

    // The entry list, then the idle list.
    virtual void entry(const Callback& done);
    virtual void idle(const Callback& done);
    virtual void exit(const Callback& done);
    void beforeSwitch(const std::vector<_StateActInfo>& actions, const _StateActInfo& event, const Callback& done);
    void afterSwitch(const std::vector<_StateActInfo>& actions, const _StateActInfo& event, const Callback& done);

    // The machine was stopped: a list under way ends, but no other begins after it.
    virtual void abandon() { ++_visit; }

    // The machine inside; null for a plain state.
    virtual StateMachine* getInnerMachine() const { return nullptr; }

protected:
    // `f` after a list, unless the state was abandoned meanwhile; then only `done`.
    Callback next(void (State::*f)(const Callback&), const Callback& done);
    int visit() const { return _visit; }

private:
    Setup _setup;
    std::unique_ptr<StateDelegate> _delegate;
    int _visit = 0;
};

// A state with a machine of its own inside. That one starts when the state's own lists are done, and stops before the
// state is left.
class MetaState : public State {
public:
    static MetaState* create(Setup setup, StateMachine* innerMachine);
    MetaState();
    ~MetaState() override;
    bool init(Setup setup, StateMachine* innerMachine);

    StatePath getBindingStatePath4Blocks() const override;
    kStateType getStateType() const override { return kStateTypeMeta; }
    void idle(const Callback& done) override;
    void exit(const Callback& done) override;
    void abandon() override;
    StateMachine* getInnerMachine() const override { return _innerMachine; }

private:
    engine::RefPtr<StateMachine> _innerMachine;
};

}   // namespace zyrutils
