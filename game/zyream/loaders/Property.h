#pragma once

#include "engine/base/Log.h"
#include "engine/nodes/Node.h"

#include <string>

namespace zyream {

class ZYRReader;

// The property of a node that is being read.
struct Property {
    engine::Node* node;
    engine::Node* parent;
    ZYRReader* reader;
    const std::string& name;

    void logUnexpected() const { engine::log("Unexpected property: '%s'!", name.c_str()); }
};

}   // namespace zyream
