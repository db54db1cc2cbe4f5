#include "game/zyream/timeline/ZYRAnimationManager.h"

#include "engine/actions/act.h"
#include "engine/base/Log.h"
#include "game/zyream/reader/SceneFrames.h"
#include "game/zyream/timeline/AnimatedProperties.h"
#include "game/zyream/timeline/Channels.h"
#include "game/zyream/timeline/KeyframeEasing.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace zyream {

namespace {
constexpr int kTrackTag = 101;   // of the nodes' tracks, so that their speed can change while they run
constexpr int kRootTag = 102;    // of all that a file runs on its own root, which the file around it may move, too

// An embedded file goes on while the one around it begins anew or stops, and the other way round.
void haltOwn(Node* node, bool isRoot) {
    const int own = isRoot ? kRootTag : kTrackTag, other = isRoot ? kTrackTag : kRootTag;
    if (!node->actionTagged(other)) return node->haltAll();
    node->haltTagged(own);
    node->haltTagged(-1);   // ways of a tween
}
}   // namespace

ZYRAnimationManager::~ZYRAnimationManager() {
    if (Node* root = _root) root->haltAll();
}

ZYRAnimationManager* ZYRAnimationManager::fromNode(const Node* node) {
    return node ? dynamic_cast<ZYRAnimationManager*>(node->getUserObject()) : nullptr;
}

// --- Playing ---

void ZYRAnimationManager::runAnimationsForSequenceIdTweenDuration(int id, float tween, Completed completed,
                                                                  ZYRAnimationManagerDelegate* listener) {
    const RefPtr<ZYRAnimationManager> held = this;
    const RefPtr<ZYRSequence> sequence = getSequence(id);
    if (!sequence) return refuse(id, tween, completed, listener);
    const Run before = std::exchange(_run, {sequence, std::move(completed), listener});
    const uint32_t number = ++_runNumber;
    haltRootActions();
    tellStopped(before);
    if (number != _runNumber) return;

    resetAllChildrenAnimation(id, tween, true);
    if (number == _runNumber) startRootActions(*sequence, tween);
}

void ZYRAnimationManager::runAnimationsForSequenceNamedTweenDuration(const std::string& name, float tween,
                                                                     Completed completed) {
    const int id = getSequenceId(name);
    if (id != -1) runAnimationsForSequenceIdTweenDuration(id, tween, std::move(completed), nullptr);
}

void ZYRAnimationManager::runAnimations(const std::string& name, float tween) {
    runAnimationsForSequenceNamedTweenDuration(name, tween, nullptr);
}

void ZYRAnimationManager::runAnimations(int id, float tween) {
    runAnimationsForSequenceIdTweenDuration(id, tween, nullptr, nullptr);
}

void ZYRAnimationManager::runAnimationsWithTag(int id, int tag) {
    _previousTag = std::exchange(_currentTag, tag);
    runAnimations(id, 0);
}

void ZYRAnimationManager::runAnimationsWithListen(int id, ZYRAnimationManagerDelegate* listener) {
    runAnimationsForSequenceIdTweenDuration(id, 0, nullptr, listener);
}

void ZYRAnimationManager::prepareSequence(const std::string& name) {
    const ZYRSequence* sequence = getSequence(getSequenceId(name));
    if (!sequence) return;
    rootActionsFor(*sequence, 0);
    for (auto& [serial, entry] : _nodes) {
        const auto tracks = entry.sequences.find(sequence->getSequenceId());
        if (tracks == entry.sequences.end()) continue;
        for (const auto& [property, track] : tracks->second)
            actionFor(entry, *track, placeOf(entry, entry.node, property), 0);
    }
}

void ZYRAnimationManager::stopAllNodeAction() {
    const RefPtr<ZYRAnimationManager> held = this;
    _previousTag = _currentTag;
    const Run before = std::exchange(_run, {});
    ++_runNumber;
    haltRootActions();
    for (const auto& [serial, entry] : _nodes)
        if (Node* node = entry.node) haltOwn(node, node == _root);
    tellStopped(before);
}

void ZYRAnimationManager::refreshStatusOnFirstFream(int id, float tween) {
    const RefPtr<ZYRAnimationManager> held = this;
    const Run before = std::exchange(_run, {});
    const uint32_t number = ++_runNumber;
    haltRootActions();
    tellStopped(before);
    if (number == _runNumber) resetAllChildrenAnimation(id, tween, false);
}

void ZYRAnimationManager::updateSpeed(float factor) {
    _animationSpeed = factor;
    if (Node* root = _root) updateSpeed(factor, root);
}

void ZYRAnimationManager::updateSpeed(float factor, Node* node) {
    for (const int tag : {kTrackTag, kRootTag})
        for (Action* action : node->actionsTagged(tag))
            if (auto* track = dynamic_cast<SpeedAction*>(action)) track->setSpeed(factor);
    for (const auto& child : node->getChildren()) updateSpeed(factor, child);
}

FiniteAction* ZYRAnimationManager::getNodeAniByName(const std::string& name, Node* node, Vec2 offset) {
    const Animated& entry = find(node);
    const auto tracks = entry.sequences.find(getSequenceId(name));
    if (tracks == entry.sequences.end()) return nullptr;

    std::vector<FiniteAction*> all;
    for (const auto& [property, track] : tracks->second) {
        const AnimatedProperty* known = findAnimatedProperty(property);
        const auto& keyframes = track->getKeyframes();
        if (!known || keyframes.size() < 2) continue;
        const PropertyPlace place = placeOf(entry, node, property);
        std::vector<FiniteAction*> steps{act::delay(keyframes.front()->getTime())};
        for (size_t i = 1; i < keyframes.size(); ++i) {
            const ZYRKeyframe &from = *keyframes[i - 1], &to = *keyframes[i];
            const float seconds = secondsBetween(from, to);
            FiniteAction* way = property == "position" ? act::moveTo(seconds, pointOf(to.getValue(), place) + offset)
                                                       : known->way(seconds, &from, to, place);
            steps.push_back(getEaseAction(way, from.getEasingType(), from.getEasingOpt()));
        }
        all.push_back(act::sequence(steps));
    }
    return all.empty() ? nullptr : act::spawn(all);
}

// --- A run: its beginning, its end, and who is told ---

void ZYRAnimationManager::startRootActions(const ZYRSequence& sequence, float tween) {
    const RefPtr<Node> root = _root.get();
    if (!root) return;
    _rootActions = rootActionsFor(sequence, tween);
    for (const auto& action : _rootActions.all)
        if (action) root->run(action);
}

const ZYRAnimationManager::RootActions& ZYRAnimationManager::rootActionsFor(const ZYRSequence& sequence, float tween) {
    const auto kept = _rootActionsById.find(sequence.getSequenceId());
    if (kept != _rootActionsById.end() && kept->second.tween == tween) return kept->second;

    const auto end = [weak = WeakPtr<ZYRAnimationManager>(this)] {
        if (const RefPtr<ZYRAnimationManager> manager = weak.get()) manager->complete();
    };
    RootActions made{.tween = tween};
    made.all = {actionForCallbackChannel(sequence.getCallbackChannel(), _root, _owner),
                actionForSoundChannel(sequence.getSoundChannel()), actionForWiseChannel(sequence.getWiseChannel()),
                act::sequence(act::delay(sequence.getDuration() + tween), act::call(end))};
    for (const auto& action : made.all)
        if (action) action->setTag(kRootTag);
    return _rootActionsById[sequence.getSequenceId()] = std::move(made);
}

void ZYRAnimationManager::refuse(int id, float tween, const Completed& completed, Listener listener) {
    log("\"%s\" has no sequence %d", _fileName.c_str(), id);
    refreshStatusOnFirstFream(id, tween);
    if (completed) completed(RefPtr<Node>(_root.get()), AnimationCompleteType::stopped);
    listener.tell([&](auto& listener) { listener.stopAnimationSequenceNamed("", id, _previousTag); });
}

void ZYRAnimationManager::haltRootActions() {
    const RootActions actions = std::exchange(_rootActions, {});
    if (Node* root = _root)
        for (const auto& action : actions.all) root->halt(action);
}

// Only ever for the present run: whatever stops or replaces a run takes its end off the root first.
void ZYRAnimationManager::complete() {
    const RefPtr<Node> root = _root.get();
    Run run = std::exchange(_run, {});
    const uint32_t number = ++_runNumber;
    const RefPtr<ZYRSequence>& sequence = run.sequence;
    const int id = sequence->getSequenceId(), next = sequence->getChainedSequenceId(), tag = _currentTag;
    _lastCompletedName = sequence->getName();

    if (run.completed) run.completed(root, next == -1 ? AnimationCompleteType::ended : AnimationCompleteType::chained);
    const auto tellEnd = [&](ZYRAnimationManagerDelegate& delegate) {
        if (next != -1) delegate.completedAnimationAndPlayNextSequenceNamed(sequence->getName(), id, tag);
        delegate.completedAnimationSequenceNamed(sequence->getName(), id, tag);
    };
    tellDelegate(tellEnd);
    run.listener.tell(tellEnd);
    if (next != -1 && number == _runNumber)
        runAnimationsForSequenceIdTweenDuration(next, 0, std::move(run.completed), nullptr);
}

void ZYRAnimationManager::tellStopped(const Run& run) {
    if (!run.sequence) return;
    const int tag = _previousTag;
    if (run.completed) run.completed(RefPtr<Node>(_root.get()), AnimationCompleteType::stopped);
    const auto tellStop = [&](ZYRAnimationManagerDelegate& delegate) {
        delegate.stopAnimationSequenceNamed(run.sequence->getName(), run.sequence->getSequenceId(), tag);
    };
    tellDelegate(tellStop);
    run.listener.tell(tellStop);
}

template <class Tell> void ZYRAnimationManager::tellDelegate(Tell tell) {
    const RefPtr<Node> root = _root.get();
    const RefPtr<Ref> held = _delegateHold;
    auto* delegate = dynamic_cast<ZYRAnimationManagerDelegate*>(root.get());
    if (!delegate) delegate = _delegate;
    if (delegate) tell(*delegate);
}

void ZYRAnimationManager::setDelegate(ZYRAnimationManagerDelegate* delegate) {
    _delegate = delegate;
    _delegateHold = dynamic_cast<Ref*>(delegate);
}

// --- The nodes ---

// What a setter tells others may end in another run; that one has the nodes then.
void ZYRAnimationManager::resetAllChildrenAnimation(int id, float tween, bool runTracks) {
    const uint32_t number = _runNumber;
    for (auto& [serial, entry] : _nodes) {
        if (const RefPtr<Node> node = entry.node.get()) resetNode(entry, node, id, tween, runTracks);
        if (number != _runNumber) return;
    }
}

void ZYRAnimationManager::resetNode(Animated& entry, Node* node, int id, float tween, bool runTracks) {
    haltOwn(node, node == _root);
    static const NodeTracks none;
    const auto found = entry.sequences.find(id);
    const NodeTracks& tracks = found == entry.sequences.end() ? none : found->second;

    const uint32_t number = _runNumber;
    for (const auto& [property, track] : tracks) {
        const PropertyPlace place = placeOf(entry, node, property);
        const ZYRKeyframe* first = track->getKeyframes().empty() ? nullptr : track->getKeyframes().front();
        setAnimatedProperty(property, place, first ? first->getValue() : place.rest,
                            first ? first->getObject() : entry.objects.find(property), tween);
        if (number != _runNumber) return;
        if (SpeedAction* action = runTracks ? actionFor(entry, *track, place, tween) : nullptr) node->run(action);
    }
    const auto rest = [&](const std::string& property, const Value& value, Ref* object) {
        if (number == _runNumber && !tracks.contains(property))
            setAnimatedProperty(property, placeOf(entry, node, property), value, object, tween);
    };
    for (const auto& [property, value] : entry.rest) rest(property, value, nullptr);
    for (const auto& [property, object] : entry.objects) rest(property, {}, object);
}

SpeedAction* ZYRAnimationManager::actionFor(Animated& entry, const ZYRSequenceProperty& track,
                                            const PropertyPlace& place, float tween) {
    const AnimatedProperty* property = findAnimatedProperty(track.getName());
    if (!property || !property->hasSteps(track)) return nullptr;
    TrackAction& kept = entry.actions[&track];
    if (!kept.action || kept.tween != tween || kept.container != place.container) {
        kept = {act::speed(property->stepsOf(track, place, tween), 1), tween, place.container};
        kept.action->setTag(place.node == _root ? kRootTag : kTrackTag);
    }
    kept.action->setSpeed(_animationSpeed);
    return kept.action;
}

void ZYRAnimationManager::setAnimatedProperty(const std::string& name, const PropertyPlace& place, const Value& value,
                                              Ref* object, float tween) {
    const AnimatedProperty* property = findAnimatedProperty(name);
    if (!property) return log("unsupported property name is %s", name.c_str());
    if (tween <= 0) return property->set(*place.node, value, object, place);
    const auto keyframe = RefPtr<ZYRKeyframe>::adopt(new ZYRKeyframe);
    keyframe->setValue(value);
    keyframe->setObject(object);
    place.node->run(property->way(tween, nullptr, *keyframe, place));
}

PropertyPlace ZYRAnimationManager::placeOf(const Animated& entry, Node* node, std::string_view property) const {
    static const Value none;
    const auto rest = entry.rest.find(property);
    return {node, rest == entry.rest.end() ? none : rest->second, getContainerSize(node ? node->getParent() : nullptr)};
}

// --- Asking ---

int ZYRAnimationManager::getSequenceId(const std::string& name) const {
    for (const auto& sequence : _sequences)
        if (sequence->getName() == name) return sequence->getSequenceId();
    return -1;
}

ZYRSequence* ZYRAnimationManager::getSequence(int id) const {
    for (const auto& sequence : _sequences)
        if (sequence->getSequenceId() == id) return sequence;
    return nullptr;
}

float ZYRAnimationManager::getSequenceDuration(const std::string& name) const {
    for (const auto& sequence : _sequences)
        if (sequence->getName() == name) return sequence->getDuration();
    return 0;
}

std::string ZYRAnimationManager::getRunningSequenceName() const {
    return _run.sequence ? _run.sequence->getName() : "";
}

Size ZYRAnimationManager::getContainerSize(const Node* node) const {
    return node ? node->getContentSize() : _rootContainerSize;
}

// --- Filled by the reader ---

ZYRAnimationManager::Animated& ZYRAnimationManager::entryOf(Node* node) {
    Animated& entry = _nodes[node->getSerial()];
    if (!entry.node) entry.node = node;
    entry.actions.clear();
    return entry;
}

void ZYRAnimationManager::setRootNode(Node* node) {
    _root = node;
    _rootActionsById.clear();
}

void ZYRAnimationManager::setOwner(Ref* owner) {
    _owner = owner;
    _rootActionsById.clear();
}

const ZYRAnimationManager::Animated& ZYRAnimationManager::find(const Node* node) const {
    static const Animated none;
    const auto found = node ? _nodes.find(node->getSerial()) : _nodes.end();
    return found == _nodes.end() ? none : found->second;
}

void ZYRAnimationManager::addNode(Node* node, NodeSequences sequences) {
    entryOf(node).sequences = std::move(sequences);
}

void ZYRAnimationManager::setBaseValue(Value value, Node* node, const std::string& property) {
    entryOf(node).rest[property] = std::move(value);
}

const Value& ZYRAnimationManager::getBaseValue(const Node* node, std::string_view property) const {
    static const Value none;
    const Dict& rest = find(node).rest;
    const auto found = rest.find(property);
    return found == rest.end() ? none : found->second;
}

void ZYRAnimationManager::setObject(Ref* object, Node* node, const std::string& property) {
    entryOf(node).objects.set(property, object);
}

Ref* ZYRAnimationManager::getObject(const Node* node, const std::string& property) const {
    return find(node).objects.find(property);
}

std::vector<Node*> ZYRAnimationManager::getAnimatedNodes() const {
    std::vector<Node*> nodes;
    for (const auto& [serial, entry] : _nodes)
        if (Node* node = entry.node; node && !entry.sequences.empty()) nodes.push_back(node);
    return nodes;
}

const NodeSequences& ZYRAnimationManager::getNodeSequences(const Node* node) const {
    return find(node).sequences;
}

void ZYRAnimationManager::moveAnimationsFromNode(Node* from, Node* to) {
    auto moved = _nodes.extract(from->getSerial());
    if (moved.empty()) return;
    Animated &before = moved.mapped(), &now = entryOf(to);
    now.sequences = std::move(before.sequences);
    for (auto& [property, value] : before.rest) now.rest[property] = std::move(value);
    for (const auto& [property, object] : before.objects) now.objects.set(property, object);
    for (auto& [property, name] : before.frames) now.frames[property] = std::move(name);
}

// --- Pictures ---

void ZYRAnimationManager::setReaderPlist(const SpriteFrames::Sheets& plists, const SpriteFrames::Sheets& merged) {
    _plists = plists;
    _mergedPlists = merged;
}

void ZYRAnimationManager::addSpriteFrameForNode(Node* node, const std::string& property, const std::string& frame,
                                                const std::string& sheet) {
    entryOf(node).frames[property] = {frame, sheet};
}

SpriteFrame* ZYRAnimationManager::getSpriteFrameByName(const std::string& frame, const std::string& sheet,
                                                       bool useDefault) const {
    SpriteFrame* merged = _mergedPlists.empty() ? nullptr : spriteFrames().find(frame, _mergedPlists);
    return merged ? merged : findSceneFrame(frame, sheet, _rootPath, _plists, useDefault);
}

void ZYRAnimationManager::resetSpriteFrameOfAllChildrenAnimation() {
    for (const auto& keyframe : _frameKeyframes) {
        const Value& name = keyframe->getValue();
        keyframe->setObject(getSpriteFrameByName(name[size_t(1)].toText(), name[size_t(0)].toText(), true));
    }
    for (auto& [serial, entry] : _nodes) {
        entry.actions.clear();   // they hold the old pictures
        for (const auto& [property, name] : entry.frames)
            if (SpriteFrame* frame = getSpriteFrameByName(name.frame, name.sheet, true))
                entry.objects.set(property, frame);
    }
}

}   // namespace zyream
