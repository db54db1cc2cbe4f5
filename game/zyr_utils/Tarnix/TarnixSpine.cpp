/*
 * Drives one animation track of a skeleton figure and hands its ends and events to callbacks. A
 * forward play forgets the callbacks of the one before and stops the track if the new animation
 * exists; then `playThen` starts it and hangs the end handler on the new track, or on a timer when
 * the name is unknown. The constructor's handlers stay for the figure's whole life and serve
 * sounds, other events and the random series. The loader builds such figures from the properties
 * of a scene file.
 */
#include "game/zyr_utils/Tarnix/TarnixSpine.h"

#include "engine/actions/act.h"
#include "engine/files/Paths.h"
#include "game/zyr_utils/Tarnix/SoundSwitches.h"
#include "game/zyr_utils/tools/Chance.h"
#include "game/zyream/timeline/SoundPort.h"

using namespace engine;

namespace zyrutils {

namespace {

constexpr int kTrack = 0;
constexpr char kMissingEnds[] = "missingAnimEnds";

}   // namespace

TarnixSpine* TarnixSpine::createWithBinaryFile(const std::string& skeletonFile, const std::string& atlasFile,
                                               float scale) {
    auto* spine = createRef<TarnixSpine>(skeletonFile, atlasFile, scale);
    if (spine) spine->setDataName(skeletonFile);
    return spine;
}

TarnixSpine* TarnixSpine::createWithBinaryFile(const std::string& skeletonFile, SkeletonSheet* atlas, float scale) {
    auto* spine = createRef<TarnixSpine>(skeletonFile, atlas, scale);
    if (spine) spine->setDataName(skeletonFile);
    return spine;
}

TarnixSpine* TarnixSpine::createWithData(SkeletonData* data) {
    return createRef<TarnixSpine>(data);
}

TarnixSpine* TarnixSpine::createWithBinaryFileAndCache(const std::string& skeletonFile, const std::string& atlasFile,
                                                       float scale) {
    TarnixSpine* spine = createWithBinaryFile(skeletonFile, atlasFile);
    if (spine) spine->setScale(scale);
    return spine;
}

TarnixSpine::TarnixSpine() {
    setEvent([this](Track* track, const std::string& name, const std::string& audio) { hear(track, name, audio); });
    setCompleted([this](Track*) {
        // Called through a copy, since `playRandomAnim` assigns `_completeCallback` anew while it
        // is running from here.
        if (const Done completed = _completeCallback) completed();
    });
}

void TarnixSpine::hear(Track* track, const std::string& event, const std::string& audioPath) {
    // An event with an audio path never reaches the event callback, not even when sound is off.
    // What is posted below is the event's name without its ending, not the path.
    if (audioPath.empty()) {
        if (const Happened happened = _eventCallback) happened(track, event.c_str());
        return;
    }
    const zyream::SoundPort& port = zyream::SoundPort::plug();
    if (isSoundOn() && port.postEvent) port.postEvent(paths::withoutEnding(event), true);
}

// --- Playing ---

float TarnixSpine::getAnimTime(const std::string& name) const {
    const SkeletonData::Animation* animation = getData() ? getData()->findAnimation(name) : nullptr;
    return animation ? animation->seconds : 0;
}

std::string TarnixSpine::getRunningSequenceName() const {
    const Track* playing = track(kTrack);
    return playing ? playing->getAnimationName() : "";
}

void TarnixSpine::resetVar() {
    stopTracks();
    forgetCallbacks();
}

bool TarnixSpine::hasAnim(const std::string& name) const {
    return getData() && getData()->findAnimation(name);
}

void TarnixSpine::makeWayFor(const std::string& name) {
    // Only an animation that exists may stop the old one; with an unknown name the figure would
    // otherwise freeze.
    if (hasAnim(name)) stopTracks();
    forgetCallbacks();
}

// The event callback goes too, so `setEventCallBack` has to come after the play it is meant for,
// and with a delay after the delay is over.
void TarnixSpine::forgetCallbacks() {
    cancel(kMissingEnds);
    // This track may go on running when the next name is unknown, and its end must then no longer
    // reach the old handler.
    if (Track* playing = track(kTrack)) playing->setCompleted({});
    _playCallback = nullptr;
    _playNCallback = nullptr;
    _eventCallback = nullptr;
    _completeCallback = nullptr;
    _randomNames.clear();
    _randomWeights.clear();
}

void TarnixSpine::playAnim(const std::string& name, const Done& cb, bool removeSelf, bool loop, float delay,
                           bool once) {
    if (delay <= 0) return start(name, cb, removeSelf, loop, once);
    // A child of its own waits while the figure is off stage, and goes with it.
    Node* clock = Node::create();
    add(clock);
    // The lambda holds copies of name and callback, because the references are gone by the time
    // the delay is over.
    clock->run(act::sequence(act::delay(delay), act::call([=, this] { start(name, cb, removeSelf, loop, once); }),
                             act::removeSelf()));
}

void TarnixSpine::start(const std::string& name, const Done& cb, bool removeSelf, bool loop, bool once) {
    makeWayFor(name);
    _playCallback = cb;
    const auto end = [this, cb, once] {
        // `_playCallback` is a switch here: it is empty when no callback was given, when `once`
        // has used it up or when a later play has forgotten it. The function that runs is the
        // lambda's own copy.
        if (!_playCallback) return;
        if (once) _playCallback = nullptr;   // first: the callback may start the next animation
        cb();
    };
    playThen(name, loop, end, removeSelf);
}

void TarnixSpine::playAnimN(const std::string& name, const std::function<void(Node*)>& cb, bool removeSelf, bool loop) {
    makeWayFor(name);
    _playNCallback = cb;
    const auto end = [this] {
        if (const auto callback = _playNCallback) callback(this);
    };
    playThen(name, loop, end, removeSelf);
}

// Doesn't go through `makeWayFor`, so an event callback set earlier stays in force.
void TarnixSpine::playBackAnim(const char* name, const Done& cb, bool removeSelf, bool loop) {
    _playCallback = cb;
    const auto end = [this] {
        if (const Done callback = _playCallback) callback();
    };
    Track* track = playThen(name, loop, end, removeSelf);
    // With an unknown name the time scale stays untouched, and the figure keeps its direction.
    if (!track) return;
    // Puts the track at its end, at 2.5 for an animation of 2.5 seconds, so that the negative time
    // scale has something to run down.
    track->setTime(track->getDuration());
    setTimeScale(-1);
}

Track* TarnixSpine::playThen(const std::string& name, bool loop, Done end, bool removeSelf) {
    const auto complete = [this, end = std::move(end), removeSelf] {
        // `end` may let go of the figure, which is still needed for the line after it. The parent
        // is asked for because `end` may also have taken the figure off the stage already.
        const RefPtr<Node> held(this);
        end();
        if (removeSelf && getParent()) run(act::removeSelf());
    };
    // `playBackAnim` comes here without `forgetCallbacks`, so an end still waiting for an earlier
    // unknown name is dropped here.
    cancel(kMissingEnds);
    Track* track = play(kTrack, name, loop);
    if (track)
        track->setCompleted([complete](Track*) { complete(); });
    else   // not inside the call: a callback that plays it again would never return
        once(kMissingEnds, 0, [complete](float) { complete(); });
    return track;
}

// --- By chance ---

void TarnixSpine::playAnimInRangeWithArray(const std::vector<std::string>& names, const std::vector<int>& weights) {
    forgetCallbacks();
    // Names and weights are kept in step: a name without a weight is left out, and an unknown name
    // goes together with its weight. Of "a", "b", "c" with weights 5, 2 only "a" and "b" can take
    // part.
    for (size_t i = 0; i < std::min(names.size(), weights.size()); ++i) {
        if (!hasAnim(names[i])) continue;
        _randomNames.push_back(names[i]);
        _randomWeights.push_back(weights[i]);
    }
    if (!_randomNames.empty()) stopTracks();
    playRandomAnim();
}

void TarnixSpine::playAnimInRange(const char* prefix) {
    std::vector<std::string> names;
    if (getData())
        for (const SkeletonData::Animation& animation : getData()->getAnimations())
            if (animation.name.starts_with(prefix)) names.push_back(animation.name);
    playAnimInRangeWithArray(names, std::vector<int>(names.size(), 1));
}

void TarnixSpine::playRandomAnim() {
    if (_randomNames.empty() || _randomWeights.empty()) return;
    play(kTrack, _randomNames[size_t(randomIndexByRatio(_randomWeights))], false);
    // Each end draws the next animation, and this goes on until `forgetCallbacks` clears the
    // function and the names.
    _completeCallback = [this] { playRandomAnim(); };
}

// --- Files ---

void TarnixSpine::changeSkeleton(const std::string& skeletonFile, const std::string& atlasFile, float scale) {
    // The name for the exit report changes only with the figure, so after a failure it still fits
    // what is shown.
    if (init(skeletonFile, atlasFile, scale)) setDataName(skeletonFile);
}

void TarnixSpine::setDataName(const std::string& fileName) {
    // "hero.v2.skel" becomes "hero"; without a dot `find` gives `npos` and the whole name is kept.
    _dataName = fileName.substr(0, fileName.find('.'));
}

void TarnixSpine::onExit() {
    const RefPtr<Node> held(this);
    reportExit(_dataName);
    SkeletonNode::onExit();
}

void TarnixSpineLoader::parseProperties(Node* node, Node* parent, zyream::ZYRReader* reader,
                                        const ZyreamInfo::Node& message, const std::string& vorbelName,
                                        const std::string& nodeKey) {
    NodeLoader::parseProperties(node, parent, reader, message, vorbelName, nodeKey);
    // The names are no node's own, so the base has put them among the custom properties.
    Dict& properties = getCustomProperties();
    // Takes the entry out of the dictionary, so that it doesn't remain as a custom property. All
    // five are taken before the test below, and so they are gone even when no figure is built.
    const auto take = [&](const char* name) {
        const auto found = properties.extract(name);
        return found ? found.mapped() : Value();
    };
    const std::string skeleton = take("jsonName").toText(), atlas = take("atlasName").toText();
    const std::string animation = take("curAnimName").toText();
    const Value scale = take("spineScale");
    const bool loop = take("loop").toBool();
    // A missing scale means 1, but a given one of 0 or less leaves the node without a new
    // skeleton, as does a missing file name.
    if (skeleton.empty() || atlas.empty() || (!scale.isNone() && scale.toFloat() <= 0)) return;
    auto* spine = static_cast<TarnixSpine*>(node);
    spine->changeSkeleton(skeleton, atlas, scale.isNone() ? 1 : scale.toFloat());
    if (!animation.empty()) spine->play(kTrack, animation, loop);
}

// Sets the scale aside among the custom properties, where `parseProperties` picks it up once the
// base has read everything.
void TarnixSpineLoader::onHandlePropTypeFloatScale(const zyream::Property& property, float value) {
    if (property.name != "spineScale") return NodeLoader::onHandlePropTypeFloatScale(property, value);
    getCustomProperties()[property.name] = value;
}

}   // namespace zyrutils
