/*
 * Turns triggers into runs of behaviac trees and steps those runs from a timer on the scene's root
 * node. A click, a message or a function call is looked up in `_treeMap`; the tree found there
 * goes into `_newTrees` and does its first steps inside the call. The next update moves it to
 * `_runningTrees`, and later updates step it. A tree that ends only leaves its name in
 * `_endedTrees`; the update destroys it once all stepping is done.
 */
#include "game/zyream/script/VorbelZyrManager.h"

#include "engine/base/Log.h"
#include "engine/controls/Control.h"
#include "game/zyream/script/ZyrBehaviacTree.h"
#include "game/zyream/script/waiters/TreeWaiters.h"
#include "kits/behaviac/Workspace.h"

using namespace engine;

namespace zyream {

namespace {

constexpr Event<Dict> kMessageEvent{"__vsm_vorbelZyrManager__event__sys"};
constexpr char kUpdateTimer[] = "__vsm_vorbelSceneManger__sys";
constexpr float kUpdateInterval = 0.016f;
constexpr int kMostStartsPerFrame = 10000;
constexpr int kLoopPassesPerUpdate = 1000;

}   // namespace

VorbelZyrManager::VorbelZyrManager() = default;

VorbelZyrManager::~VorbelZyrManager() {
    if (_root) {
        _root->cancel(updateTimer());
        events().remove(_msgListener);
    }
    // Both maps are needed: a tree started since the last update is still only in `_newTrees`.
    for (const Trees* trees : {&_runningTrees, &_newTrees})
        for (const auto& [name, tree] : *trees) tree->end();
}

// --- Filled by the reader ---

bool VorbelZyrManager::onAssignZYRVorbelZyrManagerVorbelName(Ref*, const std::string&, const std::string& key,
                                                             Node* node) {
    if (auto* control = dynamic_cast<Control*>(node)) {
        // True only for a serial not seen before. A control named twice takes the new key but
        // keeps a single target, or one tap would start its tree twice.
        const bool isNew = _buttons.insert_or_assign(control->getSerial(), key).second;
        if (isNew) control->addTarget(this, &VorbelZyrManager::onButtonClick, Control::upInside);
    }
    _namedNodes[key] = node;
    return false;
}

bool VorbelZyrManager::onAssignZYRVorbelZyrManagerVorbelPath(Ref*, const std::string& path, VorbelZyrManager* manager) {
    _subManagers.set(path, manager);
    return true;
}

void VorbelZyrManager::parseTreeMapAndStartUpdate() {
    // Embedded roots share the map with named nodes, so a path such as "outer::inner" is found
    // like a key.
    for (const auto& [path, manager] : _subManagers) _namedNodes[path] = manager->getRootNode();
    if (!_root) return;
    startUpdates();
    // Held weakly here and in the timer, so that neither keeps the manager alive.
    const auto receive = [self = WeakPtr<VorbelZyrManager>(this)](const Dict& message) {
        if (self) self->runBehaviacWithMsg(message);
    };
    _msgListener = events().listen(kMessageEvent, receive, _root.get());
}

// Two managers share their root node when a file's root is itself an embedded file.
std::string VorbelZyrManager::updateTimer() const {
    // The serial keeps the names apart. With one name for both, the second manager would find the
    // timer set and get no updates, and the end of one would cancel the other's.
    return kUpdateTimer + std::to_string(getSerial());
}

bool VorbelZyrManager::countStart() {
    const uint32_t now = scheduler().getFrame();
    // Stores the current frame and compares the former one, so the count restarts with the first
    // start of a new frame. Start 10000 still passes, 10001 is refused.
    if (std::exchange(_frameOfStarts, now) != now) _starts = 0;
    return ++_starts <= kMostStartsPerFrame;
}

void VorbelZyrManager::startUpdates() {
    // Called for each new tree, so a timer that is already set must be left alone.
    if (!_root || _root->isSet(updateTimer())) return;
    _root->every(updateTimer(), kUpdateInterval, [self = WeakPtr<VorbelZyrManager>(this)](float seconds) {
        if (self) self->update(seconds);
    });
}

void VorbelZyrManager::messageSend(const std::string& key, const std::string& value) {
    events().send(kMessageEvent, Dict{{"messageKey", key}, {"messageValue", value}});
}

// --- Triggers ---

const std::string* VorbelZyrManager::findTree(const std::string& type, const std::string& trigger) const {
    // The answer points into `_treeMap` and holds until that map is changed.
    const auto trees = _treeMap.find(type);
    if (trees == _treeMap.end()) return nullptr;
    const auto found = trees->second.find(trigger);
    return found == trees->second.end() ? nullptr : &found->second;
}

void VorbelZyrManager::onButtonClick(Ref* sender, uint32_t) {
    const auto button = sender ? _buttons.find(sender->getSerial()) : _buttons.end();
    if (button == _buttons.end()) return;
    const RefPtr<VorbelZyrManager> hold(this);
    const std::string key = button->second;
    const Owners owners = _owners;   // the first tree may close the scene
    runBehaviacWithButtonClick(key);
    // With the path "outer" and the key "ok", the owner looks for "outer::ok". The entry with the
    // empty path looks for "::ok", after "ok" itself was tried above.
    for (const auto& [path, owner] : owners)
        if (owner) owner->runBehaviacWithButtonClick(path + "::" + key);
}

void VorbelZyrManager::runBehaviacWithButtonClick(const std::string& key) {
    if (const std::string* file = findTree("btn", key)) runBehaviacTree(*file);
}

void VorbelZyrManager::runBehaviacWithMsg(const Dict& data) {
    const Value message(data);
    // The tree reads the value with getFunStringVar, under the name given here.
    if (const std::string* file = findTree("msg", message["messageKey"].toText()))
        runBehaviacTree(*file, {}, {{"消息参数", message["messageValue"].toText()}});
}

std::string VorbelZyrManager::runBehaviacWhitFunName(const std::string& function, const BoolParameters& bools,
                                                     const TextParameters& texts) {
    const std::string* file = findTree("func", function);
    return file ? runBehaviacTree(*file, bools, texts) : "";
}

// --- Trees ---

zyr::ZyrBehaviacTree* VorbelZyrManager::createBehaviacTree(const std::string& file, const BoolParameters& bools,
                                                           const TextParameters& texts) {
    // The depth is asked first, so a start refused for its nesting doesn't use up one of the
    // frame's starts.
    if (zyr::ZyrBehaviacTree::isNestedWithoutEnd() || !countStart()) {
        log("%s.xml: not started, for trees start each other without end", file.c_str());
        return nullptr;
    }
    // The number keeps several runs of one file apart, such as "a::7" and "a::8". It is used up
    // even if the file can't be loaded.
    const std::string name = file + "::" + std::to_string(getTreeIndex());
    behaviac::Workspace::get().setFiles("", 1);
    auto* tree = behaviac::Agent::Create<zyr::ZyrBehaviacTree>();
    if (!tree->btload(file)) {
        // Not in any map yet, so nobody else would destroy it.
        tree->destroy_();
        return nullptr;
    }
    tree->btsetcurrent(file);
    tree->prepare(this, name, bools, texts, _debugDelegate);
    // Must come before the first step: a tree may end within it, and its name has to be found by
    // the next update.
    addBehaviacTree(tree, name);
    startUpdates();   // a file without scripts runs those that others start in it
    return tree;
}

std::string VorbelZyrManager::runBehaviacTree(const std::string& file, const BoolParameters& bools,
                                              const TextParameters& texts) {
    const RefPtr<VorbelZyrManager> hold(this);
    zyr::ZyrBehaviacTree* tree = createBehaviacTree(file, bools, texts);
    if (!tree) return "";
    const std::string name = tree->getTreeName();
    tree->runBehaviacTree();
    return name;
}

void VorbelZyrManager::removeBehaviacTree(const std::string& name) {
    const auto found = _runningTrees.find(name);
    if (found == _runningTrees.end()) return;
    zyr::ZyrBehaviacTree* tree = found->second;
    _runningTrees.erase(found);
    tree->end();
}

void VorbelZyrManager::updateTreeWithName(const std::string& name) {
    // A run still in `_newTrees` isn't found here; it waits for its regular update.
    const auto found = _runningTrees.find(name);
    if (found != _runningTrees.end()) found->second->updateBySubTree();
}

void VorbelZyrManager::update(float) {
    const RefPtr<VorbelZyrManager> hold(this);
    // Reset before any step, as the trees and the halted loops below draw on the same passes.
    _loopPasses = 0;

    // A step may remove any tree; a destroyed one stays in memory until the next frame.
    std::vector<zyr::ZyrBehaviacTree*> trees = std::move(_updatedTrees);
    trees.clear();
    // Walks a copy, as steps may change the map. A tree removed on the way is no longer running,
    // and its update returns at once.
    for (const auto& [name, tree] : _runningTrees) trees.push_back(tree);
    for (zyr::ZyrBehaviacTree* tree : trees) tree->update();
    _updatedTrees = std::move(trees);
    // The list is emptied before the loops go on. One that runs out of passes again lands in the
    // fresh list and waits for the next update.
    for (const auto& loop : std::exchange(_haltedLoops, RefVector<LoopWaiter>())) loop->goOn();

    // Merged before the ended ones are removed, since removeBehaviacTree looks only in
    // `_runningTrees`. A tree that ended in its first steps would otherwise lose its entry in
    // `_endedTrees` and stay.
    _runningTrees.merge(_newTrees);
    for (const std::string& name : std::exchange(_endedTrees, {})) removeBehaviacTree(name);
}

bool VorbelZyrManager::takeLoopPass(LoopWaiter* loop) {
    // Pass 1000 is still granted; the next request halts its loop.
    if (_loopPasses == kLoopPassesPerUpdate) {
        _haltedLoops.push(loop);
        return false;
    }
    ++_loopPasses;
    return true;
}

}   // namespace zyream
