#pragma once

#include "engine/nodes/Node.h"

#include <functional>

namespace engine {

// A whole screen: as big as the window, one on stage at a time. See Stage.
class Scene : public Node {
public:
    static Scene* create();
    bool init() override;

    // Runs after each complete entering, also after a pop. May clear itself from inside.
    void setEntered(std::function<void()> f) { _entered = std::move(f); }

private:
    friend class Stage;
    std::function<void()> _entered;
};

}   // namespace engine
