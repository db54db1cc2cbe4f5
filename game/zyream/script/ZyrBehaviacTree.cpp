/*
 * Carries one run of a tree from its first step to its end, together with the single thing it
 * waits for. After prepare, runBehaviacTree does the first steps and update repeats btexec until
 * the status is no longer running; the run then drops its wait and tells the debugger, the manager
 * and the delegates. startWait puts a waiter into `_waiter`, and the state queries read it through
 * getWaitableState. Once a query has asked, updateBySubTree may continue the run between regular
 * updates.
 */
#include "game/zyream/script/ZyrBehaviacTree.h"

#include "engine/base/Json.h"
#include "engine/schedule/Scheduler.h"
#include "game/zyream/script/VorbelZyrManager.h"
#include "game/zyream/script/waiters/AdWaiters.h"
#include "game/zyream/script/waiters/TreeWaiters.h"

using namespace engine;
using zyream::VorbelZyrManager;
using zyream::WaitableStateBase;

namespace zyr {

namespace {

constexpr int kDeepestNesting = 100;
// One count for the trees of all managers, so a chain that passes from scene to scene is limited
// too.
int nesting = 0;   // updates that are under way inside each other

template <class Map>
typename Map::mapped_type find(const Map& variables, const std::string& name, const char* kind,
                               VorbelErrorInfo& error) {
    const auto found = variables.find(name);
    if (found != variables.end()) return found->second;
    // For the kind "Bool函数参数" and the name "a" the text is "Bool函数参数[a]没有被储存". The caller gets 0,
    // false or "" and goes on.
    error = {1, kind + ("[" + name) + "]没有被储存"};
    return {};
}

}   // namespace

ZyrBehaviacTree::~ZyrBehaviacTree() {
    // A waiter may outlive the tree and points to it without a reference, so the link has to be
    // cut here.
    setWaitableStateBase(nullptr);
}

const behaviac::ClassLayer& ZyrBehaviacTree::GetHierarchyInfo() const {
    static const behaviac::ClassLayer layer{"zyr::ZyrBehaviacTree", &Agent::GetHierarchyInfo()};
    return layer;
}

void ZyrBehaviacTree::prepare(VorbelZyrManager* manager, Text name, const std::map<std::string, bool>& bools,
                              const std::map<std::string, std::string>& texts, VorbelTreeDebugDelegate* debugDelegate) {
    _manager = manager;
    _treeName = name;
    // Copied, as the caller's maps may be temporaries while the run can last for many updates.
    _bools = bools;
    _texts = texts;
    _debugDelegate = debugDelegate;
}

void ZyrBehaviacTree::runBehaviacTree() {
    if (_debugDelegate) _debugDelegate->onTreeRunStart(_treeName);
    _isRunning = true;
    update();
}

void ZyrBehaviacTree::update() {
    // Covers trees that have ended or were removed earlier in the same round of updates.
    if (!_isRunning) return;
    const RefPtr<VorbelZyrManager> manager(_manager.get());   // a step may close the scene
    // A step may start another tree, whose first update then runs inside this one.
    ++nesting;
    const Status status = btexec();
    --nesting;
    if (status == behaviac::BT_RUNNING) return;

    _isRunning = false;
    // From here on a late end of the wait finds no tree to wake.
    setWaitableStateBase(nullptr);
    if (_debugDelegate) _debugDelegate->onTreeRunEnd(_treeName, status, {});
    // The manager only notes the name, so this tree still exists for the delegates below.
    manager->onTreeRunEnd(_treeName);
    // Goes by index and asks for the size each time, because a delegate may add others while it is
    // told.
    for (size_t i = 0; i < _delegates.size(); ++i)
        if (const RefPtr<ZyrBehaviacTreeDelegate> delegate = _delegates[i].get())
            delegate->onTreeRunningEnd(this, status, _treeName);
}

void ZyrBehaviacTree::end() {
    // A run cut short here is reported neither to the debugger nor to the delegates.
    _isRunning = false;
    setWaitableStateBase(nullptr);
    destroy_();
}

bool ZyrBehaviacTree::isNestedWithoutEnd() {
    // In a chain of trees that start each other, the hundredth still runs, but its own start of
    // another is refused.
    return nesting >= kDeepestNesting;
}

void ZyrBehaviacTree::updateBySubTree() {
    // Before the first query the tree hasn't come to its wait; it will read the result when it
    // gets there.
    if (_isWaitPolled) update();
}

void ZyrBehaviacTree::setLoopWaiter(zyream::LoopWaiter* loop) {
    _loopWaiter = loop;
}

void ZyrBehaviacTree::addZyrBehaviacTreeDelegate(ZyrBehaviacTreeDelegate* delegate) {
    _delegates.emplace_back(delegate);
}

void ZyrBehaviacTree::removeZyrBehaviacTreeDelegate(ZyrBehaviacTreeDelegate* delegate) {
    for (auto& known : _delegates) {
        // Removes one entry per call, so a delegate added twice has to be removed twice.
        if (known.get() != delegate) continue;
        known = nullptr;   // its place stays: the list may be walked at the moment
        return;
    }
}

// --- Waiting ---

void ZyrBehaviacTree::setWaitableStateBase(RefPtr<WaitableStateBase> waiter) {
    // Cut before the new link is made, so that setting the same waiter again leaves it linked.
    if (_waiter) _waiter->setFatherTree(nullptr);
    if (waiter) waiter->setFatherTree(this);
    _waiter = std::move(waiter);
}

void ZyrBehaviacTree::startWait(Text block, WaitableStateBase* waiter, VorbelErrorInfo error) {
    // Keeps the waiter through its own run, even if `_waiter` is replaced meanwhile.
    const auto hold = RefPtr<WaitableStateBase>::adopt(waiter);
    _isWaitPolled = false;   // what ends inside its own start doesn't wake the tree
    setWaitableStateBase(hold);
    hold->run(error);
    processError(block, error);
}

ZyrBehaviacTree::Status ZyrBehaviacTree::getWaitableState() {
    _isWaitPolled = true;
    // No waiter counts as success. A success drops the waiter, so asking again gives success; a
    // failed one is kept and goes on answering failure.
    const Status state = _waiter ? _waiter->getRunningState() : behaviac::BT_SUCCESS;
    if (state == behaviac::BT_SUCCESS) setWaitableStateBase(nullptr);
    return state;
}

ZyrBehaviacTree::Status ZyrBehaviacTree::getTreeState() {
    onTreeStepStart("");
    return getWaitableState();
}

ZyrBehaviacTree::Status ZyrBehaviacTree::getTimeLineState(Text) {
    onTreeStepStart("");
    return getWaitableState();
}

// A video may report its end before its reward, so this query leaves the tree to its next regular step.
ZyrBehaviacTree::Status ZyrBehaviacTree::getRewardVideoAdsState(Text) {
    const bool isPolled = _isWaitPolled;
    // Kept here because getWaitableState drops the waiter on success, before the reward can be
    // read.
    const RefPtr<WaitableStateBase> waiter = _waiter;
    const Status state = getWaitableState();
    // Put back, so that this query alone doesn't allow an early wake.
    _isWaitPolled = isPolled;
    if (waiter && state == behaviac::BT_SUCCESS) {
        const auto* video = dynamic_cast<zyream::RewardedAdWaiter*>(waiter.get());
        // Set only when a wait has just succeeded; while it runs or after a failure the former
        // value stays.
        videoIsSuccess = video && video->isRewarded();
    }
    return state;
}

// --- Reports ---

void ZyrBehaviacTree::onTreeStepStart(Text block) {
    if (_debugDelegate) _debugDelegate->onTreeStep(_treeName, block);
}

void ZyrBehaviacTree::processError(Text block, const VorbelErrorInfo& error) {
    // An error type of 0 means that the step went well.
    if (!_debugDelegate || !error.errorType) return;
    _debugDelegate->onTreeError(Json(Json::Object{{"treeName", _treeName},
                                                  {"blockId", block},
                                                  {"errorType", error.errorType},
                                                  {"errorDes", error.errorDes}})
                                    .write());
}

// --- Variables of this run ---

float ZyrBehaviacTree::getLocalTreeFloat(Text name) {
    return ask([&](VorbelErrorInfo& error) { return find(_localFloats, name, "数字临时变量", error); });
}

std::string ZyrBehaviacTree::getLocalTreeString(Text name) {
    return ask([&](VorbelErrorInfo& error) { return find(_localTexts, name, "字符串临时变量", error); });
}

bool ZyrBehaviacTree::getFunBoolVar(Text name) {
    // Reads what the run was started with, not what addFunLocalBoolToMap collects for the next
    // trees.
    return ask([&](VorbelErrorInfo& error) { return find(_bools, name, "Bool函数参数", error); });
}

std::string ZyrBehaviacTree::getFunStringVar(Text name) {
    return ask([&](VorbelErrorInfo& error) { return find(_texts, name, "字符串函数参数", error); });
}

void ZyrBehaviacTree::clearFunLocalMap() {
    // Only the parameters meant for further trees go; this run keeps its own.
    _nextBools.clear();
    _nextTexts.clear();
}

}   // namespace zyr
