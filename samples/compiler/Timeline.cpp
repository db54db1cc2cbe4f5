/*
 * Compiles a scene's sequences into sequence messages of the file and into keyframe tracks on its
 * nodes. addSequences gathers the sequence names first, then sets up a message for each and hands
 * it to one SequenceWriter. The writer puts calls and sounds into that message, but hangs tracks
 * on the nodes, marked with the sequence's id. So the id must be set before the writer runs, and
 * one sequence must be finished before the next begins. animatedProperties reads the same track
 * names without writing anything.
 */
#include "samples/compiler/Timeline.h"

#include <algorithm>

namespace samples {

using zyream::PropertyKind;

namespace {

// The types 2 to 34, between these first two, belong to the named easings below; 0 is a jump.
constexpr int kLinear = 1, kBezier = 35, kRootNode = 1;

// Each family has three easings: In, Out and InOut.
struct Easings {
    std::string_view family;
    // The type of In. Out and InOut are the next two numbers, so "backOut" is 11 + 1 = 12.
    int first;
    // With 0 no option is written at all.
    float parameter;
};
constexpr Easings kEasings[] = {
    {"", 2, 2},        {"elastic", 5, 0.3f}, {"bounce", 8, 0}, {"back", 11, 0},  {"sine", 14, 0},  {"expo", 17, 0},
    {"circle", 20, 0}, {"quad", 23, 0},      {"cubic", 26, 0}, {"quart", 29, 0}, {"quint", 32, 0},
};
// The position of a word here is added to Easings::first, so the order counts.
constexpr std::string_view kWays[] = {"In", "Out", "InOut"};

void setNamedEasing(ZyreamInfo::Easing& easing, const Value& source) {
    std::string word = source.asText();
    if (word == "jump" || word == "linear") {
        easing.set_type(word == "linear" ? kLinear : 0);
        return;
    }
    // The family without a name matches the bare words "In", "Out" and "InOut", so "inOut" becomes
    // "InOut" and gets 2 + 2 = 4. A word with a family, such as "quadIn", keeps its small first
    // letter.
    if (word == "in" || word == "out" || word == "inOut") word[0] = char(word[0] - 'a' + 'A');
    for (const Easings& easings : kEasings) {
        for (int way = 0; way < 3; ++way) {
            if (word != std::string(easings.family) + std::string(kWays[way])) continue;
            easing.set_type(easings.first + way);
            if (easings.parameter != 0) easing.mutable_opt()->mutable_easing1fopt()->set_value(easings.parameter);
            return;
        }
    }
    source.fail("there is no easing \"" + source.asText() + "\"");
}

// Takes either a word or the two control points of a Bézier curve, as [x1, y1, x2, y2].
void setEasing(ZyreamInfo::Easing& easing, const Value& source) {
    if (source.isText()) return setNamedEasing(easing, source);
    if (source.items().size() != 4) source.fail("a curve wants four numbers");
    easing.set_type(kBezier);
    ZyreamInfo::Easing4fOpt& points = *easing.mutable_opt()->mutable_easing4fopt();
    points.set_x1(float(source.items()[0].asNumber()));
    points.set_y1(float(source.items()[1].asNumber()));
    points.set_x2(float(source.items()[2].asNumber()));
    points.set_y2(float(source.items()[3].asNumber()));
}

// "NODE.property"; a node's name may hold points itself.
struct TrackName {
    std::string node, property;
};
TrackName splitTrackName(const std::string& name) {
    // The last point divides: "box.lid.scale" is the property "scale" of the node "box.lid".
    // Without a point the property stays empty.
    size_t point = name.rfind('.');
    return point == std::string::npos ? TrackName{name, ""} : TrackName{name.substr(0, point), name.substr(point + 1)};
}

// SequenceWriter and animatedProperties both ask this, so that they agree on what a track is.
// Another word with a meaning of its own in a sequence has to be added here, or it is taken for a
// node's name.
bool isTrack(const std::string& name) {
    return name != "length" && name != "next" && name != "calls" && name != "sounds";
}

// Gives the first item of a key, a call or a sound after checking the list's length. least must be
// 1 or more, because the first item is read without a further check.
float timeOf(const Value& key, size_t least, size_t most) {
    size_t length = key.items().size();
    if (length < least || length > most)
        key.fail("a list of " + std::to_string(least) + " is wanted here, not of " + std::to_string(length));
    if (key.items()[0].asNumber() < 0) key.fail("a time can't be negative");
    return float(key.items()[0].asNumber());
}

class SequenceWriter {
public:
    SequenceWriter(const SceneNodes& nodes, const Names& names, PropertyValues& values, TextCache& texts) :
        _nodes(nodes), _names(names), _values(values), _texts(texts) {}

    void write(ZyreamInfo::Sequences& message, const Value& source) {
        _id = message.sequenceid();
        for (const auto& [name, value] : source.members()) {
            if (name == "calls")
                addCalls(message, value);
            else if (name == "sounds")
                addSounds(message, value);
            else if (isTrack(name))
                addTrack(splitTrackName(name), value);
        }
    }

private:
    void addCalls(ZyreamInfo::Sequences& message, const Value& calls) {
        for (const Value& call : calls.items()) {
            ZyreamInfo::CallbackKeyframe& key = *message.add_callbackkeyframes();
            key.set_time(timeOf(call, 2, 2));
            key.set_name(_texts.index(call.items()[1].asText()));
            key.set_callbacktype(kRootNode);
        }
    }

    // A sound is [time, event, bank]; the bank "sample" is written as "sample.bnk".
    void addSounds(ZyreamInfo::Sequences& message, const Value& sounds) {
        for (const Value& sound : sounds.items()) {
            ZyreamInfo::WiseKeyframe& key = *message.add_wisekeyframes();
            key.set_time(timeOf(sound, 3, 3));
            key.set_event_name(_names.soundEvent(sound.items()[1], sound.items()[2]));
            key.set_bnk_file_name(sound.items()[2].asText() + ".bnk");
            key.set_forcepostevent(true);
        }
    }

    // The property must be in the table of tracks and must also fit the node's type. Both are
    // checked before the node gets a new track.
    void addTrack(const TrackName& name, const Value& keys) {
        const SceneNode& node = _nodes.find(name.node, keys);
        auto track = std::ranges::find(zyream::scene::kTracks, name.property, &zyream::SceneProperty::name);
        // The comparison with the end comes first, because a property that wasn't found has no
        // kind to read.
        bool isSubSequence = track != std::end(zyream::scene::kTracks) && track->kind == PropertyKind::Animation;
        // Such a track plays sequences of another file, so it needs a node that stands for a file.
        bool isKnown = isSubSequence ? node.type->name == "ZYRFile" : node.property(name.property) != nullptr;
        if (track == std::end(zyream::scene::kTracks) || !isKnown)
            keys.fail("a " + std::string(node.type->name) + " has no \"" + name.property + "\" to animate");

        ZyreamInfo::SequenceProperty& message = *tracksOf(*node.message).add_properties();
        message.set_type(int(track->kind));
        message.set_name(_texts.index(name.property));
        // Lies below whatever timeOf lets through, so the first key passes. Two keys with the same
        // time pass too, as only a step back is refused.
        float last = -1;
        for (const Value& key : keys.items()) {
            ZyreamInfo::Keyframe& keyframe = *message.add_keyframes();
            keyframe.set_time(timeOf(key, 2, 3));
            if (keyframe.time() < last) key.fail("keys want ascending times");
            last = keyframe.time();
            // For a sub-sequence this is the name of a sequence. Otherwise the track's kind
            // decides how it is read, with the node's own value of the property passed along, or
            // null if its source gives none.
            const Value& value = key.items()[1];
            *keyframe.mutable_value() = isSubSequence
                                            ? subSequence(node, value)
                                            : _values.keyframe(track->kind, value, node.source->find(name.property));
            // A key without an easing gets the linear type written out, since type 0 would be a
            // jump.
            if (key.items().size() == 3)
                setEasing(*keyframe.mutable_easing(), key.items()[2]);
            else
                keyframe.mutable_easing()->set_type(kLinear);
        }
    }

    // A sequence of the file that the node stands for, by its name.
    ZyreamInfo::Value subSequence(const SceneNode& node, const Value& name) {
        ZyreamInfo::Value value;
        value.set_intvalue(_names.scene(node.source->at("zyrFile")).sequence(name));
        return value;
    }

    // A node has one entry for each sequence that animates it.
    ZyreamInfo::SequencePropertyMap& tracksOf(ZyreamInfo::Node& node) {
        // A look at the last entry is enough: sequences are written one after another, so an entry
        // for the current one can only be the newest. Interleaved sequences would get several
        // entries on one node.
        int count = node.animatedproperties_size();
        if (count > 0 && node.animatedproperties(count - 1).sequenceid() == _id)
            return *node.mutable_animatedproperties(count - 1);
        ZyreamInfo::SequencePropertyMap& tracks = *node.add_animatedproperties();
        tracks.set_sequenceid(_id);
        return tracks;
    }

    const SceneNodes& _nodes;
    const Names& _names;
    PropertyValues& _values;
    TextCache& _texts;
    // The id of the sequence being written, by which tracksOf finds its entry.
    int _id = 0;
};

}   // namespace

std::map<std::string, std::set<std::string>> animatedProperties(const Value& sequences) {
    std::map<std::string, std::set<std::string>> animated;
    for (const auto& [sequence, source] : sequences.members()) {
        for (const auto& [name, value] : source.members()) {
            if (isTrack(name)) animated[splitTrackName(name).node].insert(splitTrackName(name).property);
        }
    }
    return animated;
}

void addSequences(ZyreamInfo::ZyrFile& file, const Value& sequences, const SceneNodes& nodes, const Names& names,
                  PropertyValues& values, TextCache& texts) {
    SceneNames own;
    // The names must be complete before the main loop, because "next" may name a sequence that
    // comes later.
    for (const auto& [name, source] : sequences.members()) own.sequences.push_back(name);

    SequenceWriter writer(nodes, names, values, texts);
    for (const auto& [name, source] : sequences.members()) {
        ZyreamInfo::Sequences& message = *file.add_sequences();
        message.set_name(texts.index(name));
        message.set_sequenceid(own.sequence(name));
        message.set_duration(float(source.at("length").asNumber()));
        // -1 says that no sequence follows; "next" replaces it.
        message.set_chainedsequenceid(-1);
        if (const Value* next = source.find("next")) {
            message.set_chainedsequenceid(own.sequence(*next));
            // Without a length, a sequence that starts itself again would never get past its
            // beginning.
            if (message.chainedsequenceid() == message.sequenceid() && message.duration() <= 0)
                next->fail("a sequence that repeats itself wants a length above 0");
        }
        writer.write(message, source);
    }
}

}   // namespace samples
