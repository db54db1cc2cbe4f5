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
    void entry(const Callback& done);
    void idle(const Callback& done) { idleDuring(_stay, done); }
    virtual void exit(const Callback& done);
    void beforeSwitch(const std::vector<_StateActInfo>& actions, const _StateActInfo& event, const Callback& done);
    void afterSwitch(const std::vector<_StateActInfo>& actions, const _StateActInfo& event, const Callback& done);

    // The machine inside; null for a plain state.
    virtual StateMachine* getInnerMachine() const { return nullptr; }

    // The machine was stopped: a list under way goes on to its end, but no other begins after it.
    void abandon();
    // The machine is gone, and with it perhaps the user object: nothing begins any more.
    virtual void end() { _isEnded = true; }
    bool isEnded() const { return _isEnded; }

protected:
    // The idle list of one stay in this state.
    virtual void idleDuring(int stay, const Callback& done);
    int getStay() const { return _stay; }
    void leave() { ++_stay; }

private:
    Setup _setup;
    std::unique_ptr<StateDelegate> _delegate;
    int _stay = 0;        // counts entries and exits
    int _abandoned = 0;   // counts stops
    bool _isEnded = false;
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
    void exit(const Callback& done) override;
    StateMachine* getInnerMachine() const override { return _innerMachine; }
    void end() override;

protected:
    void idleDuring(int stay, const Callback& done) override;

private:
    engine::RefPtr<StateMachine> _innerMachine;
};

}   // namespace zyrutils
