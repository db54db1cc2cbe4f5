#pragma once

#include "engine/nodes/Node.h"

namespace javaside {

// A test banner along the lower edge of the screen. It takes no touches.
class AdStrip : public engine::Node {
public:
    static constexpr float kHeight = 40;

    using Node::init;
    bool init(const std::string& words);
};

}   // namespace javaside
