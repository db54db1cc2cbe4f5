#include "samples/compiler/Scene.h"

#include "samples/compiler/PropertyValue.h"
#include "samples/compiler/SceneNodes.h"
#include "samples/compiler/Script.h"
#include "samples/compiler/Timeline.h"

#include <algorithm>
#include <set>

namespace samples {

using zyream::PropertyKind;

namespace {

constexpr int kToRootNode = 1;
constexpr int kAllControlEvents = 255, kTouchUpInside = 32;

constexpr std::string_view kSceneWords[] = {"root", "sequences", "play", "script"};
constexpr std::string_view kNodeWords[] = {"class", "key", "member", "id", "fallback", "custom", "children"};

// How a node rests when its source says nothing. The reader needs it written to go back to it after a sequence.
struct RestValue {
    std::string_view name;
    const char* source;
};
constexpr RestValue kRestValues[] = {
    {"position", "[0, 0]"}, {"scale", "[1, 1]"}, {"rotation", "0"},   {"rotationX", "0"},
    {"rotationY", "0"},     {"skew", "[0, 0]"},  {"visible", "true"}, {"opacity", "255"},
    {"color", "\"white\""}, {"enabled", "true"}, {"string", "\"\""},
};

template <class Words> bool isOneOf(const Words& words, std::string_view word) {
    return std::ranges::find(words, word) != std::end(words);
}

// A value that a screen's own class reads by name; it is stored as what it looks like.
PropertyKind kindOfCustom(std::string_view name, const Value& value) {
    if (auto* known = zyream::findSceneProperty(*zyream::findSceneClass("QxNode"), name)) return known->kind;
    if (value.kind() == Value::Kind::Bool) return PropertyKind::Check;
    if (value.isText()) return PropertyKind::String;
    return value.asNumber() == double(int64_t(value.asNumber())) ? PropertyKind::Integer : PropertyKind::Float;
}

class SceneCompiler {
public:
    SceneCompiler(const Value& source, const Names& names) :
        _source(source), _names(names), _values(names, _texts, controlEventsOf(source)) {
        if (const Value* sequences = source.find("sequences")) _animated = animatedProperties(*sequences);
    }

    CompiledScene compile(const std::string& name) {
        for (const auto& [word, value] : _source.members()) {
            if (!isOneOf(kSceneWords, word)) value.fail("a scene has no \"" + word + "\"");
        }
        const Value& root = _source.at("root");
        // Both files' timelines would want the one place for them.
        if (root.textOr("class", "") == "ZYRFile")
            root.fail("a scene's root can't be another scene; put that into a QxNode");
        addNode(*_scene.file.mutable_root(), root);

        SceneNames own = namesOfScene(_source);
        if (const Value* sequences = _source.find("sequences"))
            addSequences(_scene.file, *sequences, _nodes, _names, _values, _texts);
        const Value* play = _source.find("play");
        _scene.file.set_autoplaysequenceid(play ? own.sequence(*play) : -1);
        if (const Value* script = _source.find("script"))
            _scene.trees = compileScript(name, *script, own, _names, *_scene.file.mutable_vorbel());

        for (const std::string& text : _texts.texts()) _scene.file.add_stringcache(text);
        return std::move(_scene);
    }

private:
    // Effects of the merge game answer to a finished tap only, all other screens to every event of a button.
    static int controlEventsOf(const Value& source) {
        return source.at("root").textOr("class", "") == "TarnixLoader" ? kTouchUpInside : kAllControlEvents;
    }

    void addNode(ZyreamInfo::Node& node, const Value& source) {
        const zyream::SceneClass& type = classOf(source.at("class"));
        node.set_classname(_texts.index(std::string(type.name)));
        if (const Value* fallback = source.find("fallback"))
            node.set_fallbackclassname(_texts.index(std::string(classOf(*fallback).name)));
        if (const Value* key = source.find("key")) {
            node.set_nodekey(_texts.index(key->asText()));
            node.set_vorbelname(node.nodekey());
        }
        if (const Value* member = source.find("member")) {
            node.set_membervarassignmenttype(kToRootNode);
            node.set_membervarassignmentname(_texts.index(member->asText()));
        }
        _nodes.add({&source, &type, &node});

        addProperties(node, type, source);
        if (const Value* custom = source.find("custom")) {
            for (const auto& [name, value] : custom->members())
                addProperty(*node.add_customproperties(), {name, kindOfCustom(name, value)}, value);
        }
        if (const Value* children = source.find("children")) {
            for (const Value& child : children->items()) addNode(*node.add_children(), child);
        }
    }

    void addProperties(ZyreamInfo::Node& node, const zyream::SceneClass& type, const Value& source) {
        for (const auto& [name, value] : source.members()) {
            if (isOneOf(kNodeWords, name)) continue;
            const zyream::SceneProperty* property = zyream::findSceneProperty(type, name);
            if (!property) value.fail("a " + std::string(type.name) + " has no \"" + name + "\"");
            if (type.trait == zyream::SceneClass::KeepsOrder) addProperty(*node.add_properties(), *property, value);
        }

        auto animated = _animated.find(SceneNodes::idOf(source));
        for (const zyream::SceneProperty& property : zyream::propertiesOf(type)) {
            const Value* value = source.find(property.name);
            if (value && type.trait != zyream::SceneClass::KeepsOrder)
                addProperty(*node.add_properties(), property, *value);
            else if (!value && animated != _animated.end() && animated->second.contains(std::string(property.name)))
                addRestValue(node, type, property);
        }
    }

    // Layers of colour have a colour and opacity of their own at first.
    void addRestValue(ZyreamInfo::Node& node, const zyream::SceneClass& type, const zyream::SceneProperty& property) {
        auto rest = std::ranges::find(kRestValues, property.name, &RestValue::name);
        bool isTint = property.name == "color" || property.name == "opacity";
        bool hasOwnTint = type.name == "QxLayerColor" || type.name == "QxLayerGradient";
        if (rest == std::end(kRestValues) || (isTint && hasOwnTint)) return;
        addProperty(*node.add_properties(), property, parseSource(rest->source, ""));
    }

    void addProperty(ZyreamInfo::Property& message, const zyream::SceneProperty& property, const Value& value) {
        message.set_name(_texts.index(std::string(property.name)));
        message.set_type(int(property.kind));
        *message.mutable_value() = _values.property(property.kind, value);
    }

    const Value& _source;
    const Names& _names;
    TextCache _texts;
    PropertyValues _values;
    SceneNodes _nodes;
    std::map<std::string, std::set<std::string>> _animated;
    CompiledScene _scene;
};

void addNamesOfNode(SceneNames& names, const Value& node) {
    if (const Value* key = node.find("key")) {
        SceneNames::Node entry{node.at("class").asText(), node.textOr("zyrFile", node.textOr("container", ""))};
        if (!names.nodes.try_emplace(key->asText(), entry).second)
            key->fail("another node has the key \"" + key->asText() + "\"");
    }
    if (const Value* children = node.find("children")) {
        for (const Value& child : children->items()) addNamesOfNode(names, child);
    }
}

}   // namespace

SceneNames namesOfScene(const Value& source) {
    SceneNames names;
    addNamesOfNode(names, source.at("root"));
    if (const Value* sequences = source.find("sequences")) {
        for (const auto& [name, value] : sequences->members()) names.sequences.push_back(name);
    }
    return names;
}

CompiledScene compileScene(const std::string& name, const Value& source, const Names& names) {
    return SceneCompiler(source, names).compile(name);
}

}   // namespace samples
