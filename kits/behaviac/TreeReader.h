#pragma once

#include "kits/behaviac/Tree.h"

namespace behaviac {

struct TreeReading {
    std::shared_ptr<const Tree> tree;    // null when there is a mistake
    std::vector<std::string> mistakes;   // a line each: "a/b.xml:7: what is wrong"
};

// Makes a tree of a file's text, with the vocabulary that is registered now. `file` is the name that
// mistakes tell. Without a loader any agent type will do: that is how tools and tests check tree files.
TreeReading readTree(const std::string& file, const std::string& text, const Agent* loader = nullptr);

// What is wrong when an agent loads a tree for a type that isn't its own.
std::string describeStranger(const std::string& treeType, const Agent* loader);

}   // namespace behaviac
