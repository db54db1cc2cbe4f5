#pragma once

#include "engine/nodes/Node.h"

#include <string>

namespace bworld {

// One of the people of the home world.
class Character : public engine::Node {
public:
    // The one of that id, made from its description at the first call. Null when that can't be read.
    static Character* createWith(const std::string& id, const std::string& description);
};

}   // namespace bworld
