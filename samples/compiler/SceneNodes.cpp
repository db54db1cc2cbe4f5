#include "samples/compiler/SceneNodes.h"

namespace samples {

const zyream::SceneProperty* SceneNode::property(std::string_view name) const {
    return zyream::findSceneProperty(*type, name);
}

std::string SceneNodes::idOf(const Value& source) {
    for (const char* name : {"id", "key", "member"}) {
        if (const Value* id = source.find(name)) return id->asText();
    }
    return "";
}

void SceneNodes::add(const SceneNode& node) {
    if (std::string id = idOf(*node.source); !id.empty()) _nodes.emplace(id, node);
}

const SceneNode& SceneNodes::find(const std::string& id, const Value& asking) const {
    auto [first, last] = _nodes.equal_range(id);
    if (first == last) asking.fail("there is no node \"" + id + "\"");
    if (std::next(first) != last) asking.fail("several nodes are called \"" + id + "\"");
    return first->second;
}

const zyream::SceneClass& classOf(const Value& name) {
    const zyream::SceneClass* type = zyream::findSceneClass(name.asText());
    if (!type || type->trait == zyream::SceneClass::Abstract) name.fail("there is no class \"" + name.asText() + "\"");
    return *type;
}

}   // namespace samples
