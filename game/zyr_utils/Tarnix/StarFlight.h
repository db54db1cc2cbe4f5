#pragma once

#include "engine/math/Vec.h"

#include <functional>
#include <string>

namespace engine {
class Node;
}

namespace zyrutils {

// A star flies from one point of the screen to another, as the function "飞星星动画" of its scene file lets it.
struct StarFlight {
    std::string file;
    engine::Vec2 from, to;
    std::function<void()> onEnd;   // runs once; inside `start` when there is no parent or no such script

    // The star takes itself away when it has landed.
    void start(engine::Node* parent) const;
};

}   // namespace zyrutils
