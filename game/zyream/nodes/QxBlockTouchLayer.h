#pragma once

#include "engine/events/Touch.h"
#include "engine/nodes/Layer.h"

namespace zyream {

// Lies behind a pop-up: while it is shown, no touch reaches what is behind it.
class QxBlockTouchLayer : public engine::Layer {
public:
    bool init() override {
        if (!Layer::init()) return false;
        engine::TouchListener::cover(this);
        return true;
    }
};

}   // namespace zyream
