#pragma once

#include "engine/nodes/Layer.h"

namespace zyream {

// Lies behind a pop-up: while it is shown, no touch reaches what is behind it.
class QxBlockTouchLayer : public engine::Layer {
public:
    bool init() override {
        if (!Layer::init()) return false;
        setTouchSwallow(true);
        setTouchEnabled(true);
        return true;
    }
    void setTouchEnabled(bool) override { Layer::setTouchEnabled(true); }   // whatever its scene file says
    bool onTouchBegan(engine::Touch* touch, engine::TouchEvent* event) override { return isShown(); }
};

}   // namespace zyream
