#pragma once

#include "kits/behaviac/Members.h"

#include <array>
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
    int version = 0;   // of all files, when it was read
};

// One agent on its way through a tree: the step it is at, and its locals.
class Run {
public:
    using Parameters = std::array<std::string, 3>;   // of an event

    explicit Run(std::shared_ptr<const Tree> tree);

    const std::shared_ptr<const Tree>& tree() const { return _tree; }
    bool isRunning() const { return _running; }

    EBTStatus tick(Agent& agent);
    void handle(Agent& agent, const std::string& event, Parameters parameters);

    IInstantiatedVariable& local(size_t index) { return *_locals[index]; }

    // When the present <wait> was reached; empty between two of them.
    struct Moment {
        int frame;
        double seconds;
    };
    std::optional<Moment> waitingSince;

private:
    EBTStatus proceed(const Steps& steps, size_t& position, Frame& frame);

    std::shared_ptr<const Tree> _tree;
    std::vector<std::unique_ptr<IInstantiatedVariable>> _locals;
    size_t _position = 0;
    bool _running = false;
};

}   // namespace behaviac
