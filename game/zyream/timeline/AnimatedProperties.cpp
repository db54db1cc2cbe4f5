/*
 * Turns the keyframe tracks of a timeline into actions, and puts single values on nodes without
 * any action. A table has one row per property name: its kind, a function that builds the action
 * between two keyframes, and a function that sets a value at once. findAnimatedProperty() finds
 * the row, hasSteps() tells whether a track has enough keyframes, and stepsOf() then chains the
 * row's actions into one sequence. Ask hasSteps() first, since stepsOf() reads the first keyframe
 * unchecked.
 */
#include "game/zyream/timeline/AnimatedProperties.h"

#include "engine/actions/act.h"
#include "engine/skeleton/SkeletonNode.h"
#include "engine/text/Label.h"
#include "game/zyream/loaders/Places.h"
#include "game/zyream/nodes/ZGFrameActionSprite.h"
#include "game/zyream/reader/LocalizationMgr.h"
#include "game/zyream/timeline/KeyframeEasing.h"
#include "game/zyream/timeline/ParticleTweens.h"
#include "game/zyream/timeline/PropertySwitches.h"
#include "game/zyream/timeline/PropertyTweens.h"
#include "game/zyream/timeline/ZYRAnimationManager.h"

#include <algorithm>

using namespace engine;

namespace zyream {

namespace {

using Way = FiniteAction* (*)(float seconds, const ZYRKeyframe* from, const ZYRKeyframe& to, const PropertyPlace&);
using Set = void (*)(Node& node, const Value& value, Ref* object, const PropertyPlace&);

// The size_t makes the subscript plainly an index, as a Value takes text keys too.
Vec2 pairOf(const Value& value) {
    return {value[size_t(0)].toFloat(), value[size_t(1)].toFloat()};
}

// The low eight bits, as the editor's numbers mean it.
uint8_t byteOf(const Value& value) {
    // Numbers out of range wrap and aren't clamped: 300 becomes 44, and -1 becomes 255.
    return uint8_t(value.toInt());
}

Color3 colorOf(const Value& value) {
    return {byteOf(value["r"]), byteOf(value["g"]), byteOf(value["b"])};
}

SkeletonFrame skeletonFrameOf(const Value& value) {
    return {value["animation"].toText(), 0, value["loop"].toBool()};
}

// Element 1 of the list isn't read; the field between name and flag is 0.
ZyrBakeNodeFrame bakeFrameOf(const Value& value) {
    return {value[size_t(0)].toText(), 0, value[size_t(2)].toBool()};
}

// The curve belongs to the keyframe that it leaves. With such points the later keyframe's own
// value isn't read, so the path ends where its last point lies; without them the node moves
// straight to that value.
FiniteAction* moveAlong(float seconds, const ZYRKeyframe* from, const ZYRKeyframe& to, const PropertyPlace& place) {
    if (!from || from->getEqualPoints().empty()) return act::moveTo(seconds, pointOf(to.getValue(), place));
    std::vector<Vec2> points;
    // Each point is wrapped as a list of two numbers, so that it goes through the same conversion
    // as a plain position.
    for (const Vec2 point : from->getEqualPoints()) points.push_back(pointOf(ValueList{point.x, point.y}, place));
    return BezierEqualPointsAction::create(seconds, points);
}

FiniteAction* countTo(float seconds, const ZYRKeyframe* from, const ZYRKeyframe& to, const PropertyPlace& place) {
    const int end = byteOf(to.getValue());
    const auto* sprite = dynamic_cast<const ZGFrameActionSprite*>(place.node);
    // Without an earlier keyframe the count starts at the frame that the sprite shows now: at
    // frame 3 with a target of 8 it runs from 3 to 8. If the node isn't such a sprite, it starts
    // at its end, 8 to 8.
    const int begin = from ? byteOf(from->getValue()) : sprite ? sprite->getFrameIndex() : end;
    return ZYRFrameIndexTo::create(seconds, begin, end);
}

// A localised label rests with its translation.
void showRestingText(Label& label, const Value& text) {
    // `text` counts only for a label that isn't localised.
    const LocalizationModel& translation = label.getLocalizationModel();
    label.setString(translation.localized ? LocalizationMgr::getInstance()->getString(translation) : text.toText());
}

void showPose(SkeletonNode& skeleton, const Value& value) {
    const std::string animation = value["animation"].toText();
    if (animation.empty() || animation == "Null") {
        skeleton.playNothing();
        skeleton.update(0);
        return;
    }
    // The animation is started only to take its opening pose: update(0) applies it without letting
    // time pass, and the second stop keeps the track from running on. Stopping before the update
    // would leave nothing to apply. The value's "loop" has no say here.
    skeleton.stopTrack(0);
    skeleton.play(0, animation, false);
    skeleton.update(0);
    skeleton.stopTrack(0);
}

// The root of an embedded file shows how a sequence of that file begins.
void showSequence(Node& node, const Value& value) {
    const RefPtr<ZYRAnimationManager> manager = ZYRAnimationManager::fromNode(&node);
    if (!manager) return;
    const int id = value.toInt();
    // Both -1 and -2 select the manager's auto-play sequence; any other number, such as 5, is
    // taken as the id itself.
    manager->refreshStatusOnFirstFream(id == -1 || id == -2 ? manager->getAutoPlaySequenceId() : id, 0);
}

// For the table: `make` gives the action for the later keyframe's value.
template <FiniteAction* (*make)(float seconds, const Value& value)>
constexpr Way to = [](float seconds, const ZYRKeyframe*, const ZYRKeyframe& keyframe, const PropertyPlace&) {
    // The lambda captures nothing, so it converts to the plain function pointer that a row stores.
    return make(seconds, keyframe.getValue());
};

// For values that can't change gradually: the old value stays for the whole stretch and the new
// one comes at its end. With keyframes at 1 s and 3 s, the change comes 2 s after the first of
// them.
template <FiniteAction* (*make)(const ZYRKeyframe& keyframe)>
constexpr Way after = [](float seconds, const ZYRKeyframe*, const ZYRKeyframe& keyframe, const PropertyPlace&) {
    return act::sequence(act::delay(seconds), make(keyframe));
};

// … and `change` is for nodes of one kind only.
template <class Kind, void (*change)(Kind& node, const Value& value)>
constexpr Set on = [](Node& node, const Value& value, Ref*, const PropertyPlace&) {
    // Nodes of another kind stay as they are, so callers needn't check the type before they use a
    // row.
    if (auto* it = dynamic_cast<Kind*>(&node)) change(*it, value);
};

// Makes a whole row from one tween class. The action and the direct setter both read the value as
// two numbers.
template <class Tween> constexpr AnimatedProperty particlePair(std::string_view name) {
    // The first lambda spells out its return type, because one that returned a pointer to the
    // tween's own class wouldn't convert to Way.
    return {name, AnimatedProperty::kGradual,
            [](float seconds, const ZYRKeyframe*, const ZYRKeyframe& to, const PropertyPlace&) -> FiniteAction* {
                return Tween::create(seconds, pairOf(to.getValue()));
            },
            [](Node& node, const Value& value, Ref*, const PropertyPlace&) {
                if (auto* emitter = dynamic_cast<Emitter*>(&node)) Tween::Pair::set(*emitter, pairOf(value));
            }};
}

// Two returns instead of one `?:`, which would need a common type for the two pointers.
template <class Yes, class No> FiniteAction* choose(const ZYRKeyframe& keyframe) {
    if (keyframe.getValue().toBool()) return Yes::create();
    return No::create();
}

using F = FiniteAction*;
using K = AnimatedProperty::Kind;

// Names must be unique, as the search stops at the first match. The kind decides what a track's
// first keyframe does: for kStart and kLoneStart it acts itself, for the others it only opens the
// first stretch. kLoneStart is also content with a single keyframe.
constexpr AnimatedProperty kProperties[] = {
    {"position", K::kGradual, moveAlong,
     [](Node& node, const Value& value, Ref*, const PropertyPlace& place) { node.setPosition(pointOf(value, place)); }},
    {"scale", K::kGradual,
     to<[](float seconds, const Value& v) -> F { return act::scaleTo(seconds, pairOf(v).x, pairOf(v).y); }>,
     on<Node, [](Node& node, const Value& v) { node.setScale(pairOf(v).x, pairOf(v).y); }>},
    {"rotation", K::kGradual,
     to<[](float seconds, const Value& v) -> F { return ZYRRotateTo::create(seconds, v.toFloat()); }>,
     on<Node, [](Node& node, const Value& v) { node.setRotation(v.toFloat()); }>},
    {"rotationX", K::kGradual,
     to<[](float seconds, const Value& v) -> F { return ZYRRotateXTo::create(seconds, v.toFloat()); }>,
     on<Node, [](Node& node, const Value& v) { node.setRotationSkewX(v.toFloat()); }>},
    {"rotationY", K::kGradual,
     to<[](float seconds, const Value& v) -> F { return ZYRRotateYTo::create(seconds, v.toFloat()); }>,
     on<Node, [](Node& node, const Value& v) { node.setRotationSkewY(v.toFloat()); }>},
    {"skew", K::kGradual,
     to<[](float seconds, const Value& v) -> F { return act::skewTo(seconds, pairOf(v).x, pairOf(v).y); }>,
     on<Node,
        [](Node& node, const Value& v) {
            node.setSkewX(pairOf(v).x);
            node.setSkewY(pairOf(v).y);
        }>},
    {"opacity", K::kGradual, to<[](float seconds, const Value& v) -> F { return act::fadeTo(seconds, byteOf(v)); }>,
     on<Node, [](Node& node, const Value& v) { node.setOpacity(byteOf(v)); }>},
    {"color", K::kGradual, to<[](float seconds, const Value& v) -> F {
         const Color3 color = colorOf(v);
         return act::tintTo(seconds, color.r, color.g, color.b);
     }>,
     on<Node, [](Node& node, const Value& v) { node.setColor(colorOf(v)); }>},

    {"visible", K::kStep,
     after<[](const ZYRKeyframe& key) -> F { return key.getValue().toBool() ? act::show() : act::hide(); }>,
     on<Node, [](Node& node, const Value& v) { node.setVisible(v.toBool()); }>},
    {"enabled", K::kStep, after<choose<Enable, Disable>>,
     on<Control, [](Control& control, const Value& v) { control.setEnabled(v.toBool()); }>},
    {"useMaterial", K::kStep, after<choose<EnableMaterial, DisableMaterial>>,
     on<Sprite, [](Sprite& sprite, const Value& v) { sprite.setMaterialEnable(v.toBool()); }>},
    {"displayFrame", K::kStep, after<[](const ZYRKeyframe& key) -> F {
         // The picture is the keyframe's object, not its value. An object of another type turns
         // into null here.
         return ZYRSetSpriteFrame::create(dynamic_cast<SpriteFrame*>(key.getObject()));
     }>,
     [](Node& node, const Value&, Ref* object, const PropertyPlace&) {
         if (auto* sprite = dynamic_cast<Sprite*>(&node)) sprite->setSpriteFrame(dynamic_cast<SpriteFrame*>(object));
     }},
    {"string", K::kStart,
     after<[](const ZYRKeyframe& key) -> F { return ZYRLabelString::actionWithText(key.getValue().toText()); }>,
     [](Node& node, const Value&, Ref*, const PropertyPlace& place) {
         // The value passed in is ignored: at rest a label shows the text from `place`, or its
         // translation.
         if (auto* label = dynamic_cast<Label*>(&node)) showRestingText(*label, place.rest);
     }},
    {"animation", K::kLoneStart,
     after<[](const ZYRKeyframe& key) -> F { return ZYRAnimation::create(key.getValue().toInt()); }>,
     on<Node, showSequence>},
    {"frameIndex", K::kGradual, countTo,
     on<ZGFrameActionSprite, [](ZGFrameActionSprite& sprite, const Value& v) { sprite.setFrameIndex(byteOf(v)); }>},
    {"frame", K::kLoneStart, after<[](const ZYRKeyframe& key) -> F {
         // While the timeline plays, the "loop" flag is passed on, unlike in showPose().
         return SkeletonAnimationInstant::create(skeletonFrameOf(key.getValue()));
     }>,
     on<SkeletonNode, showPose>},
    {"bakeAnimation", K::kLoneStart, after<[](const ZYRKeyframe& key) -> F {
         return ZyrBakeAnimationInstantAction::create(bakeFrameOf(key.getValue()));
     }>,
     on<BakedNode, [](BakedNode& node, const Value& v) { node.setBakeFrame(bakeFrameOf(v)); }>},

    particlePair<ZYRParticlePosVarTo>("posVar"),
    particlePair<ZYRGravityTo>("gravity"),
    particlePair<ZYRParticleSpeedTo>("speed"),
    particlePair<ZYRParticleLifeTo>("life"),
    particlePair<ZYRParticleStartSizeTo>("startSize"),
    particlePair<ZYRParticleEndSizeTo>("endSize"),
    particlePair<ZYRParticleStartSpinTo>("startSpin"),
    particlePair<ZYRParticleEndSpinTo>("endSpin"),
    particlePair<ZYRParticleAngleTo>("angle"),
    particlePair<ZYRParticleTangentialAccelTo>("tangentialAccel"),
    particlePair<ZYRParticleRadialAccelTo>("radialAccel"),
    particlePair<ZYRParticleStartRadiusTo>("startRadius"),
    particlePair<ZYRParticleEndRadiusTo>("endRadius"),
    particlePair<ZYRParticleRotatePerSecondTo>("rotatePerSecond"),
};

}   // namespace

// One keyframe gives an "animation" track a step, but a "position" or "string" track needs two.
bool AnimatedProperty::hasSteps(const ZYRSequenceProperty& track) const {
    return track.getKeyframes().size() >= (kind == kLoneStart ? 1u : 2u);
}

FiniteAction* AnimatedProperty::stepsOf(const ZYRSequenceProperty& track, const PropertyPlace& place,
                                        float tween) const {
    const auto& keyframes = track.getKeyframes();
    const ZYRKeyframe& first = *keyframes.front();
    std::vector<FiniteAction*> steps;
    // Room for the most there can be: a delay, a start, and one step fewer than there are
    // keyframes.
    steps.reserve(keyframes.size() + 1);
    // `tween` shifts the whole track: a first keyframe at 0.5 s with a tween of 0.2 s waits 0.7 s.
    // A sum of zero or less adds no delay.
    if (first.getTime() + tween > 0) steps.push_back(act::delay(first.getTime() + tween));
    // The first keyframe is passed as both ends with a length of 0, so its action fires as soon as
    // the delay is over.
    if (kind == kStart || kind == kLoneStart) steps.push_back(way(0, &first, first, place));
    for (size_t i = 1; i < keyframes.size(); ++i) {
        // Keyframes at 0.5, 1.5 and 2 s give steps of 1 s and 0.5 s after the delay. The easing is
        // that of the keyframe where a step begins, so the last keyframe's easing is never used.
        const ZYRKeyframe &from = *keyframes[i - 1], &to = *keyframes[i];
        steps.push_back(
            getEaseAction(way(secondsBetween(from, to), &from, to, place), from.getEasingType(), from.getEasingOpt()));
    }
    return act::sequence(steps);
}

// The name has to match exactly, including case; an unknown one gives null.
const AnimatedProperty* findAnimatedProperty(std::string_view name) {
    const auto* found = std::ranges::find(kProperties, name, &AnimatedProperty::name);
    return found == std::end(kProperties) ? nullptr : found;
}

// Never negative: keyframes at the same time, or in the wrong order, give a step of no length.
float secondsBetween(const ZYRKeyframe& from, const ZYRKeyframe& to) {
    const float seconds = to.getTime() - from.getTime();
    return seconds > 0 ? seconds : 0;
}

// Only the two coordinates come from `value`. How to read them is taken from elements 2 to 4 of
// the resting value, so all keyframes of a node follow the same settings, and a list of two
// numbers is enough.
Vec2 pointOf(const Value& value, const PropertyPlace& place) {
    return getAbsolutePosition(pairOf(value), place.rest[size_t(2)].toInt(), place.rest[size_t(3)].toInt(),
                               place.rest[size_t(4)].toInt(), place.container);
}

}   // namespace zyream
