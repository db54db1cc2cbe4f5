#pragma once

#include "kits/behaviac/Tree.h"

#include <array>

namespace behaviac {

// One agent on its way through a tree: the step it is at, and its locals.
class Run {
public:
    using Parameters = std::array<std::string, 3>;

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
