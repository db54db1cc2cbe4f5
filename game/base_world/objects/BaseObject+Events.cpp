#include "game/base_world/BaseWorldSys.h"
#include "game/base_world/WorldNames.h"
#include "game/base_world/blocks/Block.h"
#include "game/base_world/map/BlockLayer.h"
#include "game/base_world/objects/BaseObject.h"
#include "game/base_world/objects/ObjectSys.h"
#include "game/base_world/saves/UserData.h"
#include "game/zyr_utils/agents/ZUBehaviacTree.h"

namespace bworld {

using zyrutils::call;

namespace {

BaseWorldDelegate* worldDelegate() {
    return BaseWorldSys::getInstance()->getBaseWorldDelegate();
}

}   // namespace

// --- The map comes and goes ---

void BaseObject::activateOnBlockLayerEnter() {
    runFrom(_getArchiveState());
}

void BaseObject::runFrom(const StatePath& path) {
    if (path.empty() || _stateMachine->isRunning()) return;
    _stateMachine->setRunningStateNames(path);
    _stateMachine->runMachine({});
}

void BaseObject::invalidOnBlockLayerExit() {
    leaveMap();
    std::exchange(_treeEnd, {}).giveUp();
}

void BaseObject::leaveMap() {
    _isStateChanged = false;
    if (_stateMachine) _stateMachine->stopMachineImmediately();
    for (const auto& [name, block] : _blocks) block->_removeBlockNode();
    std::exchange(_changeEnd, {}).giveUp();
}

// --- Events ---

void BaseObject::handleEvent(const std::string& event, const Params& params, const std::function<void(bool)>& done) {
    const engine::RefPtr<BaseObject> held = this;
    if (BaseWorldDelegate* delegate = worldDelegate()) delegate->onObjectHandleEventStart(getObjectName(), event);
    _isHandleEvent = _isStateChanged = true;
    const auto report = [name = getObjectName(), event, done](bool result, bool wasTaken) {
        if (done) done(result);
        if (BaseWorldDelegate* delegate = worldDelegate()) delegate->onObjectHandleEventEnd(name, event, wasTaken);
    };
    if (!_agent) return handleFSMEvent(event, [report] { report(true, true); });

    Params data = params;
    data.try_emplace(names::kActType, event);
    if (_agent->isRunning()) {
        _agent->setData(data);
        return report(false, false);
    }
    _treeEnd = OpenEnd([report](bool result) { report(result, true); });
    _agent->runBehaviacTree(data, _treeEnd);
}

void BaseObject::setAgentData(const Params& data) {
    if (_agent) _agent->setData(data);
}

void BaseObject::fireEvent(const std::string& event) {
    if (_agent) _agent->btonevent(event);
}

void BaseObject::fireEvent(const std::string& event, const std::string& p1, const std::string& p2,
                           const std::string& p3) {
    if (_agent) _agent->FireEvent(event, p1, p2, p3);
}

// --- The machine ---

void BaseObject::handleFSMEvent(const std::string& event, const Done& done) {
    ObjectSys::getInstance()->markChanged(this);
    if (!canResponseFSMEvent(event)) return call(done);
    _isStateChanged = true;
    changeState(done, [&](const Done& end) { _stateMachine->handleEvent(event, end); });
}

void BaseObject::handleFSMEvent4Dbg(const std::string& event) {
    if (_stateMachine) _stateMachine->handleEvent4Dbg(event);
}

bool BaseObject::canResponseFSMEvent(const std::string& event) const {
    return _stateMachine && _stateMachine->canResponseEvent(event);
}

void BaseObject::forceToStateNames(const StatePath& path, const Done& done) {
    if (!_stateMachine) return call(done);
    _isStateChanged = true;
    changeState(done, [&](const Done& end) { _stateMachine->forceToStateNames(path, end); });
    // What `done` has saved is where the next map begins.
    if (!BlockLayer::getInstance()) invalidOnBlockLayerExit();
}

void BaseObject::forceToInitState(const Done& done) {
    forceToStateNames(getInitStateNames(), done);
}

// The machine never reports a change whose pictures were overtaken, so the change that overtakes it does.
void BaseObject::changeState(const Done& done, const std::function<void(const Done& end)>& start) {
    const engine::RefPtr<BaseObject> held = this;
    const OpenEnd end([done](bool) { call(done); });
    const OpenEnd overtaken = std::exchange(_changeEnd, end);
    start([end] { end(true); });
    overtaken(false);
}

// --- States, running and saved ---

BaseObject::StatePath BaseObject::getRunningStateNames() const {
    return _stateMachine ? _stateMachine->getRunningStateNames() : StatePath();
}

BaseObject::StatePath BaseObject::getInitStateNames() const {
    return _stateMachine ? _stateMachine->getInitStateNames() : StatePath();
}

BaseObject::StatePath BaseObject::_getArchiveState() const {
    return completed(UserData::getInstance()->getObjectState(getObjectName()));
}

BaseObject::StatePath BaseObject::completed(const StatePath& path) const {
    StatePath known;
    const zyrutils::StateMachine* machine = _stateMachine;
    for (const std::string& name : path) {
        const zyrutils::State* state = machine ? machine->getState(name) : nullptr;
        if (!state) break;
        known.push_back(name);
        machine = state->getInnerMachine();
    }
    const StatePath rest = machine ? machine->getInitStateNames() : StatePath();
    if (machine && machine->getState(rest.front())) known.insert(known.end(), rest.begin(), rest.end());
    return known;
}

void BaseObject::saveObjectState() {
    // A story may be over, and its task finished for good, while the thing still leaves its old state.
    const StatePath goal = _stateMachine ? _stateMachine->getGoalStateNames() : StatePath();
    // A machine that doesn't run is in no state, and that must not take the place of a saved one.
    if (!goal.empty()) UserData::getInstance()->setObjectState(getObjectName(), goal);
}

void BaseObject::rollbackObjectState() {
    if (!_stateMachine || !_stateMachine->isRunning()) return;
    changeState({}, [this](const Done& end) { _stateMachine->forceToStateNames(_getArchiveState(), end); });
}

}   // namespace bworld
