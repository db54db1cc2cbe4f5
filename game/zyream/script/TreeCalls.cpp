// What scripts start elsewhere, with or without waiting for it: timelines, flights, notifications, other trees, ads and
// sounds.

#include "game/zyream/script/NotifyDevelopmentDelegate.h"
#include "game/zyream/script/VorbelZyrManager.h"
#include "game/zyream/script/ZyrBehaviacTree.h"
#include "game/zyream/script/waiters/AdWaiters.h"
#include "game/zyream/script/waiters/TimelineWaiters.h"
#include "game/zyream/script/waiters/TreeWaiters.h"

#include <algorithm>
#include <cstdlib>
#include <limits>

using namespace engine;
using namespace zyream;

namespace zyr {

namespace {

// The whole number that the text begins with, else 0.
int timelineId(const std::string& text) {
    // strtoll and the clamp both stop at the limits instead of wrapping round: "4294967296" gives
    // 2147483647, where a bare cast would give 0. "12abc" gives 12.
    const long long id = std::strtoll(text.c_str(), nullptr, 10);
    return int(std::clamp<long long>(id, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

// Takes over the reference that the caller's new created. The waiter joins the manager's container
// before it runs. hold keeps it alive through run and lets go at the return, so a waiter that
// needs longer depends on a reference held elsewhere.
void startAsync(AsyncWaiter* waiter, VorbelZyrManager* manager, VorbelErrorInfo& error) {
    const auto hold = RefPtr<AsyncWaiter>::adopt(waiter);
    waiter->addToContainer(manager);
    waiter->run(error);
}

}   // namespace

// --- Timelines ---

void ZyrBehaviacTree::playTimeLine(Text block, Text id) {
    // Nothing is waited for here; the two variants below differ in what follows the timeline, a
    // wait of this block or a callback.
    onTreeStepStart(block);
    _manager->playTimeLine(timelineId(id));
}

void ZyrBehaviacTree::playTimeLineWait(Text block, Text id) {
    onTreeStepStart(block);
    // The waiter gets the animation manager of this tree's own scene; the Subzyr variant differs
    // just in taking the one found by path.
    startWait(block, new PlayTimelineWaiter(timelineId(id), _manager->getZYRAnimationManager()));
}

void ZyrBehaviacTree::playTimeLineWithCallBack(Text block, Text id, Text callback) {
    onTreeStepStart(block);
    VorbelErrorInfo error;
    // The callback's name travels with the waiter, and the block itself goes on without startWait.
    startAsync(new PlayTimeLineAsyncWaiter(_manager, callback, timelineId(id), _manager->getZYRAnimationManager()),
               _manager, error);
}

void ZyrBehaviacTree::playSubzyrTimeLine(Text block, Text path, Text id) {
    // A path can lead nowhere, so this goes through step, which supplies an error to fill;
    // playTimeLine has no path and needs none.
    step(block, [&](VorbelErrorInfo& error) { _manager->playSubzyrTimeLine(path, timelineId(id), error); });
}

void ZyrBehaviacTree::playSubzyrTimeLineWait(Text block, Text path, Text id) {
    onTreeStepStart(block);
    startWait(block, new PlayTimelineWaiter(timelineId(id), _manager->getSubZYRAnimationManager(path)));
}

void ZyrBehaviacTree::playSubzyrTimeLineWithCallBack(Text block, Text path, Text id, Text callback) {
    onTreeStepStart(block);
    VorbelErrorInfo error;
    startAsync(
        new PlayTimeLineAsyncWaiter(_manager, callback, timelineId(id), _manager->getSubZYRAnimationManager(path)),
        _manager, error);
}

void ZyrBehaviacTree::stopTimeLine(Text block) {
    onTreeStepStart(block);
    _manager->stopTimeLine();
}

void ZyrBehaviacTree::stopSubzyrTimeLine(Text block, Text path) {
    onTreeStepStart(block);
    // The call demands an error to write to, but what it writes is dropped: stopping reports
    // nothing to the script's debugger.
    VorbelErrorInfo unreported;
    _manager->stopSubzyrTimeLine(path, unreported);
}

// --- Flights ---

Flight ZyrBehaviacTree::flight(Text file, Text x1Var, Text y1Var, Text x2Var, Text y2Var) {
    // The four arguments are names of variables, not numbers. Start is read before end, and
    // pointOf reads x before y.
    const Vec2 start = pointOf(x1Var, y1Var);
    return {file, start, pointOf(x2Var, y2Var)};
}

void ZyrBehaviacTree::nodeSetAnimAction(Text block, Text key, Text file, Text x1Var, Text y1Var, Text x2Var,
                                        Text y2Var) {
    step(block, [&](VorbelErrorInfo& error) {
        // way is a local of the lambda, so the manager must be done with these references, or have
        // its own copies, when the call returns.
        const Flight way = flight(file, x1Var, y1Var, x2Var, y2Var);
        _manager->nodeSetAnimAction(key, way.file, way.start, way.end, error);
    });
}

void ZyrBehaviacTree::nodeSetAnimActionWithCallBack(Text block, Text key, Text file, Text callback, Text x1Var,
                                                    Text y1Var, Text x2Var, Text y2Var) {
    step(block, [&](VorbelErrorInfo& error) {
        // The variables are read before the node is looked up, so they are read even if the key
        // leads to no node.
        Flight way = flight(file, x1Var, y1Var, x2Var, y2Var);
        // Without a node no waiter is made, and so nothing is left that could run the callback.
        if (Node* node = _manager->getNodeByKey(key, error))
            startAsync(new NodeAnimAsyncWaiter(_manager, callback, node, std::move(way)), _manager, error);
    });
}

void ZyrBehaviacTree::nodeSetAnimWaitAction(Text block, Text key, Text file, Text x1Var, Text y1Var, Text x2Var,
                                            Text y2Var) {
    onTreeStepStart(block);
    // Written without step, because the two ways out differ: with a node the block waits, without
    // one it reports.
    Flight way = flight(file, x1Var, y1Var, x2Var, y2Var);
    VorbelErrorInfo error;
    // Exactly one of startWait and processError is reached. A missing node must not start a wait,
    // since no flight would be there to end it.
    if (Node* node = _manager->getNodeByKey(key, error))
        return startWait(block, new NodeAnimWaiter(node, std::move(way)));
    processError(block, error);
}

// --- Notifications ---

void ZyrBehaviacTree::notify(Text block, bool isWait, Text nameVar, const std::string* paramVar, const std::string* key,
                             const std::string* path) {
    // The common body of the eight notifyDevelopment calls below. A null paramVar means an empty
    // parameter, a null key means no node, and a null path means that the key belongs to this
    // tree's own scene. A path without a key has no effect.
    onTreeStepStart(block);
    const std::string name = getLocalTreeString(nameVar), param = paramVar ? getLocalTreeString(*paramVar) : "";
    VorbelErrorInfo error;
    // A node that isn't found doesn't stop the notification: the waiter is still made, with a null
    // node, and the error goes along to startWait.
    Node* node = key ? findNode(path, *key, error) : nullptr;
    // Both kinds take this way, also the one that doesn't wait: isWait is handed to the waiter,
    // which has to tell them apart.
    startWait(block, new NotifyDevelopmentWaiter(name, param, isWait, node), error);
}

void ZyrBehaviacTree::notifyDevelopment(Text block, Text nameVar) {
    notify(block, false, nameVar);
}

void ZyrBehaviacTree::notifyDevelopmentWait(Text block, Text nameVar) {
    notify(block, true, nameVar);
}

void ZyrBehaviacTree::notifyDevelopmentWithParam(Text block, Text nameVar, Text paramVar) {
    // The address of an argument is enough, as notify reads the variable's value before it makes
    // the waiter.
    notify(block, false, nameVar, &paramVar);
}

void ZyrBehaviacTree::notifyDevelopmentWithParamWait(Text block, Text nameVar, Text paramVar) {
    notify(block, true, nameVar, &paramVar);
}

void ZyrBehaviacTree::notifyDevelopmentWithParamAndNode(Text block, Text nameVar, Text paramVar, Text key) {
    notify(block, false, nameVar, &paramVar, &key);
}

void ZyrBehaviacTree::notifyDevelopmentWithParamAndNodeWait(Text block, Text nameVar, Text paramVar, Text key) {
    notify(block, true, nameVar, &paramVar, &key);
}

void ZyrBehaviacTree::notifyDevelopmentWithParamAndSubzyrNode(Text block, Text nameVar, Text paramVar, Text path,
                                                              Text key) {
    notify(block, false, nameVar, &paramVar, &key, &path);
}

void ZyrBehaviacTree::notifyDevelopmentWithParamAndSubzyrNodeWait(Text block, Text nameVar, Text paramVar, Text path,
                                                                  Text key) {
    notify(block, true, nameVar, &paramVar, &key, &path);
}

// --- Other trees and messages ---

TreeStart ZyrBehaviacTree::startOf(Text tree) const {
    // The one place where a tree's name is joined with _nextBools and _nextTexts, so that
    // customFunc, zyrCustomFunc and startLoop all pass the same values on. It is const and clears
    // neither.
    return {tree, _nextBools, _nextTexts};
}

void ZyrBehaviacTree::customFunc(Text block, Text tree) {
    onTreeStepStart(block);
    // The other tree runs against the same manager, so it works on the same scene as this one.
    startWait(block, new SubTreeWaiter(startOf(tree), _manager));
}

void ZyrBehaviacTree::zyrCustomFunc(Text block, Text path, Text tree) {
    onTreeStepStart(block);
    VorbelErrorInfo error;
    VorbelZyrManager* scene = _manager->getVorbelZyrManagerByPath(path, error);
    // The tree comes from this script but runs against the scene at the path. The waiter is made
    // whatever the lookup gave, and startWait receives the error with it.
    startWait(block, new SubTreeWaiter(startOf(tree), scene), error);
}

void ZyrBehaviacTree::startLoop(Text tree) {
    // A loop has no block name of its own: the tree's name stands in for it, both for the step and
    // for the wait.
    onTreeStepStart(tree);
    startWait(tree, new LoopWaiter(startOf(tree)));
}

float ZyrBehaviacTree::getLoopTimes() {
    // Outside a loop there is no waiter to ask, and the answer is 0. The count becomes a float
    // like the other numbers that scripts get.
    return _loopWaiter ? float(_loopWaiter->getLoopTimes()) : 0;
}

void ZyrBehaviacTree::onLoopEnd() {
    // Outside a loop this does nothing and reports nothing.
    if (_loopWaiter) _loopWaiter->onLoopEnd();
}

void ZyrBehaviacTree::messageSend(Text block, Text key, Text valueVar) {
    onTreeStepStart(block);
    // The key is used as it stands, while the value is looked up in the variable named by
    // valueVar.
    _manager->messageSend(key, getLocalTreeString(valueVar));
}

// --- Ads and sounds ---

void ZyrBehaviacTree::showInterstitialAds(Text block, Text page) {
    onTreeStepStart(block);
    // The page is passed as it stands, not as the name of a variable.
    startWait(block, new InterstitialAdWaiter(page));
}

void ZyrBehaviacTree::showRewardVideoAds(Text block, Text page) {
    onTreeStepStart(block);
    startWait(block, new RewardedAdWaiter(page));
}

bool ZyrBehaviacTree::rewardVideoIsLoad(Text page) {
    // A plain question: it starts no step and waits for nothing.
    return _manager->rewardVideoIsLoad(page);
}

void ZyrBehaviacTree::playWiseSound(Text block, Text bankVar, Text eventVar) {
    step(block, [&](VorbelErrorInfo& error) {
        // The bank is read in a statement of its own, because C++ doesn't fix the order in which
        // the arguments of a call are evaluated.
        const std::string bank = getLocalTreeString(bankVar);
        _manager->playWiseSound(bank, getLocalTreeString(eventVar), error);
    });
}

}   // namespace zyr
