#pragma once

#include "engine/nodes/Node.h"

#include <functional>
#include <string>

namespace zyream {

// For tools that want to know what designers call the nodes on the screen: nodes don't know their names in scene files
// themselves. Nobody is plugged in while a player plays.
struct NamePort {
    // The key by which scripts know the node and the member name for its owner; one of them may be empty.
    std::function<void(engine::Node* node, const std::string& key, const std::string& member)> named;

    static NamePort& plug();
};

}   // namespace zyream
