#pragma once

#include "game/proto/SceneProperties.h"
#include "game/proto/ZyrFile.pb.h"
#include "samples/compiler/Source.h"

#include <map>
#include <string>

namespace samples {

// A node of a scene, in its source and in the scene file.
struct SceneNode {
    const Value* source;
    const zyream::SceneClass* type;
    ZyreamInfo::Node* message;

    // Null when nodes of this class have no such property.
    const zyream::SceneProperty* property(std::string_view name) const;
};

// The nodes that sequences can animate: by "id", else by key, else by member.
class SceneNodes {
public:
    static std::string idOf(const Value& source);   // "" for none

    void add(const SceneNode& node);
    const SceneNode& find(const std::string& id, const Value& asking) const;

private:
    std::multimap<std::string, SceneNode> _nodes;
};

// The class that a node names, as "class" or "fallback". Throws when scene files can't hold it.
const zyream::SceneClass& classOf(const Value& name);

}   // namespace samples
