#pragma once

#include "engine/nodes/Node.h"

#include <functional>
#include <string>
#include <utility>

namespace zyrutils {

// A node that tells when it leaves the stage, mostly a pool that takes it back under the name of its file.
// Moving to another parent is no leaving.
template <class Self> class ExitReport {
public:
    using Left = std::function<void(const std::string& name, Self* node)>;

    // Answers the callback that it replaces.
    Left setCbOnExit(Left left) { return std::exchange(_cbOnExit, std::move(left)); }

    // Actions and timers go on.
    void changeToOtherParent(engine::Node* parent) {
        auto* self = static_cast<Self*>(this);
        const engine::RefPtr<engine::Node> held(self);
        Left left = std::exchange(_cbOnExit, nullptr);
        self->detach();
        _cbOnExit = std::move(left);
        if (parent) parent->add(self);
    }

protected:
    void reportExit(const std::string& name) {
        if (const Left left = _cbOnExit) left(name, static_cast<Self*>(this));
    }

private:
    Left _cbOnExit;
};

}   // namespace zyrutils
