#pragma once

#include "engine/nodes/Node.h"

#include <set>
#include <string>

namespace zyream {

// Stands for an embedded file while its own properties are read. The reader then puts the file's root in its place.
class ZYRFile : public engine::Node {
public:
    engine::Node* getZYRFileNode() const { return _root; }
    void setZYRFileNode(engine::Node* root) { _root = root; }

private:
    engine::RefPtr<engine::Node> _root;
};

// The properties of a file that whoever embeds it may set; the user object of the file's root while it is read.
struct DeclaredProperties : engine::Ref {
    std::set<std::string> names;
};

}   // namespace zyream
