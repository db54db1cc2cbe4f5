#pragma once

#include "engine/actions/Action.h"
#include "engine/base/Value.h"
#include "engine/math/Rect.h"
#include "game/zyream/reader/Sequences.h"

#include <string_view>

namespace zyream {

// Where an animated property stands.
struct PropertyPlace {
    engine::Node* node = nullptr;   // null while a track is made for a node that isn't known yet
    const engine::Value& rest;      // how the file shows the property
    engine::Size container;         // what places in percent refer to
};

// A property that timelines can change: how to get from one keyframe to the next, and how to be there at once.
// Nodes of another kind than the property's stay as they are.
struct AnimatedProperty {
    enum Kind {
        kGradual,
        kStep,       // jumps when the later keyframe is reached
        kStart,      // a step that starts something: the first keyframe counts at its time, too
        kLoneStart   // the same, and also for a track that has only that one
    };

    std::string_view name;
    Kind kind;
    // `from` may be null: the way then begins with the present value.
    engine::FiniteAction* (*way)(float seconds, const ZYRKeyframe* from, const ZYRKeyframe& to,
                                 const PropertyPlace& place);
    void (*set)(engine::Node& node, const engine::Value& value, engine::Ref* object, const PropertyPlace& place);

    // Whether a track of this property does more than its first picture shows.
    bool hasSteps(const ZYRSequenceProperty& track) const;
    // Those steps, `tween` seconds late. They may be run again and again.
    engine::FiniteAction* stepsOf(const ZYRSequenceProperty& track, const PropertyPlace& place, float tween) const;
};

// Null for other names.
const AnimatedProperty* findAnimatedProperty(std::string_view name);

// Never below 0, whatever the file says.
float secondsBetween(const ZYRKeyframe& from, const ZYRKeyframe& to);

// The point that a "position" value means for this node.
engine::Vec2 pointOf(const engine::Value& value, const PropertyPlace& place);

}   // namespace zyream
