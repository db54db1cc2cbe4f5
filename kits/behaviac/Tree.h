#pragma once

#include "kits/behaviac/Members.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace behaviac {

using Action = std::function<EBTStatus(Frame&)>;

// One step of a tree. After success the next one follows; after failure `otherwise`, if there is one.
// A step without action always goes to `otherwise`.
struct Step {
    static constexpr size_t kFail = -1;

    Action action;
    size_t otherwise = kFail;
};

using Steps = std::vector<Step>;

// A tree file, ready to run: names, types and constants are settled. Shared by all agents, never changed.
struct Tree {
    std::string agentType;
    int line = 0;   // of its root element
    bool (*fits)(const Agent&) = nullptr;
    std::vector<const ValueType*> locals;
    std::map<std::string, Steps> handlers;   // by event
    Steps steps;
};

// The newest good reading of a tree file.
struct TreeFile {
    std::shared_ptr<const Tree> tree;
};

}   // namespace behaviac
